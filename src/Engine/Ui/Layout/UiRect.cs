namespace Engine.Ui;

/// <summary>
/// A node's rectangle inside its parent's; x runs right and y up. The node's origin is the pivot,
/// so writing the transform's position moves the rectangle, and the other way round.
/// </summary>
public sealed class UiRect : Component, ITransformObserver
{
    private Vector2 _anchorMin = new(0.5f);
    private Vector2 _anchorMax = new(0.5f);
    private Vector2 _pivot = new(0.5f);
    private Vector2 _position;
    private Vector2 _size = new(100);
    private Rect _rect;
    private float _depth;
    private bool _dirty = true;

    /// <summary>Sets both anchors and the pivot to one point, or fills the parent.</summary>
    public Alignment Anchor
    {
        set
        {
            AnchorMin = AnchorMax = Pivot = value.Point();
            if (value == Alignment.Fill)
            {
                (AnchorMin, AnchorMax, Inset) = (Vector2.Zero, Vector2.One, Vector4.Zero);
            }
        }
    }

    /// <summary><see cref="Position"/> as mock-ups give it: right and down.</summary>
    public Vector2 Offset
    {
        get => new(_position.X, -_position.Y);
        set => Position = new(value.X, -value.Y);
    }

    /// <summary>How far the left, top, right and bottom edge lie inside the anchors.</summary>
    public Vector4 Inset
    {
        get => new(OffsetMin.X, -OffsetMax.Y, -OffsetMax.X, OffsetMin.Y);
        set => SetCorners(new(value.X, value.W), new(-value.Z, -value.Y));
    }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => _position - _size * _pivot;
        set => SetCorners(value, OffsetMax);
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => _position + _size * (Vector2.One - _pivot);
        set => SetCorners(OffsetMin, value);
    }

    // The five values below are the state. They stand last so that a copy, filled in this order, ends with exactly them.

    /// <summary>A point of the parent, (0, 0) to (1, 1). Where the two anchors differ, the rectangle stretches with the parent.</summary>
    public Vector2 AnchorMin { get => _anchorMin; set => Reshape(ref _anchorMin, value); }

    public Vector2 AnchorMax { get => _anchorMax; set => Reshape(ref _anchorMax, value); }

    public Vector2 Pivot { get => _pivot; set => Reshape(ref _pivot, value); }

    /// <summary>From the anchor to the pivot.</summary>
    public Vector2 Position
    {
        get => _position;
        set
        {
            if (_position != value)
            {
                _position = value;
                MarkMoved();
            }
        }
    }

    /// <summary>Beyond the span of the anchors: the whole size where they lie on one point.</summary>
    public Vector2 Size { get => _size; set => Reshape(ref _size, value); }

    /// <summary>In the node's own space.</summary>
    public Rect Rect
    {
        get
        {
            Resolve();
            return _rect;
        }
    }

    public float Width => Rect.Width;

    public float Height => Rect.Height;

    private Rect ParentRect => Node?.Transform.Parent?.Observer is UiRect parent ? parent.Rect : default;

    /// <summary>The node's rectangle; a node without one gets one that fills its parent.</summary>
    public static UiRect Of(Node node) => node.Transform.Observer as UiRect ?? node.Add(new UiRect { Anchor = Alignment.Fill });

    /// <summary>Gives it that width and height whatever its anchors span.</summary>
    public void Resize(Vector2 size) => Size = size - ParentRect.Size * (_anchorMax - _anchorMin);

    /// <summary>Where a point of the screen lies in the node's own space. False outside a canvas or at zero scale.</summary>
    public bool ScreenToLocal(Vector2 screen, out Vector2 local)
    {
        var inverse = default(Matrix3x2);
        bool found = Canvas.RootOf(Node) is { } root && Matrix3x2.Invert(root.ToScreen(Transform), out inverse);
        local = found ? Vector2.Transform(screen, inverse) : default;
        return found;
    }

    /// <summary>Where a camera's ray through a point of the screen meets the rectangle's plane. False when it never does.</summary>
    public bool ScreenToLocal(Vector2 screen, Rendering.Camera? camera, out Vector2 local)
    {
        if (!camera.IsAlive())
        {
            return ScreenToLocal(screen, out local);
        }

        Canvas.RootOf(Node)?.FitToScreen();
        var ray = camera.ScreenPointToRay(screen);
        float approach = Vector3.Dot(ray.Direction, Transform.Forward);
        float distance = Vector3.Dot(Transform.Position - ray.Origin, Transform.Forward) / approach;
        bool meets = MathF.Abs(approach) > 1e-6f && distance >= 0;
        local = meets ? Transform.InverseTransformPoint(ray.Origin + ray.Direction * distance).AsVector2() : default;
        return meets;
    }

    /// <summary>Where a point of the node's own space lies on the screen; zero outside a canvas.</summary>
    public Vector2 LocalToScreen(Vector2 local) =>
        Canvas.RootOf(Node) is { } root ? Vector2.Transform(local, root.ToScreen(Transform)) : default;

    void ITransformObserver.BeforeRead() => Resolve();

    void ITransformObserver.LocalPositionSet(Vector3 position)
    {
        // In a template, and in a copy that is still being filled, the rectangle's own values hold.
        if (!Node.IsDormant)
        {
            _position = position.AsVector2() - AnchorPoint(ParentRect);
        }

        _depth = position.Z;
        _dirty = true;
    }

    void ITransformObserver.ParentChanged()
    {
        MarkReshaped();
        NoteNewOrder();
    }

    void ITransformObserver.ChildrenChanged() => NoteNewOrder();

    protected override void OnDestroy()
    {
        if (Transform.Observer == this)
        {
            Transform.Observer = null;
        }
    }

    private protected override void OnAttached()
    {
        _depth = Transform.LocalPosition.Z;
        Transform.Observer = this;
        MarkReshaped();
    }

    private Vector2 AnchorPoint(Rect parent) => parent.Min + parent.Size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);

    private void SetCorners(Vector2 min, Vector2 max)
    {
        Size = max - min;
        Position = min + _size * _pivot;
    }

    private void Reshape(ref Vector2 stored, Vector2 value)
    {
        if (stored != value)
        {
            stored = value;
            MarkReshaped();
        }
    }

    private void MarkMoved()
    {
        _dirty = true;
        Node?.Transform.MarkStale();
    }

    private void MarkReshaped()
    {
        MarkMoved();
        foreach (var child in Node is null ? [] : Transform.Children)
        {
            (child.Observer as UiRect)?.MarkReshaped();
        }
    }

    private void NoteNewOrder()
    {
        if (Node.ActiveInHierarchy)
        {
            CanvasSystem.NoteNewOrder();
        }
    }

    private void Resolve()
    {
        if (_dirty)
        {
            _dirty = false;
            var parent = ParentRect;
            var size = _size + parent.Size * (_anchorMax - _anchorMin);
            _rect = new(-size.X * _pivot.X, -size.Y * _pivot.Y, size.X, size.Y);
            Node?.Transform.DriveLocalPosition(new(AnchorPoint(parent) + _position, _depth));
        }
    }
}
