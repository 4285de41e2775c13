using Engine.Physics;
using Engine.Pooling;

namespace Client.Combat;

/// <summary>Steers a missile towards its target for a while, without changing its speed.</summary>
public sealed class HomingMissile : Component, IPoolListener
{
    /// <summary>Seconds of steering; they pass only while there is a target.</summary>
    public float guidanceTime = 0.5f;

    /// <summary>Degrees in each frame.</summary>
    public float rotateSpeed = 5;

    public bool freezeYVelocity = true;
    public TargetSearchSwitch refreshTarget = new();

    private Body? _body;
    private Node? _target;
    private float _guidanceLeft;

    /// <summary>None leaves the old one.</summary>
    public void SetTarget(Node? target) => _target = target.Alive() ?? _target;

    void IPoolListener.OnSpawn()
    {
        _guidanceLeft = guidanceTime;
        _body?.Velocity = Vector3.Zero;
    }

    void IPoolListener.OnDespawn()
    {
    }

    protected override void OnCreate() => _body = GetComponent<Body>();

    protected override void OnFrame()
    {
        if (_body is null || _guidanceLeft <= 0)
        {
            return;
        }

        if (refreshTarget.Enable && _target.Alive() is not { ActiveInHierarchy: true })
        {
            SetTarget(refreshTarget.TargetSearchArea.FindBest(Transform));
        }

        if (_target.IsAlive())
        {
            _guidanceLeft -= Time.Delta;
            var wanted = _target.Transform.Position - Transform.Position;
            _body.Steer(freezeYVelocity ? wanted with { Y = _body.Velocity.Y } : wanted, rotateSpeed);
        }
    }
}

internal static class Steering
{
    public static void Steer(this Body body, Vector3 wanted, float atMostDegrees)
    {
        // The launcher's push arrives with the next fixed step.
        if (body.Velocity != Vector3.Zero)
        {
            body.Velocity = body.Velocity.TurnedTowards(wanted, atMostDegrees * Maths.DegreesToRadians);
            body.Transform.LookAt(body.Transform.Position + body.Velocity);
        }
    }
}
