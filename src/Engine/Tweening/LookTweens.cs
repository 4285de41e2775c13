using Engine.Rendering;

namespace Engine.Tweening;

/// <summary>Tweens of what is drawn.</summary>
public static class LookTweens
{
    /// <summary>Of the renderer's own material; others that share the original do not change.</summary>
    public static Tween TweenAlpha(this Renderer renderer, float to, float seconds) => Tweens.Property(
        renderer, () => renderer.Material.Color.A, alpha => renderer.Material.Color = renderer.Material.Color.WithAlpha(alpha), to, seconds);
}
