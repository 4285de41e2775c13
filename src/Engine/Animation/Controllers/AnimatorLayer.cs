namespace Engine.Animation;

/// <summary>One state machine of a controller. It begins in its first state.</summary>
/// <param name="Mask">The bones that it moves, each with all below it; all bones when there is none.</param>
internal sealed record AnimatorLayer(string Name, float Weight, string[] Mask, AnimatorState[] States, Transition[] FromAnyState)
{
    public AnimatorState? Find(int hash)
    {
        foreach (var state in States)
        {
            if (state.Hash == hash)
            {
                return state;
            }
        }

        return null;
    }
}
