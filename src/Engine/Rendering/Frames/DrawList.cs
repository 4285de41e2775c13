namespace Engine.Rendering;

/// <summary>
/// What one camera (or one shadow) draws, culled and in order. Opaque things of sorting order 0 come first: in each queue the rigid
/// before the skinned, then by shader, since changing it is dear, and the near before the far. All else follows by sorting order, queue,
/// from far to near, and the order of adding.
/// </summary>
public sealed class DrawList
{
    private static readonly float ReferenceLens = MathF.Tan(22.5f * Maths.DegreesToRadians);

    private DrawItem[] _items = new DrawItem[256];
    private Key[] _order = new Key[256];
    private Frustum _frustum;
    private Vector3 _eye;
    private Vector3 _forward;
    private float _lens;

    /// <summary>Null while the casters of a shadow are collected: then only opaque meshes count.</summary>
    public Camera? Camera { get; private set; }

    public Matrix4x4 ViewProjection { get; private set; }

    public int Count { get; private set; }

    /// <summary>How many of the first items are the opaque ones that the sky is drawn after.</summary>
    public int OpaqueCount { get; private set; }

    /// <summary>The same for all lists of one frame, and never 0.</summary>
    internal int Stamp { get; private set; }

    public ref readonly DrawItem this[int index] => ref _items[_order[index].Index];

    /// <summary>Fills the list with all that the camera sees now.</summary>
    public void Collect(Camera camera)
    {
        Begin(camera, camera.View * camera.Projection, camera.Transform.Position, camera.Transform.Forward);
        _lens = camera.Orthographic ? 0 : camera.HalfSizeAt(1).Y / ReferenceLens / Quality.Current.MeshDetail;
        Services.Get<RenderWorld>().Submit(this, camera.CullingMask);
        _order.AsSpan(0, Count).Sort();
    }

    /// <summary>Fills the list, unsorted, with what casts shadows into that projection.</summary>
    public void CollectCasters(in Matrix4x4 viewProjection, int cullingMask)
    {
        Begin(null, viewProjection, Vector3.Zero, Vector3.Zero);
        Services.Get<RenderWorld>().Submit(this, cullingMask);
    }

    /// <summary>The same for some renderers only.</summary>
    public void CollectCasters(in Matrix4x4 viewProjection, int cullingMask, List<Renderer> renderers)
    {
        Begin(null, viewProjection, Vector3.Zero, Vector3.Zero);
        foreach (var renderer in renderers)
        {
            if (renderer.IsActiveAndEnabled && (cullingMask & (1 << renderer.Node.Layer)) != 0)
            {
                renderer.SubmitTo(this);
            }
        }
    }

    /// <summary>Empties the list for a caller who adds things in the order of drawing.</summary>
    internal void BeginEmpty(Camera camera) => Begin(camera, camera.View * camera.Projection, camera.Transform.Position, camera.Transform.Forward);

    /// <summary>Whether a box of the world may show. One of no size never does.</summary>
    public bool Sees(in Bounds bounds) => bounds.Min != bounds.Max && _frustum.Touches(bounds);

    public void Add(in QuadDraw draw)
    {
        int quads = draw.QuadCount ?? draw.Mesh.QuadCount - draw.FirstQuad;
        if (quads <= 0 || Camera?.Draws(draw.Layer) != true)
        {
            return;
        }

        var material = draw.Material.Alive() ?? Material.Interface;
        float distance = draw.Center is { } center ? Vector3.Dot(center - _eye, _forward) : float.NegativeInfinity;
        Next(draw.SortingOrder, material, distance) = new DrawItem
        {
            Quads = draw.Mesh,
            FirstIndex = draw.FirstQuad * 6,
            IndexCount = quads * 6,
            Matrix = draw.Matrix,
            Material = material,
            Block = draw.Block,
            Texture = draw.Texture,
            Clip = draw.Clip is { } clip ? OnSurface(clip, draw.Matrix, Camera) : null,
        };
    }

    /// <summary>All parts of a mesh with one material, if the camera sees it.</summary>
    public void Add(Mesh mesh, in Matrix4x4 matrix, Material material, int layer, int sortingOrder = 0, PropertyBlock? block = null)
    {
        var bounds = mesh.Bounds.Transformed(matrix);
        if (Camera?.Draws(layer) == true && Sees(bounds))
        {
            Next(sortingOrder, material, Vector3.Dot(bounds.Center - _eye, _forward)) =
                new DrawItem { Mesh = mesh, IndexCount = mesh.Indices.Length, Matrix = matrix, Material = material, Block = block };
        }
    }

    internal void Add(Renderer renderer, Mesh mesh, PosedMesh? pose, in Matrix4x4 matrix, in Bounds bounds, bool isStill)
    {
        float distance = Vector3.Dot(bounds.Center - _eye, _forward);
        renderer.SeenAt = Stamp;
        foreach (var part in mesh.SubMeshes)
        {
            var material = renderer.MaterialInUse(part.MaterialSlot);
            if (part.IndexCount > 0 && (Camera is not null || material.Queue <= DrawQueue.LastOpaque))
            {
                Next(renderer.SortingOrder, material, distance, isSkinned: pose is not null) = new DrawItem
                {
                    Mesh = mesh,
                    Pose = pose,
                    FirstIndex = part.FirstIndex,
                    IndexCount = part.IndexCount,
                    Matrix = matrix,
                    Material = material,
                    Block = renderer.Block,
                    IsStill = isStill,
                    Bounds = bounds,
                };
            }
        }
    }

    /// <summary>How far a thing seems, in multiples of its size. For shadows everything is far.</summary>
    internal float SizesAway(Vector3 point, float size) => Camera is null ? float.PositiveInfinity : Vector3.Distance(point, _eye) * _lens / size;

    private static Rect OnSurface(Rect clip, in Matrix4x4 matrix, Camera camera)
    {
        var box = Bounds.Empty;
        foreach (var corner in (ReadOnlySpan<Vector2>)[clip.Min, clip.Max, new(clip.Min.X, clip.Max.Y), new(clip.Max.X, clip.Min.Y)])
        {
            box = box.Including(camera.WorldToScreen(Vector3.Transform(new Vector3(corner, 0), matrix)));
        }

        return new Rect(box.Min.X, box.Min.Y, box.Size.X, box.Size.Y);
    }

    private void Begin(Camera? camera, in Matrix4x4 viewProjection, Vector3 eye, Vector3 forward)
    {
        Array.Clear(_items, 0, Count);
        (Camera, ViewProjection, Count, OpaqueCount, Stamp) = (camera, viewProjection, 0, 0, Time.FrameCount + 1);
        (_frustum, _eye, _forward) = (new Frustum(viewProjection), eye, forward);
    }

    private ref DrawItem Next(int sortingOrder, Material material, float distance, bool isSkinned = false)
    {
        if (Count == _items.Length)
        {
            Array.Resize(ref _items, Count * 2);
            Array.Resize(ref _order, Count * 2);
        }

        int queue = material.Queue;
        bool opaque = queue <= DrawQueue.LastOpaque;
        bool first = opaque && sortingOrder == 0;
        OpaqueCount += first ? 1 : 0;
        long group = ((long)(first ? int.MinValue : sortingOrder) << 32) + queue * 2L + (first && isSkinned ? 1 : 0);
        _order[Count] = new Key(group, first ? material.Shader.InstanceId : 0, opaque ? distance : -distance, Count);
        return ref _items[Count++];
    }

    private readonly record struct Key(long Group, int Shader, float Distance, int Index) : IComparable<Key>
    {
        public int CompareTo(Key other) =>
            Group != other.Group ? Group.CompareTo(other.Group)
            : Shader != other.Shader ? Shader - other.Shader
            : Distance != other.Distance ? Distance.CompareTo(other.Distance)
            : Index - other.Index;
    }
}
