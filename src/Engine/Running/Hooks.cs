namespace Engine;

/// <summary>The hooks that are called from lists.</summary>
[Flags]
internal enum Hooks : byte
{
    None = 0,
    Start = 1,
    FixedStep = 2,
    Frame = 4,
    LateFrame = 8,
    ImmediateGui = 16,
}
