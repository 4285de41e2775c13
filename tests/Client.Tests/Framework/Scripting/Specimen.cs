/*
 * Offers scripts an exported class whose members have fixed, telling results, so that a caller can
 * see which member ran and what reached it. LuaManagerTests uses Move and Moved to get from a
 * script back into C# code.
 */
namespace Client.Tests.Framework;

public enum Mood
{
    Calm,
    /// <summary>
    /// The gap after Calm, which is 0, exposes code that takes a value for a position.
    /// </summary>
    Wild = 7,
}

/// <summary>One member of every shape that the generator knows, and some that it must leave out.</summary>
[Exported]
public sealed class Specimen(string name = "plain")
{
    public const int Legs = 4;

    public Func<int, int>? Rule;

    public event Action<string, Vector2>? Moved;

    public string Name { get; set; } = name;

    public object? Held { get; set; }

    public Mood Mood { get; set; }

    /// <summary>
    /// The returned word names the overload that was chosen: in C#, Pick(3) gives "int" and
    /// Pick(3f) gives "float".
    /// </summary>
    public static string Pick(int value) => "int";

    public static string Pick(float value) => "float";

    public static string Pick(ulong value) => "id";

    public static string Pick(string value) => "text";

    public static string Pick(Action value) => "action";

    public static string Pick(LuaFunction value, object? extra = null) => "function";

    public static string Pick(Node value) => "node";

    public static string Pick(Vector3 value) => "vector";

    public static string Pick(List<int> value) => "list";

    public static string Greet(string who, float times = 1.5f, Mood mood = Mood.Wild, string? mark = null) => $"{who} {times} {mood}{mark}";

    /// <summary>
    /// For 7, half is 3 and the result false, as 3 * 2 is 6; for 8 they are 4 and true.
    /// </summary>
    public static bool Halve(int whole, out int half) => (half = whole / 2) * 2 == whole;

    public static ulong Next(ulong id) => id + 1;

    public static Dictionary<string, int[]> Squares(ReadOnlySpan<int> values) => new() { ["all"] = [.. values.ToArray().Select(v => v * v)] };

    public static object? Call(LuaFunction function) => function.Invoke();

    public static T Generic<T>(T value) => value;

    public static void Unreachable(ref Span<int> values) => values = default;

    public void Move() => Moved?.Invoke(Name, new(1, 2));

    /// <summary>
    /// Rule has to be set first, or the call throws.
    /// </summary>
    public int Apply(int value) => Rule!(value);
}
