/*
 * Feeds a ripple shader its textures, shape and clock. OnCreate finds the renderer and sets the
 * textures; after that Push writes the parameters and the time in every frame, so a changed number
 * takes effect at the next one. Enabling and disabling both put the clock back to 0.
 */
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Runs the ripple shader on its renderer, through a property block so that the material stays shared.</summary>
public sealed class RippleEffectControl : Component
{
    public const string SHADER_NAME = "Hidden/_TT/Distortion/Ripple Effect";

    private static readonly PropertyId Params1 = "_Params1";
    private static readonly PropertyId Params2 = "_Params2";

    public Texture? mask;
    public Texture? grad;

    /// <summary>The curve from which <see cref="grad"/> was drawn.</summary>
    public Curve? waveForm;
    public Vector2 center = new(0.5f, 1);
    public Vector2 offset = Vector2.One;
    public float density = 1;
    public float speed = 1;
    public float strength = 3;

    private readonly PropertyBlock _block = new();
    private Renderer? _renderer;
    private float _time;

    protected override void OnCreate()
    {
        if ((_renderer = GetComponent<Renderer>()) is null)
        {
            LogManager.LogError("_renderer is null. " + Name);
            return;
        }

        // Starts from what the renderer already holds, so that setting the block does not drop
        // values put there elsewhere.
        _renderer.GetPropertyBlock(_block);
        // Textures are read only here, so one assigned later is not picked up. A missing one is
        // logged and left unset.
        SetTexture("_GradTex", grad, "grad is null. ");
        SetTexture("_MaskTex", mask, "mask is null. ");
        _renderer.SetPropertyBlock(_block);
        Push(0);
    }

    protected override void OnEnable() => Push(0);

    protected override void OnDisable() => Push(0);

    protected override void OnFrame() => Push(_time + Time.Delta);

    private void SetTexture(PropertyId property, Texture? texture, string errorWithoutIt)
    {
        if (texture is null)
        {
            LogManager.LogError(errorWithoutIt + Name);
        }
        else
        {
            _block.SetTexture(property, texture);
        }
    }

    private void Push(float time)
    {
        _time = time;
        // Without a renderer only the time is kept, so OnFrame can run on after a failed lookup.
        if (_renderer.Alive() is { } renderer)
        {
            renderer.GetPropertyBlock(_block);
            _block.SetVector(Params1, new Vector4(center, offset.X, offset.Y));
            _block.SetVector(Params2, new Vector4(speed, density, strength, time));
            renderer.SetPropertyBlock(_block);
        }
    }
}
