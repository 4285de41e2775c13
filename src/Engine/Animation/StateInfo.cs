namespace Engine.Animation;

/// <summary>A state as it plays now: read it, don't keep it. All zeros where there is none.</summary>
public readonly struct StateInfo
{
    // Most callers ask for the name or the time alone, so the rest waits until it is read.
    private readonly AnimatorState? _state;
    private readonly double[]? _values;

    internal StateInfo(AnimatorState state, float time, double[] values) => (_state, NormalizedTime, _values) = (state, time, values);

    /// <summary>See <see cref="Engine.NameHash"/>.</summary>
    public int NameHash => _state?.Hash ?? 0;

    /// <summary>Passes of the state since it was entered. It grows past 1, whether the state loops or not.</summary>
    public float NormalizedTime { get; }

    public bool Loops => _state?.Loops ?? false;

    /// <summary>Seconds that one pass takes.</summary>
    public float Length => _state?.Length(_values!) ?? 0;

    /// <summary>Of a blend tree, the clip that counts most now.</summary>
    public AnimationClip? Clip => _state?.Clip(_values!);

    /// <summary>Seconds of the clip that have played, to compare with its <see cref="AnimationClip.Strikes"/>.</summary>
    public float ClipSeconds => NormalizedTime * (Clip?.Length ?? 0);

    public bool Is(string name) => NameHash == Engine.NameHash.Of(name);
}
