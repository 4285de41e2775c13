namespace Engine.Ui;

/// <summary>Fades the graphics on and below its node together.</summary>
public sealed class Group : Component
{
    public float Alpha { get; set; } = 1;

    /// <summary>Off: touches pass through all of them.</summary>
    public bool Touchable { get; set; } = true;

    internal Group? Outer { get; set; }

    internal float TotalAlpha => Maths.Clamp01(Alpha) * (Outer?.TotalAlpha ?? 1);

    internal bool TakesTouches => Touchable && Outer?.TakesTouches != false;

    protected override void OnEnable() => CanvasSystem.NoteNewOrder();

    protected override void OnDisable() => CanvasSystem.NoteNewOrder();
}
