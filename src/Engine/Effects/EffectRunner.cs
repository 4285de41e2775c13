namespace Engine.Effects;

/// <summary>What moves on once a frame, when everything that it hangs on has found its place.</summary>
internal interface IEffect
{
    /// <summary>False when there is nothing more to do until it is added again.</summary>
    bool Step();
}

internal sealed class EffectRunner
{
    private readonly List<IEffect> _effects = [];
    private readonly HashSet<IEffect> _listed = [];

    public EffectRunner() => Frame.On(FramePhase.Particles, Step);

    /// <summary>Apart from the game's chance, so that more or fewer sparks never change what happens.</summary>
    public Random Chance { get; } = new(1);

    public void Add(IEffect effect)
    {
        if (_listed.Add(effect))
        {
            _effects.Add(effect);
        }
    }

    private void Step()
    {
        int kept = 0;
        for (int i = 0; i < _effects.Count; i++)
        {
            var effect = _effects[i];
            if (Goes(effect))
            {
                _effects[kept++] = effect;
            }
            else
            {
                _listed.Remove(effect);
            }
        }

        _effects.RemoveRange(kept, _effects.Count - kept);
    }

    private static bool Goes(IEffect effect)
    {
        try
        {
            return effect.IsAlive() && effect.Step();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, effect);
            return false;
        }
    }
}
