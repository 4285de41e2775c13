/*
 * Fades a cloud tube in while its texture scrolls and out once the scroll speed is zero.
 */
using Engine.Rendering;

namespace Client.World;

/// <summary>A tube of cloud round the node, seen from inside. It shows only while its <see cref="UVAnimation"/> scrolls it.</summary>
public sealed class CloudWall : Component
{
    private const float FadeSeconds = 0.6f;

    private static readonly PropertyId TintColor = "_TintColor";

    private MeshRenderer? _renderer;
    private UVAnimation? _scrolling;
    private float _density;

    protected override void OnCreate()
    {
        (_renderer, _scrolling) = (GetComponent<MeshRenderer>(), GetComponent<UVAnimation>());
        _renderer?.Mesh = Shapes.Tube();
    }

    protected override void OnFrame()
    {
        if (_renderer is null || _scrolling is not { matDefaultColor: var tint })
        {
            return;
        }

        // At 0.1 s a frame the density moves by about 0.17, so a full fade takes six frames.
        _density = Maths.Clamp01(_density + (_scrolling.uvOffsetSpeed == Vector2.Zero ? -1 : 1) * Time.Delta / FadeSeconds);
        _renderer.Enabled = _density > 0;
        // Starts from the animation's default colour each time, so that the fading does not
        // compound.
        _renderer.Material.SetColor(TintColor, tint.WithAlpha(tint.A * _density));
    }

    /// <summary>
    /// The mesh was made in OnCreate, so it is released here.
    /// </summary>
    protected override void OnDestroy() => _renderer?.Mesh?.Destroy();
}
