using Engine.Rendering;

namespace Engine.Ui;

/// <summary>
/// Draws the graphics below it in the order of the hierarchy. The topmost canvas, the root, covers its camera's picture;
/// a nested one can take a place of its own in the camera's sorting order.
/// </summary>
public sealed class Canvas : Component
{
    /// <summary>
    /// Of a root: the camera that draws it, or else the first one below it. One below it is made to see exactly the canvas;
    /// any other is followed by the canvas. Without a camera it still lays out and takes events.
    /// </summary>
    public Camera? Camera { get; set; }

    /// <summary>Of a root: how far it lies in front of its camera.</summary>
    public float Distance { get; set; } = 100;

    public bool OverrideSorting
    {
        get;
        set
        {
            field = value;
            CanvasSystem.NoteNewOrder();
        }
    }

    /// <summary>Counts for a root, and with <see cref="OverrideSorting"/>. Renderers sort in the same list.</summary>
    public int SortingOrder
    {
        get;
        set
        {
            field = value;
            CanvasSystem.NoteNewOrder();
        }
    }

    /// <summary>Of a root: pixels of the screen per unit.</summary>
    public float PixelsPerUnit { get; private set; } = 1;

    /// <summary>Of a root: from its own space to the screen.</summary>
    internal Matrix3x2 OwnToScreen { get; private set; } = Matrix3x2.Identity;

    /// <summary>Of a root: from its own space to the pixels that are really lit.</summary>
    internal Matrix3x2 OwnToPixels { get; private set; } = Matrix3x2.Identity;

    internal CanvasBatch Batch => field ??= new(this);

    /// <summary>The topmost canvas on or above the node.</summary>
    public static Canvas? RootOf(Node? node)
    {
        Canvas? root = null;
        for (node = node.Alive(); node is not null; node = node.Parent)
        {
            root = node.GetComponent<Canvas>() ?? root;
        }

        return root;
    }

    /// <summary>Whether a node of that layer shows, and so can be touched.</summary>
    internal bool Shows(int layer) => Camera is null || (Camera.IsActiveAndEnabled && Camera.Draws(layer));

    /// <summary>Multiplied up from the local poses, so that it is exact wherever the canvas stands in the world.</summary>
    internal Matrix3x2 ToOwnSpace(Transform descendant)
    {
        var m = Matrix4x4.Identity;
        for (var step = descendant; step != Transform && step is not null; step = step.Parent)
        {
            m *= Matrix4x4.FromPose(step.LocalPosition, step.LocalRotation, step.LocalScale);
        }

        return new(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42);
    }

    internal Matrix3x2 ToScreen(Transform descendant)
    {
        FitToScreen();
        return ToOwnSpace(descendant) * OwnToScreen;
    }

    internal void FitToScreen()
    {
        var camera = Camera.Alive();
        var view = camera?.PixelRect ?? new Rect(0, 0, Screen.Width, Screen.Height);
        var pixels = Vector2.Max(view.Size, Vector2.One);
        PixelsPerUnit = GetComponent<Scaler>() is { Enabled: true } scaler ? scaler.PixelsPerUnit(pixels) : 1;
        OwnToScreen = Matrix3x2.CreateScale(PixelsPerUnit) * Matrix3x2.CreateTranslation(view.Center);
        OwnToPixels = OwnToScreen * Matrix3x2.CreateScale(camera?.Target is null ? Letterbox.Scale : 1);

        var rect = UiRect.Of(Node);
        rect.Anchor = Alignment.Center;
        rect.Size = pixels / PixelsPerUnit;
        if (camera?.Transform.IsChildOf(Transform) == true)
        {
            Aim(camera, rect.Size.Y);
        }
        else if (camera is not null)
        {
            Follow(camera, rect.Size.Y);
        }
    }

    protected override void OnCreate()
    {
        if (RootOf(Node) == this)
        {
            Camera ??= Node.GetComponentInChildren<Camera>(includeInactive: true);
        }
    }

    protected override void OnEnable() => Services.Get<CanvasSystem>().Add(this);

    protected override void OnDisable() => Services.Get<CanvasSystem>().Remove(this);

    private void Aim(Camera camera, float height)
    {
        camera.Orthographic = true;
        camera.OrthographicSize = height / 2 * Transform.WorldScale.Y;
        camera.Transform.SetPositionAndRotation(Transform.Position - Transform.Forward * Distance, Transform.Rotation);
    }

    private void Follow(Camera camera, float height)
    {
        Transform.SetPositionAndRotation(camera.Transform.Position + camera.Transform.Forward * Distance, camera.Transform.Rotation);
        Transform.LocalScale = new Vector3(2 * camera.HalfSizeAt(Distance).Y / height) / (Transform.Parent?.WorldScale ?? Vector3.One);
    }
}
