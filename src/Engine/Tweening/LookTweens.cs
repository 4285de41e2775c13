using Engine.Rendering;
using Engine.Ui;

namespace Engine.Tweening;

/// <summary>Tweens of renderers and widgets.</summary>
public static class LookTweens
{
    /// <summary>Of the renderer's own material; others that share the original do not change.</summary>
    public static Tween TweenAlpha(this Renderer renderer, float to, float seconds) => Tweens.Property(
        renderer, () => renderer.Material.Color.A, now => renderer.Material.Color = renderer.Material.Color.WithAlpha(now), to, seconds);

    /// <summary>Of a text or an image.</summary>
    public static Tween TweenAlpha(this Graphic graphic, float to, float seconds) =>
        Tweens.Property(graphic, () => graphic.Alpha, alpha => graphic.Alpha = alpha, to, seconds);

    public static Tween TweenAlpha(this Group group, float to, float seconds) =>
        Tweens.Property(group, () => group.Alpha, alpha => group.Alpha = alpha, to, seconds);

    /// <summary>The position against its anchors.</summary>
    public static Tween TweenPosition(this UiRect rect, Vector2 to, float seconds) =>
        Tweens.Property(rect, () => rect.Position, position => rect.Position = position, to, seconds);
}
