namespace Engine.Ui;

/// <summary>What lies below its node shows, and takes touches, only inside the upright box around the node's rectangle.</summary>
public sealed class Clip : Component
{
    internal Clip? Outer { get; set; }

    /// <summary>In the root canvas' space, the outer clips included.</summary>
    internal Rect Box { get; private set; }

    /// <summary>The outer clip must have been measured before.</summary>
    internal void Measure(Canvas root)
    {
        var (rect, toRoot) = (UiRect.Of(Node).Rect, root.ToOwnSpace(Transform));
        var center = Vector2.Transform(rect.Center, toRoot);
        var reach = (Vector2.Abs(toRoot.X * rect.Width) + Vector2.Abs(toRoot.Y * rect.Height)) / 2;
        var own = Rect.FromCorners(center - reach, center + reach);
        Box = Outer?.Box.Intersect(own) ?? own;
    }

    protected override void OnEnable() => CanvasSystem.NoteNewOrder();

    protected override void OnDisable() => CanvasSystem.NoteNewOrder();
}
