namespace Engine;

/// <summary>A node's place: a local pose under a parent, and the world pose that follows from it.</summary>
public sealed partial class Transform : Component
{
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _world = Matrix4x4.Identity;
    private int _version;
    private bool _stale;

    internal Transform()
    {
    }

    /// <summary>Told of changes to this transform itself; interface rectangles keep their anchors in step through it.</summary>
    internal ITransformObserver? Observer { get; set; }

    public Vector3 LocalPosition
    {
        get
        {
            Observer?.BeforeRead();
            return _localPosition;
        }
        set
        {
            _localPosition = value;
            MarkStale();
            Observer?.LocalPositionSet(value);
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            // Whoever faces a target says so in every frame; while neither moves, the figure's bones keep their world poses.
            if (value.Normalized is var unit && unit != _localRotation)
            {
                _localRotation = unit;
                MarkStale();
            }
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            _localScale = value;
            MarkStale();
        }
    }

    public Vector3 LocalEulerAngles
    {
        get => _localRotation.EulerAngles;
        set => LocalRotation = Quaternion.Euler(value);
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent?.InverseTransformPoint(value) ?? value;
    }

    public Quaternion Rotation
    {
        get => Parent is { } parent ? parent.Rotation * _localRotation : _localRotation;
        set => LocalRotation = Parent is { } parent ? Quaternion.Conjugate(parent.Rotation) * value : value;
    }

    public Vector3 EulerAngles
    {
        get => Rotation.EulerAngles;
        set => Rotation = Quaternion.Euler(value);
    }

    /// <summary>The scales of all ancestors multiplied axis by axis, so that a mirror keeps its sign.</summary>
    public Vector3 WorldScale => Parent is { } parent ? parent.WorldScale * _localScale : _localScale;

    /// <summary>Setting a zero vector changes nothing.</summary>
    public Vector3 Forward
    {
        get => Rotation * Vector3.Forward;
        set => LookAlong(value, Vector3.Up);
    }

    public Vector3 Right => Rotation * Vector3.Right;

    public Vector3 Up => Rotation * Vector3.Up;

    /// <summary>For row vectors: <c>Vector3.Transform(point, LocalToWorld)</c>.</summary>
    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            if (_stale)
            {
                Refresh();
            }

            return ref _world;
        }
    }

    /// <summary>Differs from its earlier values whenever the world pose may have changed: compare it to skip work.</summary>
    public int Version
    {
        get
        {
            _ = LocalToWorld;
            return _version;
        }
    }

    /// <summary>Writes the whole local pose at once. The rotation must be of unit length.</summary>
    public void SetLocalPose(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        _localRotation = rotation;
        _localScale = scale;
        LocalPosition = position;
    }

    public void SetPositionAndRotation(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    /// <summary>An axis of zero scale gives 0.</summary>
    public Vector3 InverseTransformPoint(Vector3 world)
    {
        var inParent = Parent?.InverseTransformPoint(world) ?? world;
        return Divide(Quaternion.Conjugate(_localRotation) * (inParent - LocalPosition), _localScale, Vector3.Zero);
    }

    public Vector3 TransformDirection(Vector3 local) => Rotation * local;

    public Vector3 InverseTransformDirection(Vector3 world) => Quaternion.Conjugate(Rotation) * world;

    /// <summary>Looking at one's own position changes nothing.</summary>
    public void LookAt(Vector3 point, Vector3? up = null) => LookAlong(point - Position, up ?? Vector3.Up);

    public void LookAt(Transform? target, Vector3? up = null)
    {
        if (target.IsAlive())
        {
            LookAt(target.Position, up);
        }
    }

    public void LookAlong(Vector3 direction, Vector3 up)
    {
        if (!direction.IsNear(Vector3.Zero))
        {
            Rotation = Quaternion.LookRotation(direction, up);
        }
    }

    /// <summary>Turns about its own axes.</summary>
    public void Rotate(Vector3 eulerAngles) => LocalRotation = _localRotation * Quaternion.Euler(eulerAngles);

    public void RotateInWorld(Vector3 axis, float degrees) => Rotation = Quaternion.AngleAxis(degrees, axis) * Rotation;

    /// <summary>For the observer: moves without being told of it again.</summary>
    internal void DriveLocalPosition(Vector3 position)
    {
        _localPosition = position;
        MarkStale();
    }

    /// <summary>A stale transform has only stale descendants, so the walk stops at the first one.</summary>
    internal void MarkStale()
    {
        if (_stale)
        {
            return;
        }

        _stale = true;
        foreach (var child in Children)
        {
            child.MarkStale();
        }
    }

    private static Vector3 Divide(Vector3 value, Vector3 by, Vector3 whereZero) => new(
        by.X == 0 ? whereZero.X : value.X / by.X,
        by.Y == 0 ? whereZero.Y : value.Y / by.Y,
        by.Z == 0 ? whereZero.Z : value.Z / by.Z);

    private void Refresh()
    {
        var local = Matrix4x4.FromPose(LocalPosition, _localRotation, _localScale);
        _world = Parent is { } parent ? local * parent.LocalToWorld : local;
        _stale = false;
        _version++;
    }
}
