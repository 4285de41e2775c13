namespace Engine.Animation;

public sealed partial class Animator
{
    /// <summary>In place of a layer's index: the first layer that has the state.</summary>
    public const int AnyLayer = -1;

    /// <summary>While a blend runs this is still its source.</summary>
    public StateInfo CurrentState(int layer = 0) => Layer(layer)?.Current ?? default;

    /// <summary>The target of the running blend.</summary>
    public StateInfo NextState(int layer = 0) => Layer(layer)?.Next ?? default;

    public bool IsInTransition(int layer = 0) => Layer(layer)?.IsInTransition ?? false;

    public bool HasState(int layer, int hash) => Layer(layer)?.Layer.Find(hash) is not null;

    /// <summary>Switches without a blend. With a time it restarts a state that already plays; without one it leaves it alone.</summary>
    public void Play(int hash, int layer = AnyLayer, float? normalizedTime = null)
    {
        if (Find(hash, layer) is var (player, state))
        {
            player.Play(state, normalizedTime);
        }
    }

    /// <summary>Blends to the state, also out of a running blend. Without a time it leaves a state alone that already plays.</summary>
    public void CrossFade(int hash, float seconds, int layer = AnyLayer, float? normalizedTime = null)
    {
        if (Find(hash, layer) is var (player, state))
        {
            player.CrossFade(state, seconds, normalizedTime);
        }
    }

    /// <summary>As <see cref="CrossFade(int, float, int, float?)"/>, over a share of the current state's length.</summary>
    public void CrossFadeByFraction(int hash, float fraction, int layer = AnyLayer, float? normalizedTime = null)
    {
        if (Find(hash, layer) is var (player, state))
        {
            player.CrossFade(state, fraction * player.Current.Length, normalizedTime);
        }
    }

    public void Play(string state, int layer = AnyLayer, float? normalizedTime = null) => Play(NameHash.Of(state), layer, normalizedTime);

    public void CrossFade(string state, float seconds, int layer = AnyLayer, float? normalizedTime = null) =>
        CrossFade(NameHash.Of(state), seconds, layer, normalizedTime);

    public void CrossFadeByFraction(string state, float fraction, int layer = AnyLayer, float? normalizedTime = null) =>
        CrossFadeByFraction(NameHash.Of(state), fraction, layer, normalizedTime);

    private (LayerPlayer, AnimatorState)? Find(int hash, int layer)
    {
        var players = Running?.Layers ?? [];
        for (int i = 0; i < players.Length; i++)
        {
            if ((layer == i || layer == AnyLayer) && players[i].Layer.Find(hash) is { } state)
            {
                return (players[i], state);
            }
        }

        if (LogsWarnings)
        {
            Log.Warning($"The animator of {Node.Path} has no state with the hash {hash}{(layer == AnyLayer ? "" : $" on layer {layer}")}.");
        }

        return null;
    }
}
