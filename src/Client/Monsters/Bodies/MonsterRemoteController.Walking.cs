/*
 * Walks the monster along navigation paths. Requests put a leg into the waiting slot; KeepRunning,
 * called each frame in RUN, moves it up when the current leg is done and raises MOVE. The actual
 * steps are taken in OnAnimationMove, which needs the animator to show walking or running, so a
 * leg advances only when both parts do their work. Both share the corners, which FindCorners fills
 * and StepTowardsCorner uses up.
 */
using Engine.Animation;

namespace Client.Monsters;

// Two destinations are kept: the leg that is being walked, which is always finished, and the newest one after it.
public sealed partial class MonsterRemoteController
{
    private const float DegreesPerSecond = 300;
    private const float OnTheSpot = 0.01f;
    private const float NearEnough = 0.1f;
    private const float SameValue = 0.001f;
    private const float SameHeading = 0.1f;

    // The first one is where the path began.
    private readonly List<Vector3> _corners = [];
    private Leg _leg = Leg.None;
    private Leg _nextLeg = Leg.None;

    /// <summary>What lies between the monster and a point.</summary>
    private enum Way
    {
        /// <summary>No way leads there.</summary>
        None,

        /// <summary>It stands there already.</summary>
        Done,
        Ahead,
    }

    /// <summary>
    /// No leg counts as arrived, so an attack without a destination strikes on the spot.
    /// </summary>
    private bool HasArrived => !_leg.IsSet || IsWithin(NearEnough);

    /// <summary>In place of root motion: a step along the path at the agent's speed, but only while the legs are seen to move.</summary>
    void IAnimationMoveListener.OnAnimationMove(Animator animator)
    {
        if (_state is not (MonsterActionState.RUN or MonsterActionState.ATTACK or MonsterActionState.SKILL) || !_leg.IsSet)
        {
            return;
        }

        if (IsWithin(OnTheSpot))
        {
            // Unsets the leg, so that KeepRunning can take the next one or stop. With the corners
            // gone, IDLE may be entered too.
            _leg = _leg with { Destination = Vector3.Zero };
            _corners.Clear();
        }
        else if (IsStriding && (_corners.Count >= 2 || FindCorners()))
        {
            StepTowardsCorner();
        }
    }

    private static Quaternion Facing(float heading) => Quaternion.Euler(0, heading, 0);

    /// <summary>
    /// A path needs a start and an end, so fewer than two corners mean that there is nothing left
    /// to walk.
    /// </summary>
    private static Way WayAlong(WalkPath? path)
    {
        if (path is null)
        {
            return Way.None;
        }

        return path.Corners.Length >= 2 ? Way.Ahead : Way.Done;
    }

    private bool IsWithin(float distance) => GeoUtil.IsNearDst(Transform.Position, _leg.Destination, distance);

    /// <summary>
    /// Writes only to the waiting slot; the leg being walked stays until KeepRunning moves this one
    /// up.
    /// </summary>
    private void Offer(Leg leg)
    {
        bool repeats = _leg.IsSet && _nextLeg.IsSet && GeoUtil.IsNearDst(_leg.Destination, _nextLeg.Destination, SameValue)
            && _leg.Turns && _nextLeg.Turns && MathUtil.ApproximatelyEqual(_leg.Rotation.EulerAngles, _nextLeg.Rotation.EulerAngles, SameValue);
        _nextLeg = repeats ? _nextLeg : leg;
    }

    private Way WayTo(Vector3 point) => WayAlong(NavMeshUtil.CalculatePath(_agent, point));

    /// <summary>Sets out if there is a way to go.</summary>
    private Way WalkOrStay(Vector3 point, float heading)
    {
        if (!NavMeshUtil.SamplePosition(ref point, 1, Name))
        {
            return Way.None;
        }

        // Set directly and not offered, so HasArrived measures against this point from now on.
        _leg = _leg with { Destination = point };
        var way = WayTo(point);
        // Both sides are squared: 0.08 away gives 0.0064, which is below 0.01, so the monster
        // stays where it is.
        if (way == Way.Ahead && GeoUtil.GetDistanceSQR(Transform.Position, point, ignoreVeticalOffset: true) <= NearEnough * NearEnough)
        {
            return Way.Done;
        }

        if (way == Way.Ahead)
        {
            Move(point, heading);
        }

        return way;
    }

    /// <summary>
    /// Only a finished leg gives way to the waiting one. When no way leads on, neither case applies
    /// and the state stays RUN.
    /// </summary>
    private void KeepRunning()
    {
        if (_nextLeg.IsSet && (!_leg.IsSet || IsWithin(OnTheSpot)))
        {
            (_leg, _nextLeg) = (_nextLeg, Leg.None);
        }

        switch (RestOfLeg())
        {
            case Way.Done:
                StopMoving();
                break;
            // RaiseOnly clears the other flags, so it is used only when the animator has settled
            // and isn't striding yet.
            case Way.Ahead when !IsBlending && !IsReeling && !IsStriding:
                RaiseOnly(MyAnimatorState.MOVE);
                break;
        }
    }

    /// <summary>
    /// Corners already found prove that there is way left; a path is searched only without them.
    /// </summary>
    private Way RestOfLeg()
    {
        if (!_leg.IsSet)
        {
            return Way.Done;
        }

        return _corners.Count >= 2 ? Way.Ahead : WayAlong(NavMeshUtil.CalculatePath(Transform, _leg.Destination));
    }

    /// <summary>
    /// True only with at least two corners, which StepTowardsCorner relies on when it reads index
    /// 1.
    /// </summary>
    private bool FindCorners()
    {
        _corners.Clear();
        if (NavMeshUtil.CalculatePath(_agent, _leg.Destination) is not { } path)
        {
            return false;
        }

        if (path.Corners.Length < 2)
        {
            TurnForArrival();
            return false;
        }

        _corners.AddRange(path.Corners);
        return true;
    }

    private void StepTowardsCorner()
    {
        var way = (_corners[1] - Transform.Position).Flat;
        // At a speed of 3 and a frame of 0.02 s the step is 0.06.
        float step = _agent!.Speed * Time.Delta;
        _agent.UpdateRotation = true;
        // In a frame of no length the step is 0 and even an empty way would pass the first test;
        // the second keeps a zero direction out of LookRotation.
        if (way.Length() >= step && way != Vector3.Zero)
        {
            TurnTowards(Quaternion.LookRotation(way));
            _agent.Move(way.Normalized * step);
        }
        else
        {
            TurnForArrival();
            _agent.Move(way);
            // The next corner moves up to index 1. From three corners two remain and the walk goes
            // on; from two only one remains, and the path is used up.
            _corners.RemoveAt(1);
        }
    }

    private void TurnForArrival()
    {
        if (_leg.Turns)
        {
            TurnTowards(_leg.Rotation);
        }
    }

    /// <summary>
    /// Limits the turn per frame: 300 degrees per second over 0.02 s allow 6 degrees.
    /// </summary>
    private void TurnTowards(Quaternion rotation) => Transform.Rotation = Transform.Rotation.TurnedTowards(rotation, DegreesPerSecond * Time.Delta);

    private void TurnAtOnce(float heading)
    {
        _agent?.UpdateRotation = true;
        if (!MathUtil.ApproximatelyEqual(Transform.EulerAngles.Y, heading, SameHeading))
        {
            Transform.Rotation = Facing(heading);
            // The heading just set must last, so the current leg no longer turns the monster when
            // it arrives.
            _leg = _leg with { Rotation = Quaternion.Identity };
        }
    }

    /// <summary>The origin stands for no destination, and the identity for no turn on arrival.</summary>
    private readonly record struct Leg(Vector3 Destination, Quaternion Rotation)
    {
        public static Leg None => new(Vector3.Zero, Quaternion.Identity);

        public bool IsSet => !Destination.IsNear(Vector3.Zero);

        public bool Turns => !Rotation.IsNear(Quaternion.Identity);
    }
}
