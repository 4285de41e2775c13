/*
 * Watches the hero near the end of a walk and settles where it stops. OnFrame waits until the goal
 * is close, then calls Arrive if the hero is near enough on free ground, or Evade if the spot is
 * taken or contested. Evade chooses a free place and redirects a move that is already running; it
 * starts none, so another action must have set the hero walking. _goal, _place and _waited carry
 * the decision from frame to frame.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>
/// Tells of the arrival at a target or a point, and sees to it that the hero then stands in nobody: where somebody else is,
/// the walk ends at a free place near by. It comes after the action that walks there.
/// </summary>
public sealed class TakePlaceAction : AIAction
{
    /// <summary>
    /// Added to Farthest: with its default of 5, the checks begin 8 away from the goal, before the
    /// hero has walked into the others.
    /// </summary>
    private const float LookAhead = 3;
    private const float NearestToSomebody = 1.3f;
    private const float OnTheSpot = 0.2f;
    private const float LongestWait = 1;

    private Player? _hero;
    private Vector3 _goal;
    /// <summary>
    /// Null until the hero has to evade. It is dropped on entry and when the goal moves, since it
    /// was chosen around the old goal.
    /// </summary>
    private Vector3? _place;
    /// <summary>
    /// Seconds spent waiting on contested ground, summed over the whole stay in the state; a moved
    /// goal does not reset them.
    /// </summary>
    private float _waited;

    public AITargetType TargetType { get; set; } = AITargetType.TRACK_TARGET;

    /// <summary>How near is near enough.</summary>
    public Parameter<float> Reach { get; set; } = 0.2f;

    /// <summary>How far from the goal the place may be when others stand nearer.</summary>
    public Parameter<float> Farthest { get; set; } = 5;

    public GraphEvent There { get; set; }

    protected override void OnInitialize() => _hero = Require<Player>("TakePlaceAction: the owner is no player. Owner:");

    protected override void OnEnter() => (_place, _waited) = (null, 0);

    protected override void OnFrame()
    {
        if (_hero is not { } hero || ProxyUtil.MasterProxy?.MasterCtrl.Alive() is not { } control || GoalOf(hero) is not { } goal)
        {
            return;
        }

        // A second click moves it without entering the state anew.
        if ((goal - _goal).Flat.Length() > OnTheSpot)
        {
            (_goal, _place) = (goal, null);
        }

        var here = hero.Transform.Position;
        float distance = (goal - here).Flat.Length();
        if (distance > Farthest.Value + LookAhead)
        {
            return;
        }

        // At a way out the hero walks right to the point, however many stand there, and never
        // evades.
        bool isWayOut = TargetType == AITargetType.TRACK_POSTION && Routes.IsWayOut(goal);
        bool isNear = distance <= Reach.Value;
        if (isNear && (isWayOut || ElbowRoom.IsFree(hero, here)))
        {
            // Near enough and on free ground, or at a way out, where the ground is not asked
            // about.
            Arrive(hero, control, goal);
        }
        else if (!isWayOut && ((isNear && TargetType == AITargetType.TRACK_TARGET) || !ElbowRoom.IsFree(hero, goal) || ElbowRoom.IsContested(hero, goal)))
        {
            Evade(hero, control, goal);
        }
    }

    private Vector3? GoalOf(Player hero) => TargetType == AITargetType.TRACK_TARGET ? hero.TrackTargetTF.Alive()?.Position : hero.TrackPosition;

    private void Evade(Player hero, MasterControl control, Vector3 goal)
    {
        if (_place is not { } chosen || !ElbowRoom.IsFree(hero, chosen))
        {
            // With the defaults the search runs from 1.3 to 5 around the goal. The outer Min keeps
            // the inner bound from passing the outer one when Farthest is below 1.3.
            float nearest = MathF.Min(MathF.Max(Reach.Value, NearestToSomebody), Farthest.Value);
            _place = ElbowRoom.Near(hero, goal, nearest, Farthest.Value);
        }

        if (_place is not { } place)
        {
            // With no free place left, a hero within Reach settles for the crowded spot so that
            // the state can still end; one farther off walks on.
            if ((goal - hero.Transform.Position).Flat.Length() <= Reach.Value)
            {
                Send(There);
            }
        }
        else if ((place - hero.Transform.Position).Flat.Length() <= OnTheSpot)
        {
            Arrive(hero, control, goal);
        }
        else if (control.IsCurState(PlayerState.MOVE))
        {
            control.ChangeMoveDestination(place);
        }
    }

    private void Arrive(Player hero, MasterControl control, Vector3 goal)
    {
        // Others may be claiming the same spot, so the hero stands still and asks again each
        // frame, for at most about a second. The idle check avoids stopping it again when idling
        // is already next.
        if (_waited < LongestWait && ElbowRoom.IsContested(hero, hero.Transform.Position))
        {
            _waited += Time.Delta;
            if (!control.IsNextState(PlayerState.IDLE))
            {
                control.StopMoving();
            }

            return;
        }

        // A hero that stepped aside still faces the way it walked, so it is turned to the target.
        // A bare position offers nothing to look at.
        if (_place is not null && TargetType == AITargetType.TRACK_TARGET)
        {
            BehaviorFunc.LookAlong(hero.Transform, goal - hero.Transform.Position);
        }

        Send(There);
    }
}

/// <summary>Tells when the hero stands in somebody.</summary>
public sealed class CheckElbowRoomAction : AIAction
{
    private Countdown _clock;
    private Player? _hero;

    public Parameter<float> UpdateInterval { get; set; } = 0.5f;

    public GraphEvent Crowded { get; set; }

    protected override void OnInitialize() => _hero = Require<Player>("CheckElbowRoomAction: the owner is no player. Owner:");

    protected override void OnFrame()
    {
        // The clock is asked first, so the room is examined only once per interval. Crowded is
        // sent again at each interval while the hero stands in somebody.
        if (_clock.Tick(UpdateInterval.Value) && _hero is { } hero && !ElbowRoom.IsFree(hero, hero.Transform.Position))
        {
            Send(Crowded);
        }
    }
}
