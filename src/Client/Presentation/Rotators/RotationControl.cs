using Engine.Physics;

namespace Client.Presentation;

/// <summary>About its own axes; through its rigid body, in fixed steps, if it has one.</summary>
public sealed class RotationControl : Component
{
    public Vector3 degreesPerSecond;

    private Body? _body;

    private Quaternion Turned => Transform.Rotation * Quaternion.Euler(degreesPerSecond * Time.Delta);

    protected override void OnStart() => _body = GetComponent<Body>();

    protected override void OnFixedStep() => _body.Alive()?.MoveRotation(Turned);

    protected override void OnFrame()
    {
        if (!_body.IsAlive())
        {
            Transform.Rotation = Turned;
        }
    }
}
