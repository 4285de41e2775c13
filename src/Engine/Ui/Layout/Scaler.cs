namespace Engine.Ui;

/// <summary>On a root canvas: makes its units follow the screen's size. Without one, a unit is a pixel.</summary>
public sealed class Scaler : Component
{
    public Vector2 Reference { get; set; } = new(1920, 1080);

    /// <summary>0 keeps the reference's width, 1 its height.</summary>
    public float Match
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    }

    internal float PixelsPerUnit(Vector2 screen) =>
        MathF.Pow(screen.X / Reference.X, 1 - Match) * MathF.Pow(screen.Y / Reference.Y, Match);

    protected override void OnCreate() => Apply();

    private void Apply()
    {
        if (IsCreated && Canvas.RootOf(Node) is { } root)
        {
            root.FitToScreen();
        }
    }
}
