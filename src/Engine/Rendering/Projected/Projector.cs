namespace Engine.Rendering;

/// <summary>
/// The box through which a projected shadow falls, along the node's forward axis. With a <see cref="ShadowTextureRenderer"/>
/// and a <see cref="ShadowDrawTarget"/> beside it, it gives one character a shadow at any quality of the sun's.
/// </summary>
public sealed class Projector : Component
{
    /// <summary>Nothing nearer than this is shaded: it keeps the shadow off what stands between the light and the character.</summary>
    public float Near { get; set; } = 0.1f;

    /// <summary>The shadow fades out towards this distance.</summary>
    public float Far { get; set; } = 10;

    /// <summary>Half the box's width and height.</summary>
    public float OrthographicSize { get; set; } = 2;

    internal Matrix4x4 ViewProjection => From(Near);

    /// <summary>Casters may also lie before the near plane.</summary>
    internal Matrix4x4 CasterViewProjection => From(-Far);

    private Matrix4x4 From(float near) =>
        Projections.View(Transform.Position, Transform.Rotation) * Projections.Orthographic(new Vector2(OrthographicSize), near, Far);
}
