using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Scrolls the main texture of its renderer's own material.</summary>
public sealed class UVAnimation : Component
{
    private static readonly PropertyId TintColor = "_TintColor";

    /// <summary>Stands still with the game's time; otherwise it runs on real time.</summary>
    public bool pauseTimer;
    public Vector2 uvDefaultTiling = Vector2.One;
    public Vector2 uvDefaultOffset;
    public Vector2 uvOffsetSpeed;
    public Color matDefaultColor = Color.White;

    private Material? _material;
    private Vector2 _offset;

    // The copy is the renderer's, and ends with it.
    protected override void OnCreate()
    {
        var renderer = GetComponent<Renderer>();
        Enabled &= renderer is not null;
        _material = renderer?.SharedMaterial is null ? null : renderer.Material;
        _material?.SetColor(TintColor, matDefaultColor);
    }

    protected override void OnStart()
    {
        _offset = uvDefaultOffset;
        _material.Alive()?.SetTextureOffset(PropertyId.MainTexture, _offset);
        _material.Alive()?.SetTextureScale(PropertyId.MainTexture, uvDefaultTiling);
    }

    protected override void OnFrame()
    {
        if (uvOffsetSpeed != Vector2.Zero)
        {
            _offset += uvOffsetSpeed * (pauseTimer ? Time.Delta : Time.UnscaledDelta);
            _offset = new Vector2(Wrapped(_offset.X), Wrapped(_offset.Y));
            _material.Alive()?.SetTextureOffset(PropertyId.MainTexture, _offset);
        }
    }

    private static float Wrapped(float offset) => offset > 1 ? offset - 1 : offset < -1 ? offset + 1 : offset;
}
