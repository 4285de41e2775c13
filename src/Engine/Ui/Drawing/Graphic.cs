using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Something that a canvas draws in the node's rectangle. Its quads are kept, and built anew only after a change.</summary>
public abstract class Graphic : Component
{
    private Color _color = Color.White;
    private Color? _stateColor;
    private Vector2 _nudge;
    private Rect _builtFor;
    private bool _dirty = true;

    private protected Graphic() => Placement = new(this);

    public Color Color { get => _color; set => Change(ref _color, value); }

    [Transient]
    public float Alpha { get => Color.A; set => Color = Color.WithAlpha(value); }

    /// <summary>Takes the place of the interface's own material.</summary>
    public Material? Material { get; set; }

    /// <summary>Whether it takes touches in its rectangle and keeps them from what lies under it.</summary>
    public bool Touchable { get; set; } = true;

    public UiRect Area => UiRect.Of(Node);

    /// <summary>Its quads as last built, in the node's own space.</summary>
    public UiMesh Mesh { get; } = new();

    internal Placement Placement { get; }

    internal virtual Texture? Picture => null;

    /// <summary>The first quads show another picture.</summary>
    internal (Texture? Texture, int Quads) Underlay { get; private protected set; }

    private protected Color ShownColor => _stateColor ?? _color;

    private protected virtual bool SnapsToPixels => false;

    /// <summary>The quads are built, and handed to the modifiers, before the next drawing.</summary>
    public void MarkDirty() => _dirty = true;

    /// <summary>A control's look for the moment; the graphic's own values stay.</summary>
    internal void ShowState(Color? color, Vector2 nudge)
    {
        Change(ref _stateColor, color);
        _nudge = nudge;
    }

    /// <summary>Whether anything that is drawn has changed.</summary>
    internal bool Refresh()
    {
        bool outdated = IsOutdated();
        var rect = Area.Rect;
        bool stale = outdated || _dirty || rect != _builtFor;
        if (stale)
        {
            (_dirty, _builtFor) = (false, rect);
            Mesh.Clear();
            Build(rect);
            Node.Send<MeshModifier, UiMesh>(Mesh, static (modifier, mesh) => modifier.Apply(mesh));
        }

        return Placement.Update(_nudge, SnapsToPixels) | stale;
    }

    protected override void OnCreate() => UiRect.Of(Node);

    protected override void OnEnable()
    {
        MarkDirty();
        CanvasSystem.NoteNewOrder();
    }

    protected override void OnDisable() => CanvasSystem.NoteNewOrder();

    /// <summary>Asked once a frame, for reasons to build that no setter sees.</summary>
    private protected virtual bool IsOutdated() => false;

    private protected abstract void Build(Rect rect);

    private protected bool Change<T>(ref T stored, T value)
    {
        bool differs = !EqualityComparer<T>.Default.Equals(stored, value);
        stored = value;
        _dirty |= differs;
        return differs;
    }
}

/// <summary>Takes touches in its rectangle and draws nothing.</summary>
public sealed class TouchArea : Graphic
{
    private protected override void Build(Rect rect)
    {
    }
}
