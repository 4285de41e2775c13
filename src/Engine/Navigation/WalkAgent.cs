namespace Engine.Navigation;

/// <summary>
/// Keeps a node on the navigation mesh. Its owner asks for paths and moves it by hand; given a <see cref="Destination"/>,
/// it walks there itself. Setting the transform carries it along.
/// </summary>
public sealed class WalkAgent : Component
{
    private const float ExactSideways = 0.5f;
    private const float ExactUpOrDown = 2;
    private const float FarthestSnap = 5;

    private readonly WalkPath _ownPath = new();
    private readonly LastWay _lastWay = new();
    private WalkMesh? _boundTo;
    private Vector3 _boundAt;
    private MeshPoint? _place;
    private Routine? _walking;

    public float Speed { get; set; } = 3.5f;

    public float Radius { get; set; } = 0.5f;

    public float Height { get; set; } = 2;

    public float StoppingDistance { get; set; }

    /// <summary>Whether walking to a destination moves the node.</summary>
    public bool UpdatePosition { get; set; } = true;

    /// <summary>Whether walking to a destination turns the node. Moving by hand never does.</summary>
    public bool UpdateRotation { get; set; } = true;

    /// <summary>Halts the walk to a destination. <see cref="Move"/> and <see cref="Warp"/> ignore it.</summary>
    [Transient]
    public bool IsStopped { get; set; }

    /// <summary>The last move over its frame time.</summary>
    public Vector3 DesiredVelocity { get; private set; }

    /// <summary>What the edges of the mesh left of that.</summary>
    [Transient]
    public Vector3 Velocity { get; set; }

    public bool IsOnMesh => IsActiveAndEnabled && MeshPoint is not null;

    public bool HasPath => _walking is { IsDone: false };

    /// <summary>Its own position while it has no path.</summary>
    [Transient]
    public Vector3 Destination
    {
        get => HasPath ? field : Transform.Position;
        set
        {
            field = value;
            ClearPath();
            _walking = FindPath(value, _ownPath) ? StartRoutine(WalkTo(value)) : null;
        }
    }

    public float RemainingDistance => HasPath ? _ownPath.Length : 0;

    private MeshPoint? MeshPoint
    {
        get
        {
            if (_boundTo != Navigator.Mesh || _boundAt != Transform.Position)
            {
                Bind(Navigator.Mesh?.Locate(Transform.Position, FarthestSnap), Transform.Position);
            }

            return _place;
        }
    }

    /// <summary>From its position; true when there is a path, be it partial or of one corner.</summary>
    public bool FindPath(Vector3 target, WalkPath path)
    {
        path.Clear();
        if (!IsOnMesh || _boundTo!.FindPath(_boundAt, _place, target, path) == PathStatus.None)
        {
            return false;
        }

        _lastWay.Improve(path, _boundTo, target);
        return true;
    }

    public void ClearPath()
    {
        _walking?.Stop();
        _ownPath.Clear();
    }

    /// <summary>Slides along the mesh and takes its height, inside the call. Off the mesh or disabled, it stays where it is.</summary>
    public void Move(Vector3 delta)
    {
        if (!IsOnMesh)
        {
            return;
        }

        var reached = _boundTo!.Slide(_place!.Value, Plan.Of(delta));
        if (Time.Delta > 0)
        {
            (DesiredVelocity, Velocity) = (delta / Time.Delta, (reached.Point - _boundAt) / Time.Delta);
        }

        Bind(reached, reached.Point);
    }

    /// <summary>
    /// Puts the node exactly there if the mesh is close; else on the mesh above, below or near; else exactly there,
    /// off the mesh, and returns false. It works on a disabled agent too.
    /// </summary>
    public bool Warp(Vector3 position)
    {
        ClearPath();
        var place = Navigator.Mesh?.Locate(position, FarthestSnap);
        var offset = place?.Point - position ?? Vector3.Zero;
        bool exact = offset.Flat.Length() <= ExactSideways && MathF.Abs(offset.Y) <= ExactUpOrDown;
        Bind(place, exact ? position : place!.Value.Point);
        return place is not null;
    }

    protected override void OnDisable()
    {
        ClearPath();
        DesiredVelocity = Velocity = Vector3.Zero;
    }

    private void Bind(MeshPoint? place, Vector3 position)
    {
        if (Transform.Position != position)
        {
            Transform.Position = position;
        }

        (_boundTo, _place, _boundAt) = (Navigator.Mesh, place, Transform.Position);
    }

    private IEnumerator<Wait> WalkTo(Vector3 target)
    {
        yield return Wait.NextFrame;
        while (FindPath(target, _ownPath) && _ownPath.Corners.Length > 1 && _ownPath.Length > StoppingDistance + 0.001f)
        {
            var leg = (_ownPath.Corners[1] - Transform.Position).Flat;
            if (!IsStopped && UpdateRotation)
            {
                Transform.Forward = leg;
            }

            if (!IsStopped && UpdatePosition)
            {
                Move(Vector3.Zero.MovedTowards(leg, MathF.Min(Speed * Time.Delta, _ownPath.Length - StoppingDistance)));
            }

            yield return Wait.NextFrame;
        }

        DesiredVelocity = Velocity = Vector3.Zero;
    }
}
