/*
 * Extends Random with draws for a chance, a number between two bounds and an entry of a list.
 */
namespace Server;

internal static class Chances
{
    /// <summary>A table that gives no chance means "always".</summary>
    public static bool Happens(this Random random, float chance) => chance <= 0 || random.NextSingle() < chance;

    public static float Between(this Random random, float least, float most) => float.Lerp(least, most, random.NextSingle());

    /// <summary>
    /// An empty list throws, since there is no entry 0.
    /// </summary>
    public static T OneOf<T>(this Random random, IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];
}
