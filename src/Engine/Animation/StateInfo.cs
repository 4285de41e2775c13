namespace Engine.Animation;

/// <summary>A state as it plays now. All zeros where there is none.</summary>
/// <param name="NameHash">See <see cref="Engine.NameHash"/>.</param>
/// <param name="NormalizedTime">Passes of the state since it was entered. It grows past 1, whether the state loops or not.</param>
/// <param name="Length">Seconds that one pass takes.</param>
public readonly record struct StateInfo(int NameHash, float NormalizedTime, bool Loops, float Length)
{
    public bool Is(string name) => NameHash == Engine.NameHash.Of(name);
}
