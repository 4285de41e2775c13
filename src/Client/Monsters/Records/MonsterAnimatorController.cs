namespace Client.Monsters;

/// <summary>The part of a monster's animator that says which parameter starts which skill, read from a JSON text.</summary>
public sealed class MonsterAnimatorController
{
    public MonsterAnimatorState?[]? states;

    /// <summary>The parameter of the first transition between the two states that has just one condition.</summary>
    public string? FindParameter(int fromHash, int toHash)
    {
        foreach (var state in states ?? [])
        {
            foreach (var transition in (state?.nameHash == fromHash ? state.transitions : null) ?? [])
            {
                if (transition is { conditions: [{ } only] } && transition.destinationState?.nameHash == toHash)
                {
                    return only.parameter;
                }
            }
        }

        return null;
    }
}

public sealed class MonsterAnimatorState
{
    public int nameHash;
    public MonsterAnimatorStateTransition?[]? transitions;
}

public sealed class MonsterAnimatorStateTransition
{
    public MonsterAnimatorState? destinationState;
    public MonsterAnimatorCondition?[]? conditions;
}

public sealed class MonsterAnimatorCondition
{
    public string? parameter;
}
