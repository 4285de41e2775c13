namespace GameData;

/// <summary>How a skill runs in its user's body, as that body's timelines have it. By this the server judges what clients report.</summary>
/// <param name="Seconds">Until the body is free for the next.</param>
/// <param name="Blows">By damage row: the seconds after which it can hit one victim, for the first time, the second and so on.</param>
public sealed record SkillTiming(float Seconds, Dictionary<string, float[]> Blows);
