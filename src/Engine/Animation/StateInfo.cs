namespace Engine.Animation;

/// <summary>A state as it plays now. All zeros where there is none.</summary>
/// <param name="NameHash">See <see cref="Engine.NameHash"/>.</param>
/// <param name="NormalizedTime">Passes of the state since it was entered. It grows past 1, whether the state loops or not.</param>
/// <param name="Length">Seconds that one pass takes.</param>
/// <param name="Clip">Of a blend tree, the clip that counts most now.</param>
public readonly record struct StateInfo(int NameHash, float NormalizedTime, bool Loops, float Length, AnimationClip? Clip)
{
    /// <summary>Seconds of the clip that have played, to compare with its <see cref="AnimationClip.Strikes"/>.</summary>
    public float ClipSeconds => NormalizedTime * (Clip?.Length ?? 0);

    public bool Is(string name) => NameHash == Engine.NameHash.Of(name);
}
