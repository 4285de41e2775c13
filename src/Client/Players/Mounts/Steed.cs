using Engine.Animation;

namespace Client.Players;

/// <summary>On a mount: carries its rider's figure on the saddle, and fits its gait to the rider's pace so that no hoof slides.</summary>
public sealed class Steed : Component
{
    private Animator? _legs;
    private Player? _rider;
    private Transform? _figure;

    /// <summary>The origin of the riding clips lies here.</summary>
    [Serialized]
    private Transform Seat { get; set; } = null!;

    /// <summary>The metres a second that its clip "Move" covers.</summary>
    [Serialized]
    private float GaitSpeed { get; set; } = 1;

    /// <summary>Until it is deactivated, as a hidden or despawned mount is.</summary>
    internal void Carry()
    {
        _rider = Transform.Parent?.GetComponent<Player>();
        _figure = _rider?.GetComponent<AvatarInfo>()?.body.Alive()?.Transform.Parent;
        OnLateFrame();
    }

    protected override void OnCreate() => _legs = GetComponent<Animator>();

    protected override void OnEnable() => Carry();

    protected override void OnLateFrame()
    {
        if (_figure.Alive() is { } figure && _rider?.NavMeshAgent is { } agent)
        {
            figure.SetPositionAndRotation(Seat.Position, Seat.Rotation);
            _legs?.Speed = agent.Speed / (GaitSpeed * Transform.LocalScale.Z);
        }
    }

    protected override void OnDisable() => _figure.Alive()?.SetLocalPose(Vector3.Zero, Quaternion.Identity, Vector3.One);
}
