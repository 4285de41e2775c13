/*
 * Turns a missile toward random directions, each held for a random time. Spawning draws the first
 * direction and wait; each frame then steers the body and counts down, and draws anew once the
 * time falls below zero. Without a Body the countdown stands still.
 */
using Engine.Physics;
using Engine.Pooling;

namespace Client.Combat;

/// <summary>Lets a missile wander: now and then it picks another level direction to turn to.</summary>
public sealed class PatrolMissile : Component, IPoolListener
{
    /// <summary>Degrees a second.</summary>
    public float rotateSpeed = 360;

    public float intervalTimeMin = 1;
    public float intervalTimeMax = 2;
    public float moveAngleMin = -180;
    public float moveAngleMaz = 180;

    private Body? _body;
    private Vector3 _direction;
    private float _secondsLeft;

    public void RefreshMoveInfo()
    {
        _secondsLeft = Rng.Range(intervalTimeMin, intervalTimeMax);
        _direction = CommonFunc.RandomDirection(Transform, moveAngleMin, moveAngleMaz);
    }

    void IPoolListener.OnSpawn() => RefreshMoveInfo();

    void IPoolListener.OnDespawn()
    {
    }

    protected override void OnStart() => _body = GetComponent<Body>();

    protected override void OnFrame()
    {
        if (_body is not null && _secondsLeft > 0)
        {
            _secondsLeft -= Time.Delta;
            // Keeps the body's own vertical speed in the direction. At 360 degrees a second, a
            // frame of 0.02 seconds allows 7.2 degrees.
            _body.Steer(_direction with { Y = _body.Velocity.Y }, rotateSpeed * Time.Delta);
        }

        if (_secondsLeft < 0)
        {
            RefreshMoveInfo();
        }
    }
}
