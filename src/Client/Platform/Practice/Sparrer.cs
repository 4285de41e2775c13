using Engine.Animation;
using Engine.Audio;
using Engine.Graphs;
using Engine.Navigation;
using Engine.Pooling;

namespace Client.Platform.Practice;

/// <summary>The body of anyone in the practice yard: it walks and takes blows. Its graph decides what it does.</summary>
public sealed class Sparrer : Component, IAnimationMoveListener, IPoolListener
{
    private const float DegreesPerSecond = 900;
    private const float SecondsToFullPace = 0.12f;
    private static readonly int Pace = NameHash.Of("Pace");

    private readonly WalkPath _path = new();
    private WalkAgent _agent = null!;
    private float _pace;
    private bool _isWalking;
    private int _footfalls;

    /// <summary>The blows that fell it; without a number it only flinches.</summary>
    public int? Endurance { get; set; }

    /// <summary>From its middle to an opponent's edge, when it strikes.</summary>
    public float Reach { get; set; } = 1;

    /// <summary>Sound groups. Its voice has one for each ending: "Fox_Hurt", "Fox_Death".</summary>
    public string Voice { get; set; } = "";

    public string StruckSound { get; set; } = "";

    public string StepSound { get; set; } = "";

    [Transient]
    public Sparrer? Opponent
    {
        get => field is { IsStanding: true } ? field : null;
        set;
    }

    /// <summary>Where it walks when it is not after anyone.</summary>
    [Transient]
    public Vector3 Goal { get; set; }

    public int BlowsTaken { get; private set; }

    public bool IsStanding => IsActiveAndEnabled && !(BlowsTaken >= Endurance);

    public Animator Animator { get; private set; } = null!;

    public StateMachine Mind { get; private set; } = null!;

    /// <summary>All who are in the yard.</summary>
    public static IReadOnlyList<Sparrer> All => Services.Get<List<Sparrer>>();

    /// <summary>From its middle to the other's edge.</summary>
    public float GapTo(Sparrer other) => (other.Transform.Position - Transform.Position).Flat.Length() - other._agent.Radius;

    /// <summary>How deep it would stand in the other if it were at that point.</summary>
    public float OverlapAt(Vector3 point, Sparrer other) => other == this || !other.IsStanding
        ? 0
        : MathF.Max(0, _agent.Radius + other._agent.Radius - (other.Transform.Position - point).Flat.Length());

    /// <summary>One frame's way along the path. False once it is there, or can get no nearer.</summary>
    public bool StepTowards(Vector3 point, float haste = 1)
    {
        if (!_agent.FindPath(point, _path) || _path.Corners.Length < 2 || _path.Length < 0.05f)
        {
            return false;
        }

        _isWalking = true;
        Face(_path.Corners[1]);
        _agent.Move(Vector3.Zero.MovedTowards((_path.Corners[1] - Transform.Position).Flat, _agent.Speed * haste * _pace * Time.Delta));
        return true;
    }

    /// <summary>One frame's turn.</summary>
    public void Face(Vector3 point)
    {
        if ((point - Transform.Position).Flat.Normalized is var direction && direction != Vector3.Zero)
        {
            Transform.Rotation = Transform.Rotation.TurnedTowards(Quaternion.LookRotation(direction), DegreesPerSecond * Time.Delta);
        }
    }

    public void TakeBlow(Sparrer from)
    {
        BlowsTaken++;
        Sound(StruckSound);
        Opponent ??= from;
        Animator.SetTrigger("Struck");
        Mind.Send(IsStanding ? "Struck" : "Felled");
    }

    public void Sound(string group) => Mixer.Play(group, new SoundRequest { AttachedTo = Transform });

    // Lunges and staggers go through the agent, so that they end at a wall.
    void IAnimationMoveListener.OnAnimationMove(Animator animator) => _agent.Move(animator.DeltaPosition + RoomMade());

    void IPoolListener.OnSpawn()
    {
        (BlowsTaken, Opponent, Goal, _pace) = (0, null, Transform.Position, 0);
        Mind.Enabled = true;
    }

    void IPoolListener.OnDespawn() => Mind.Enabled = false;

    protected override void OnCreate() =>
        (_agent, Animator, Mind) = (GetComponent<WalkAgent>()!, GetComponent<Animator>()!, GetComponent<StateMachine>()!);

    protected override void OnEnable() => Services.Get<List<Sparrer>>().Add(this);

    protected override void OnDisable() => Services.Get<List<Sparrer>>().Remove(this);

    protected override void OnLateFrame()
    {
        _pace = Maths.MoveTowards(_pace, _isWalking ? 1 : 0, Time.Delta / SecondsToFullPace);
        Animator.SetFloat(Pace, _pace);
        int footfalls = (int)(2 * Animator.CurrentState().NormalizedTime);
        if (_isWalking && footfalls != _footfalls)
        {
            Sound(StepSound);
        }

        (_isWalking, _footfalls) = (false, footfalls);
    }

    // Colliders push nothing, so each eases out of the others by itself.
    private Vector3 RoomMade()
    {
        var push = Vector3.Zero;
        for (int i = 0; IsStanding && i < All.Count; i++)
        {
            push += (Transform.Position - All[i].Transform.Position).Flat.Normalized * OverlapAt(Transform.Position, All[i]);
        }

        return push * MathF.Min(0.5f, 8 * Time.Delta);
    }
}
