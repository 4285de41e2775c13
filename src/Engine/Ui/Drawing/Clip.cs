namespace Engine.Ui;

/// <summary>What lies below its node shows, and takes touches, only inside the upright box around the node's rectangle.</summary>
public sealed class Clip : Component
{
    internal Clip? Outer { get; set; }

    /// <summary>In the root canvas' space, the outer clips included.</summary>
    internal Rect Box { get; private set; }

    internal static Rect BoxAround(Rect rect, Matrix3x2 matrix)
    {
        var center = Vector2.Transform(rect.Center, matrix);
        var reach = (Vector2.Abs(new Vector2(matrix.M11, matrix.M12) * rect.Width) + Vector2.Abs(new Vector2(matrix.M21, matrix.M22) * rect.Height)) / 2;
        return Rect.FromCorners(center - reach, center + reach);
    }

    /// <summary>The outer clip must have been measured before.</summary>
    internal void Measure(Canvas root)
    {
        var own = BoxAround(UiRect.Of(Node).Rect, root.ToOwnSpace(Transform));
        Box = Outer?.Box.Intersect(own) ?? own;
    }

    protected override void OnEnable() => CanvasSystem.NoteNewOrder();

    protected override void OnDisable() => CanvasSystem.NoteNewOrder();
}
