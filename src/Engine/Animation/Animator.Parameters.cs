namespace Engine.Animation;

// An unknown name or a wrong kind is silently ignored: callers run one setter over all parameters, whatever they are.
public sealed partial class Animator
{
    public IReadOnlyList<AnimatorParameter> Parameters => Controller?.Parameters ?? [];

    public bool GetBool(int hash) => Running?.Get(hash, ParameterKind.Bool) is not (null or 0);

    public int GetInt(int hash) => (int)(Running?.Get(hash, ParameterKind.Int) ?? 0);

    public float GetFloat(int hash) => (float)(Running?.Get(hash, ParameterKind.Float) ?? 0);

    public void SetBool(int hash, bool value) => Running?.Set(hash, ParameterKind.Bool, value ? 1 : 0);

    public void SetInt(int hash, int value) => Running?.Set(hash, ParameterKind.Int, value);

    public void SetFloat(int hash, float value) => Running?.Set(hash, ParameterKind.Float, value);

    /// <summary>One step of <paramref name="seconds"/> towards the value, which takes about <paramref name="dampTime"/> to reach.</summary>
    public void SetFloat(int hash, float value, float dampTime, float seconds) => Running?.Damp(hash, value, dampTime, seconds);

    /// <summary>It stays set until a transition uses it up.</summary>
    public void SetTrigger(int hash) => Running?.Set(hash, ParameterKind.Trigger, 1);

    public void ResetTrigger(int hash) => Running?.Set(hash, ParameterKind.Trigger, 0);

    public bool GetBool(string name) => GetBool(NameHash.Of(name));

    public int GetInt(string name) => GetInt(NameHash.Of(name));

    public float GetFloat(string name) => GetFloat(NameHash.Of(name));

    public void SetBool(string name, bool value) => SetBool(NameHash.Of(name), value);

    public void SetInt(string name, int value) => SetInt(NameHash.Of(name), value);

    public void SetFloat(string name, float value) => SetFloat(NameHash.Of(name), value);

    public void SetFloat(string name, float value, float dampTime, float seconds) => SetFloat(NameHash.Of(name), value, dampTime, seconds);

    public void SetTrigger(string name) => SetTrigger(NameHash.Of(name));

    public void ResetTrigger(string name) => ResetTrigger(NameHash.Of(name));
}
