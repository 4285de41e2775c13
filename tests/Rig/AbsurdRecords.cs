/*
 * Fills protocol records with random values by reflection, going by the type of each property. Of
 * walks the properties and Value picks something for each, calling Of again for nested records.
 * All choices come from one seeded generator, so the same seed, ids, guids and order of calls give
 * the same records.
 */
using System.Collections;
using Protocol;

namespace Fixtures;

/// <summary>Well-formed records that no honest peer would send: extreme values, mixed with ids that mean something.</summary>
internal sealed class AbsurdRecords(int seed, int[] ids, ulong[] guids)
{
    private readonly Random _random = new(seed);

    public static Type[] Requests { get; } =
    [
        .. MessageCatalog.Schema.Codes.Where(code => code.Key.StartsWith("C2S_")).Select(code => MessageCatalog.TypeOf(code.Value))
            .OfType<Type>().Except([typeof(C2S_UserLogout), typeof(C2S_Back2CharacterList)]),
    ];

    /// <summary>
    /// Properties without a setter are filled only if they hold a list, by adding to it.
    /// </summary>
    public object Of(Type type, int depth = 0)
    {
        object record = Activator.CreateInstance(type)!;
        foreach (var field in type.GetProperties())
        {
            if (field.CanWrite)
            {
                field.SetValue(record, Value(field.PropertyType, depth));
            }
            else if (field.GetValue(record) is IList list)
            {
                // Three times in five the list gets one item; a null from Value ends the filling
                // early.
                for (int left = OneOf(0, 1, 1, 1, 3); left > 0 && Value(field.PropertyType.GenericTypeArguments[0], depth) is { } item; left--)
                {
                    list.Add(item);
                }
            }
        }

        return record;
    }

    /// <summary>
    /// Nested records stop at depth 3, which ends the recursion for types that contain themselves.
    /// Above that, one in eight is null.
    /// </summary>
    private object? Value(Type type, int depth) => type.Name switch
    {
        nameof(Int32) => Number(),
        nameof(UInt32) => (uint)Number(),
        nameof(Int64) => OneOf(Number(), long.MinValue, (long)OneOf(guids)),
        nameof(UInt64) => OneOf((ulong)Number(), OneOf(guids)),
        nameof(Boolean) => OneOf(true, false),
        nameof(Single) => OneOf(0, 0, 0, 1, -200, 200, float.NaN, float.NegativeInfinity, float.MaxValue),
        nameof(String) => OneOf(null, "", "Lan", "1001", "6010", "../../x", "\0", "'; DROP TABLE heroes; --", "@kvb level 20", new string('灯', 1000)),
        "Byte[]" => OneOf(null, [], new byte[20_000]),
        _ => type.IsClass && depth < 3 && _random.Next(8) > 0 ? Of(type, depth + 1) : null,
    };

    /// <summary>
    /// Half of the numbers are known ids, the other half come from the six edge values.
    /// </summary>
    private int Number() => OneOf(OneOf(0, 1, 2, -1, int.MinValue, int.MaxValue), OneOf(ids));

    /// <summary>
    /// The choices must not be empty, so ids and guids each need at least one entry.
    /// </summary>
    private T OneOf<T>(params T[] choices) => choices[_random.Next(choices.Length)];
}
