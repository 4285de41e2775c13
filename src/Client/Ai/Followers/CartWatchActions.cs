/*
 * Watches from the cart's side where the local player is. The base class checks on entry that the
 * cart belongs to the player, lets the subclass prepare, and only then keeps the player's
 * transform. On each tick of the clock it hands the player's position to Check, where the
 * subclasses decide which event to send.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>An action of the local player's cart that looks at its owner on a clock.</summary>
public abstract class CartWatchAction : AIAction
{
    private Countdown _clock;
    private Entity? _cart;
    /// <summary>
    /// Null switches the watching off. OnEnter clears it first, so a check that fails there leaves
    /// nothing from an earlier entry.
    /// </summary>
    private Transform? _master;

    public Parameter<float> UpdateInterval { get; set; } = 0.5f;

    protected override void OnInitialize() => _cart = Require<Entity>("_escortEntity is null. Owner:");

    protected override void OnEnter()
    {
        _master = null;
        if (_cart is null || ProxyUtil.MasterProxy is not { } masters)
        {
            return;
        }

        if (masters.BasicInfo is not { } master)
        {
            // Only this case and a foreign cart are logged here; a cart without a monster record
            // is passed over silently.
            LogManager.LogError("masterBasicInfo is null.");
        }
        else if (ProxyUtil.MonsterProxy?.GetMonsterBasicInfo(_cart.ObjID, true) is { } cart)
        {
            if (cart.MasterGUID != master.GUID)
            {
                LogManager.LogError($"invalid escort. The escort's master is not the main chracter. escortMasterGUID:{cart.MasterGUID}; masterGUID:{master.GUID}.");
            }
            else if (Prepare())
            {
                // Set last, after Prepare has filled what Check reads.
                _master = masters.MasterTF;
            }
        }
    }

    protected override void OnFrame()
    {
        if (_clock.Tick(UpdateInterval.Value) && _master.Alive() is { } master)
        {
            Check(master.Position);
        }
    }

    /// <summary>On entering; false when there is nothing to check.</summary>
    private protected abstract bool Prepare();

    private protected abstract void Check(Vector3 master);
}

/// <summary>
/// Sends one of its two events on every check, near or not.
/// </summary>
public sealed class CheckMasterNearbyAction : CartWatchAction
{
    private float _distance;

    public GraphEvent MasterIsNearby { get; set; }

    public GraphEvent MasterIsNotNearby { get; set; }

    public Parameter<float> EscortDistance { get; set; } = 3;

    private protected override bool Prepare()
    {
        _distance = EscortDistance.Value;
        return true;
    }

    /// <summary>
    /// Measured on the ground plane, with the limit included: at the default of 3, a player exactly
    /// 3 away is nearby, since 9 is not more than 9.
    /// </summary>
    private protected override void Check(Vector3 master) =>
        Send((master - Owner.Transform.Position).Flat.LengthSquared() <= _distance * _distance ? MasterIsNearby : MasterIsNotNearby);
}

/// <summary>
/// Compares the player, not the cart, with the escort's goal, and stays silent until the player is
/// there.
/// </summary>
public sealed class CheckMasterReachDstAction : CartWatchAction
{
    private const float AtTheGoal = 2;

    private Vector3 _goal;

    public GraphEvent MasterReached { get; set; }

    private protected override bool Prepare()
    {
        if (ProxyUtil.EscortProxy?.EscortDst is not { } goal)
        {
            LogManager.LogError("escortDst is null.");
            return false;
        }

        // Fixed for the whole state; a goal that changes meanwhile is seen on the next entry.
        _goal = Routes.PointOf(goal);
        return true;
    }

    private protected override void Check(Vector3 master)
    {
        if (GeoUtil.IsNearDst(master, _goal, AtTheGoal))
        {
            Send(MasterReached);
        }
    }
}
