namespace Engine.Rendering;

/// <summary>Whether a renderer takes the scene's baked light. The light formula bakes none, so this is only kept.</summary>
public enum LightProbeMode
{
    Off,
    Blend,
}

/// <summary>
/// A component that cameras draw. Its look has three levels: the shared materials, its own copies of them
/// (made on first access), and a property block that overrides values without copying anything.
/// </summary>
public abstract class Renderer : Component
{
    private Material?[] _own = [];
    private List<Material>? _copies;
    private PropertyBlock? _block;

    /// <summary>One for each slot of the mesh. Setting them drops the renderer's own.</summary>
    public Material?[] SharedMaterials
    {
        get;
        set
        {
            field = [.. value];
            _own = [];
        }
    } = [];

    public Material? SharedMaterial
    {
        get => SharedMaterials is [var first, ..] ? first.Alive() : null;
        set => SharedMaterials = SharedMaterials is [_, .. var others] ? [value, .. others] : value is null ? [] : [value];
    }

    /// <summary>The renderer's own first material: writing to it never touches the shared one.</summary>
    [Transient]
    public Material Material
    {
        get => Own(0);
        set => Materials = _own is [_, .. var others] ? [value, .. others!] : [value];
    }

    /// <summary>A new array of the renderer's own materials.</summary>
    [Transient]
    public Material[] Materials
    {
        get => [.. Enumerable.Range(0, SlotCount).Select(Own)];
        set => _own = [.. value];
    }

    /// <summary>Higher orders are drawn later, in one list with the canvases.</summary>
    public int SortingOrder { get; set; }

    public LightProbeMode LightProbes { get; set; } = LightProbeMode.Blend;

    /// <summary>Only what is drawn opaque casts one.</summary>
    public bool CastsShadows { get; set; } = true;

    /// <summary>Where it is in the registry of enabled renderers.</summary>
    internal int Index { get; set; }

    /// <summary>The stamp of the last list that took its mesh, for a camera or a shadow.</summary>
    internal int SeenAt { get; set; }

    internal PropertyBlock? Block => _block is { IsEmpty: false } ? _block : null;

    internal int SlotCount => Math.Max(SharedMaterials.Length, _own.Length);

    /// <summary>Fills <paramref name="block"/> with this renderer's overrides.</summary>
    public void GetPropertyBlock(PropertyBlock block) => block.CopyFrom(_block ??= new());

    /// <summary>Takes a copy of the values; null removes all.</summary>
    public void SetPropertyBlock(PropertyBlock? block)
    {
        if (block is null)
        {
            _block?.Clear();
        }
        else
        {
            (_block ??= new()).CopyFrom(block);
        }
    }

    /// <summary>What draws that slot now, without making a copy.</summary>
    public Material MaterialInUse(int slot) => At(_own, slot) ?? At(SharedMaterials, slot) ?? Material.Fallback;

    internal void SubmitTo(DrawList list) => Submit(list);

    /// <summary>Hands over what is to be drawn. Called for each camera that sees the node's layer.</summary>
    protected abstract void Submit(DrawList list);

    /// <summary>Quads in world space with the first material; <paramref name="center"/> places them among other transparent things.</summary>
    protected void SubmitQuads(DrawList list, QuadMesh quads, Vector3 center) => list.Add(new QuadDraw(quads, MaterialInUse(0))
    {
        Layer = Node.Layer,
        SortingOrder = SortingOrder,
        Block = Block,
        Center = center,
    });

    protected override void OnEnable() => Services.Get<RenderWorld>().Add(this);

    protected override void OnDisable() => Services.Get<RenderWorld>().Remove(this);

    protected override void OnDestroy() => _copies?.ForEach(copy => copy.DestroyImmediate());

    private static Material? At(Material?[] materials, int slot) => slot < materials.Length ? materials[slot].Alive() : null;

    private Material Own(int slot)
    {
        if (At(_own, slot) is { } own)
        {
            return own;
        }

        var copy = new Material(MaterialInUse(slot));
        Array.Resize(ref _own, Math.Max(_own.Length, slot + 1));
        (_copies ??= []).RemoveAll(earlier => earlier.IsDestroyed);
        _copies.Add(copy);
        return _own[slot] = copy;
    }
}
