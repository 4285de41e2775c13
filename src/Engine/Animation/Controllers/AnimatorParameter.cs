namespace Engine.Animation;

public enum ParameterKind
{
    Bool,
    Int,
    Float,

    /// <summary>A bool that the transition which it allows sets back.</summary>
    Trigger,
}

public sealed record AnimatorParameter(string Name, ParameterKind Kind, double Default = 0)
{
    public int Hash { get; } = NameHash.Of(Name);
}
