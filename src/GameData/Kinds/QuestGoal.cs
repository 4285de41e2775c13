namespace GameData;

/// <summary>What a quest asks for. The first four are also the kinds of the auto-play's links.</summary>
public enum QuestGoal
{
    /// <summary>Nothing but the report to its receiver.</summary>
    Talk = 1,
    Kill = 2,
    Gather = 3,
    Use = 4,
    Escort = 5,

    /// <summary>To win a copy. The tutorial counts as won however it is left.</summary>
    Copy = 6,
}
