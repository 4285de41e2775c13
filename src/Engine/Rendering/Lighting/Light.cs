namespace Engine.Rendering;

/// <summary>
/// A sun that shines along its node's forward axis. A camera is lit by one light: of those that reach one of its layers the one
/// with the narrowest mask, of equals the one enabled last, and without any by the sun of the <see cref="Atmosphere"/>.
/// </summary>
public sealed class Light : Component
{
    public Color Color { get; set; } = Color.White;

    public float Intensity { get; set; } = 1;

    /// <summary>Bit n: it reaches layer n.</summary>
    public int CullingMask { get; set; } = -1;

    public bool CastsShadows { get; set; } = true;

    protected override void OnEnable() => Services.Get<RenderWorld>().Lights.Add(this);

    protected override void OnDisable() => Services.Get<RenderWorld>().Lights.Remove(this);
}
