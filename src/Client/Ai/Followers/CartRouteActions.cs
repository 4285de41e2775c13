/*
 * Sets a cart's destination and detects its arrival there. ReadyToEscortAction polls until it can
 * work out a point on the current map, writes it to the cart's TrackPosition and sends
 * StartToEscort. CompareEscortDstAction reads that position when entered, so it must be entered
 * after the position is set. It then measures the cart's distance to it on a clock.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Makes the cart's track position the escort's goal or, on an earlier map of the route, the way out of it.</summary>
public sealed class ReadyToEscortAction : PollingAction
{
    private Entity? _cart;

    public ReadyToEscortAction() => UpdateInterval = 0.5f;

    public GraphEvent StartToEscort { get; set; }

    public GraphEvent StopAI { get; set; }

    public Parameter<float> OverTime { get; set; } = 10;

    private protected override float Patience => OverTime.Value;

    protected override void OnInitialize() => _cart = Require<Entity>("_entity is null. Owner:");

    private protected override void Poll()
    {
        // On the goal's own map the point is the goal itself, on another map the next exit towards
        // it. While the cart, a proxy, the goal or the point is missing, the poll ends without an
        // event.
        if (_cart is null || ProxyUtil.EscortProxy is not { EscortDst: { } goal } escort || ProxyUtil.MapProxy is not { } map
            || (goal.CopyMetaID == map.CopyMetaID ? Routes.PointOf(goal) : Routes.NextEscortExit(escort, goal, map)) is not { } point)
        {
            return;
        }

        // The point is passed by reference, so the sampled position is what the cart gets. If
        // sampling fails, the track position stays untouched.
        if (NavMeshUtil.SamplePosition(ref point))
        {
            _cart.TrackPosition = point;
            Send(StartToEscort, "'startToEscort' is null or empty");
        }
        else
        {
            LogManager.LogAlertDebug($"UpdateEscortDst failed. invalid dst:{point.ToText()}");
        }
    }

    private protected override void GiveUp()
    {
        Send(StopAI, "'stopAI' is null or empty");
        LogManager.LogAlertDebug("押镖超时");
        Facade.SendNotificationToLua(NotiConst.PROMPT, MetaDataManager.Instance.LanguageFormat("押镖超时"), "Tip");
    }
}

/// <summary>Tells when the cart stands at its track position, and whether that is the escort's goal.</summary>
public sealed class CompareEscortDstAction : AIAction
{
    /// <summary>
    /// A tolerance, because the track position was sampled on the navigation mesh and may differ a
    /// little from the goal's own point.
    /// </summary>
    private const float SamePlace = 1;

    private Tally _clock;
    private Entity? _cart;
    private Vector3 _point;
    private bool _isGoal;
    /// <summary>
    /// Taken from the goal, and used for the way out of a map as well.
    /// </summary>
    private int _radius;

    /// <summary>The cart stands at the way out of this map.</summary>
    public GraphEvent ReachTheDst { get; set; }

    public GraphEvent EscortDone { get; set; }

    public Parameter<float> UpdateInterval { get; set; } = 0.1f;

    protected override void OnInitialize() => _cart = Require<Entity>("_entity is null. Owner:");

    protected override void OnEnter()
    {
        // Read once, so a track position changed during the state counts only after the next
        // entry. The zero vector stands for one that was not set.
        _point = _cart?.TrackPosition ?? Vector3.Zero;
        if (_point == Vector3.Zero)
        {
            LogManager.LogError("_targetPos is Vector3.zero. _entity:" + Owner.Name);
        }
        else if (ProxyUtil.EscortProxy?.EscortDst is { } goal)
        {
            (_isGoal, _radius) = (GeoUtil.IsNearDst(_point, Routes.PointOf(goal), SamePlace), goal.ErrorRadius);
        }
        else
        {
            LogManager.LogError("escortDst is null.");
        }
    }

    protected override void OnFrame()
    {
        // Squares are compared and height is ignored: with a radius of 3, a cart 2 off along both
        // ground axes has arrived, since 8 is not more than 9.
        if (_clock.Tick(UpdateInterval.Value) && (_point - Owner.Transform.Position).Flat.LengthSquared() <= _radius * _radius)
        {
            Send(_isGoal ? EscortDone : ReachTheDst, _isGoal ? "'escortDone' is null or empty" : "'reachTheDst' is null or empty");
        }
    }
}
