/*
 * Holds, by state hash, which states may follow a state. AddTransition makes a state's entry on
 * first use and adds one follower to it; the Exits setter hashes written names and takes the same
 * path. When a state is left, AnimatorStateEventSystem looks up its entry and treats a follower
 * that is not in it as an interruption.
 */
using Engine.Animation;

namespace Client.Combat;

/// <summary>The ways in which states end as they should. Any other way out of a state interrupts it.</summary>
public sealed class AnimatorTransitionTable : Component
{
    public List<AnimatorStateTransitionInfo> transtionTable = [];

    /// <summary>How files write the table: for each state, the states that may follow it.</summary>
    public Dictionary<string, string[]> Exits
    {
        set
        {
            // Adds to what the table already holds. The transition is passed as 0, since only the
            // destination is ever compared.
            foreach (var (state, followers) in value)
            {
                Array.ForEach(followers, follower => AddTransition(NameHash.Of(state), NameHash.Of(follower), 0));
            }
        }
    }

    /// <summary>
    /// Null for a state without an entry, which ExitByStateTransition takes for an interruption.
    /// </summary>
    public AnimatorStateTransitionInfo? GetStateTransitionInfo(int stateNameHash)
    {
        foreach (var entry in transtionTable)
        {
            if (entry.animatorStateNameHash == stateNameHash)
            {
                return entry;
            }
        }

        return null;
    }

    public void AddTransition(int stateNameHash, int destStateNameHash, int transitionNameHash)
    {
        if (GetStateTransitionInfo(stateNameHash) is not { } entry)
        {
            // The new entry is assigned inside the call, so the line after the block works for
            // both cases.
            transtionTable.Add(entry = new() { animatorStateNameHash = stateNameHash });
        }

        entry.AddTransitionSet(destStateNameHash, transitionNameHash);
    }

    public void ClearTranstionTable() => transtionTable.Clear();
}

public sealed class AnimatorStateTransitionInfo
{
    [StateNameHash]
    public int animatorStateNameHash;

    public List<AnimatorTransitionSet> transtions = [];

    /// <summary>
    /// Doubles are kept, but change no answer: HaveTransition stops at the first match.
    /// </summary>
    public void AddTransitionSet(int dest, int transition) => transtions.Add(new(dest, transition));

    public bool HaveTransition(int destHash)
    {
        foreach (var way in transtions)
        {
            if (way.destState == destHash)
            {
                return true;
            }
        }

        return false;
    }

    public bool HaveTransition(StateInfo stateInfo) => HaveTransition(stateInfo.NameHash);
}

/// <param name="transtion">Not read.</param>
public readonly record struct AnimatorTransitionSet(int destState, int transtion);
