namespace Client.Ai;

/// <summary>What a monster may do after a skill: a state of <see cref="AfterSkillType"/>, for how many seconds, and how likely.</summary>
public sealed record AfterSkill(string State, float StateTime, float Rate);

public static class AfterSkillType
{
    public const string WANDER1 = "wander1";
    public const string WANDER2 = "wander2";
    public const string IDLE = "Idle";
    public const string BACKWARD = "Backward";
    public const string TAUNT = "Taunt";
    public const string DASH = "Dash";
}
