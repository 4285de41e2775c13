using Engine.Physics;

namespace Client.Presentation;

/// <summary>Spins its node about its own axes; through its rigid body if it has one.</summary>
public sealed class RotationControl : Component
{
    public Vector3 degreesPerSecond;

    private Body? _body;

    protected override void OnStart() => _body = GetComponent<Body>();

    protected override void OnFrame()
    {
        if (_body is null)
        {
            Transform.Rotation = Turned(Time.Delta);
        }
    }

    protected override void OnFixedStep() => _body.Alive()?.MoveRotation(Turned(Time.FixedStep));

    private Quaternion Turned(float seconds) => Transform.Rotation * Quaternion.Euler(degreesPerSecond * seconds);
}
