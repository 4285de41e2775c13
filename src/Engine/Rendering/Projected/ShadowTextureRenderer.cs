namespace Engine.Rendering;

/// <summary>Draws the outline of the node's <see cref="ShadowDrawTarget"/> through its <see cref="Projector"/>, in every frame.</summary>
public sealed class ShadowTextureRenderer : Component
{
    public int TextureWidth { get; set; } = 128;

    public int TextureHeight { get; set; } = 128;

    /// <summary>White where the target is. Absent while nothing is drawn.</summary>
    public RenderTexture? Texture { get; private set; }

    internal void Draw(DrawList list)
    {
        if (GetComponent<Projector>() is not { Enabled: true } projector || GetComponent<ShadowDrawTarget>() is not { Enabled: true } target)
        {
            Free();
            return;
        }

        if (Texture is null || (Texture.Width, Texture.Height) != (TextureWidth, TextureHeight))
        {
            Free();
            Texture = new RenderTexture(TextureWidth, TextureHeight) { Name = "Projected shadow" };
        }

        // What is hidden by its layer casts no shadow either.
        int shownLayers = 0;
        foreach (var camera in Services.Get<RenderWorld>().Cameras)
        {
            shownLayers |= camera.CullingMask;
        }

        var casters = target.Prepare();
        list.CollectCasters(projector.CasterViewProjection, shownLayers, casters);
        Drawing.Device.DrawOutlines(list, Texture);
    }

    protected override void OnEnable() => Services.Get<RenderWorld>().ProjectedShadows.Add(this);

    protected override void OnDisable()
    {
        Services.Get<RenderWorld>().ProjectedShadows.Remove(this);
        Free();
    }

    private void Free()
    {
        Texture?.DestroyImmediate();
        Texture = null;
    }
}
