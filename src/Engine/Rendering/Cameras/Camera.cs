namespace Engine.Rendering;

/// <summary>What a camera does with the picture before it draws.</summary>
public enum ClearMode
{
    Sky,
    SolidColor,

    /// <summary>It draws over what earlier cameras have drawn.</summary>
    DepthOnly,
}

/// <summary>For components on a camera's node. <see cref="Drawing.DrawNow"/> is legal inside the call.</summary>
public interface IAfterRenderListener
{
    void OnAfterRender(Camera camera);
}

/// <summary>Looks along its node's forward axis. Screen points are pixels from the bottom left, with z the distance in front of it.</summary>
public sealed class Camera : Component
{
    private Rect? _pixelRect;

    /// <summary>The enabled cameras, in the order in which they were enabled.</summary>
    public static IReadOnlyList<Camera> All => Services.Get<RenderWorld>().Cameras;

    /// <summary>Bit n: it draws the nodes of layer n.</summary>
    public int CullingMask { get; set; } = -1;

    /// <summary>Which renderers it draws of those on its layers; null for all.</summary>
    [Transient]
    public Predicate<Renderer>? Shows { get; set; }

    /// <summary>Cameras draw in rising order of this.</summary>
    public float Depth { get; set; }

    /// <summary>Upright, in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 1000;

    public bool Orthographic { get; set; }

    /// <summary>Half the height of what an orthographic camera sees.</summary>
    public float OrthographicSize { get; set; } = 5;

    public ClearMode Clear { get; set; }

    public Color Background { get; set; } = Color.Black;

    /// <summary>Replaces the mood of the scene's atmosphere, for this camera alone.</summary>
    public Mood? Mood { get; set; }

    /// <summary>Where it draws instead of the screen.</summary>
    public RenderTexture? Target { get => field.Alive(); set; }

    /// <summary>The part of the screen or target that it draws and projects to; all of it until one is set.</summary>
    [Transient]
    public Rect PixelRect
    {
        get => _pixelRect ?? new Rect(0, 0, SurfaceSize.X, SurfaceSize.Y);
        set => _pixelRect = value;
    }

    /// <summary>The size of the target, or of the screen.</summary>
    public Vector2 SurfaceSize => Target?.Size ?? Screen.Size;

    /// <summary>It draws flat things over a finished picture: sharp at the window's resolution, and without mist or effects.</summary>
    public bool IsOverlay => Orthographic && Clear == ClearMode.DepthOnly;

    public float Aspect => PixelRect is { Width: > 0, Height: > 0 } rect ? rect.Width / rect.Height : 1;

    /// <summary>From the world to the camera's space. The node's scale plays no part.</summary>
    public Matrix4x4 View => Projections.View(Transform.Position, Transform.Rotation);

    public Matrix4x4 Projection => Orthographic
        ? Projections.Orthographic(HalfSizeAt(0), Near, Far)
        : Projections.Perspective(HalfSizeAt(1), Near, Far);

    public bool Draws(int layer) => (CullingMask & (1 << layer)) != 0;

    /// <summary>Half the width and height of what it sees at that distance.</summary>
    public Vector2 HalfSizeAt(float distance) =>
        new Vector2(Aspect, 1) * (Orthographic ? OrthographicSize : distance * MathF.Tan(FieldOfView * Maths.DegreesToRadians / 2));

    /// <summary>A point behind the camera has a negative z; one in the camera's own plane gives the centre.</summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        var local = Transform.InverseTransformDirection(point - Transform.Position);
        var half = HalfSizeAt(local.Z);
        var fromCenter = half.Y == 0 ? Vector2.Zero : new Vector2(local.X, local.Y) / half;
        var rect = PixelRect;
        return new Vector3(rect.Center + fromCenter * rect.Size / 2, local.Z);
    }

    public Vector3 ScreenToWorld(Vector3 point)
    {
        var rect = PixelRect;
        var fromCenter = (new Vector2(point.X, point.Y) - rect.Center) / Vector2.Max(rect.Size, Vector2.One) * 2;
        return Transform.Position + Transform.TransformDirection(new Vector3(fromCenter * HalfSizeAt(point.Z), point.Z));
    }

    /// <summary>Starts on the near plane.</summary>
    public Ray ScreenPointToRay(Vector2 point)
    {
        var origin = ScreenToWorld(new Vector3(point, Near));
        return new Ray(origin, Orthographic ? Transform.Forward : ScreenToWorld(new Vector3(point, 100)) - Transform.Position);
    }

    protected override void OnEnable() => Services.Get<RenderWorld>().Cameras.Add(this);

    protected override void OnDisable() => Services.Get<RenderWorld>().Cameras.Remove(this);
}
