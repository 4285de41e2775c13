/*
 * Builds request objects whose fields hold extreme or senseless values, for tests that send them
 * to a server. Some picks a type for each request, Filled creates it and sets every writable
 * property, and OneOf makes each choice from the one seeded generator, so the same seed and calls
 * give the same requests.
 */
using message;
using Protocol;

namespace Play.Tests.Servers;

/// <summary>Well-formed requests that no honest client would send. None of them is a ping or a logout.</summary>
internal sealed class AbsurdRequests(int seed, ulong[] guids)
{
    private static readonly Type[] Any =
    [
        .. MessageCatalog.Schema.Codes.Where(code => code.Key.StartsWith("C2S_")).Select(code => MessageCatalog.TypeOf(code.Value))
            .OfType<Type>().Except([typeof(C2S_Ping), typeof(C2S_UserLogout)]),
    ];

    /// <summary>
    /// The position and stop messages are listed twice to double their chance of being picked.
    /// </summary>
    private static readonly Type[] Understood =
    [
        typeof(C2S_ConnectGateway), typeof(C2S_GetCharacterList), typeof(C2S_CreateCharacter), typeof(C2S_DeleteCharacter),
        typeof(C2S_EnterGame), typeof(C2S_Back2CharacterList), typeof(C2S_SaveClientData), typeof(C2S_LoginWaitQueue),
        typeof(C2S_EnterScene), typeof(C2S_SyncPos), typeof(C2S_SyncPos), typeof(C2S_SyncMoveStop), typeof(C2S_SyncMoveStop),
    ];

    private readonly Random _random = new(seed);

    /// <summary>
    /// Indexes 0, 3, 6 and so on draw from Any, the other two thirds from Understood.
    /// </summary>
    public object[] Some(int count) => [.. Enumerable.Range(0, count).Select(i => Filled(OneOf(i % 3 == 0 ? Any : Understood)))];

    private object Filled(Type type)
    {
        object request = Activator.CreateInstance(type)!;
        foreach (var field in type.GetProperties().Where(field => field.CanWrite))
        {
            // Properties of other types, such as lists or nested records, get null, which SetValue
            // turns into the default for a value type.
            field.SetValue(request, field.PropertyType.Name switch
            {
                nameof(Int32) => OneOf(0, -1, int.MinValue, int.MaxValue),
                nameof(UInt32) => OneOf(0u, 1u, uint.MaxValue),
                nameof(UInt64) => OneOf<ulong>([0, ulong.MaxValue, .. guids]),
                nameof(Single) => OneOf(0, 1, 2, 3, float.NaN, float.NegativeInfinity, float.MaxValue),
                nameof(String) => OneOf(null, "", "ann", "../../x", "\0", "\"}", new string('灯', 1000)),
                "Byte[]" => OneOf(null, [], new byte[60_000]),
                _ => (object?)null,
            });
        }

        return request;
    }

    private T OneOf<T>(params T[] choices) => choices[_random.Next(choices.Length)];
}
