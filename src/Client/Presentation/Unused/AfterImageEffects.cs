/*
 * Bakes a skinned figure's current pose at intervals and draws each baked mesh with a fading
 * material until its time is over. OnFrame drives it all: Freeze adds an AfterImage to _images,
 * and Draw lowers its alpha, submits it for this frame and reports when it has expired. Each
 * image's mesh and material are released when it expires or when the component is destroyed.
 */
using Engine.Rendering;

namespace Client.Presentation;

public enum RenderingMode
{
    Opaque,
    Cutout,
    Fade,
    Transparent,
}

/// <summary>One frozen pose, which owns its mesh and its material. Its times are real seconds.</summary>
public sealed record AfterImage(Mesh _Mesh, Material _Material, Matrix4x4 _Matrix, float _Alpha, float _StartTime, float _Duration)
{
    /// <summary>
    /// Declared again to give it a setter, since a positional property of a record class is
    /// init-only and Draw lowers this one each frame.
    /// </summary>
    public float _Alpha { get; set; } = _Alpha;

    internal void Release()
    {
        _Mesh.DestroyImmediate();
        _Material.DestroyImmediate();
    }
}

/// <summary>While it is switched on, a figure leaves fading poses behind. They are drawn directly, and have no nodes.</summary>
public sealed class AfterImageEffects : Component
{
    public bool _OpenAfterImage;
    public Color _AfterImageColor = Color.Black;
    public float _SurvivalTime = 1;
    public float _IntervalTime = 0.2f;
    public float _InitialAlpha = 1;

    private readonly List<AfterImage> _images = [];
    private SkinnedRenderer? _figure;
    private float _sinceImage;

    public IReadOnlyList<AfterImage> AfterImages => _images;

    public static void SetMaterialRenderingMode(Material material, RenderingMode mode)
    {
        // The result is source times the first factor plus background times the second. In Fade,
        // an alpha of 0.25 gives a quarter of the image and three quarters of the background.
        // Opaque and Cutout both replace the background, and differ only in the alpha test
        // keyword.
        var (source, destination) = mode switch
        {
            RenderingMode.Fade => (BlendFactor.SrcAlpha, BlendFactor.OneMinusSrcAlpha),
            RenderingMode.Transparent => (BlendFactor.One, BlendFactor.OneMinusSrcAlpha),
            _ => (BlendFactor.One, BlendFactor.Zero),
        };
        material.SetFloat("_SrcBlend", (int)source);
        material.SetFloat("_DstBlend", (int)destination);
        // Depth is written only by the modes that do not blend.
        material.SetFloat("_ZWrite", destination == BlendFactor.Zero ? 1 : 0);
        material.SetKeyword("_ALPHATEST_ON", mode == RenderingMode.Cutout);
        material.SetKeyword("_ALPHABLEND_ON", mode == RenderingMode.Fade);
        material.SetKeyword("_ALPHAPREMULTIPLY_ON", mode == RenderingMode.Transparent);
    }

    protected override void OnCreate() => _figure = Node.GetComponentInChildren<SkinnedRenderer>();

    protected override void OnFrame()
    {
        // The assignment switches the effect off when the figure is gone. While it is off, waiting
        // poses are neither drawn nor released; they age on, and expired ones go in the first
        // frame after it is switched on again.
        if (!_OpenAfterImage || !(_OpenAfterImage = _figure.IsAlive()))
        {
            return;
        }

        if ((_sinceImage += Time.Delta) >= _IntervalTime)
        {
            // The excess is dropped, so a frame adds one pose at most. With an interval of 0.2 and
            // frames of 0.07, a pose is taken every third frame, at 0.21.
            _sinceImage = 0;
            Freeze(_figure!);
        }

        for (int i = 0; i < _images.Count; i++)
        {
            if (!Draw(_images[i]))
            {
                _images[i].Release();
                // The next image moves into this index, so the step back keeps it from being
                // skipped.
                _images.RemoveAt(i--);
            }
        }
    }

    protected override void OnDestroy() => _images.ForEach(static image => image.Release());

    private void Freeze(SkinnedRenderer figure)
    {
        var (pose, material) = (new Mesh(), new Material(figure.MaterialInUse(0)));
        figure.Bake(pose);
        pose.SubMeshes = [];
        SetMaterialRenderingMode(material, RenderingMode.Fade);
        // The matrix is stored now, so the pose stays where it was taken while the figure moves
        // on.
        _images.Add(new(pose, material, Transform.LocalToWorld, _InitialAlpha, Time.RealSinceStart, _SurvivalTime));
    }

    /// <returns>False when its time is over.</returns>
    private bool Draw(AfterImage image)
    {
        float age = Time.RealSinceStart - image._StartTime;
        if (age > image._Duration)
        {
            return false;
        }

        if (image._Material.HasProperty(PropertyId.Color))
        {
            // The factor is applied to the alpha already lowered, so the fade is faster than
            // linear and depends on the frame rate. With a duration of 1 and draws at ages 0.1,
            // 0.2 and 0.3, the alpha goes from 1 to 0.9, 0.72 and 0.504.
            image._Alpha *= 1 - age / image._Duration;
            image._Material.Color = _AfterImageColor.WithAlpha(image._Alpha);
        }

        Drawing.DrawMesh(image._Mesh, image._Matrix, image._Material, Node.Layer);
        return true;
    }
}
