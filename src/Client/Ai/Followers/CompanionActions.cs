/*
 * Keeps a WuHun near the player who owns it. CompareOwnerDistanceAction finds the owner's
 * transform on entry and sends one of three events per frame according to the distance.
 * TransferToOwnerAction does its work once, on entry, placing the companion by its owner and then
 * sending StopFollowing.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Says every frame whether a companion should rest, follow its owner, or leap to them.</summary>
public sealed class CompareOwnerDistanceAction : AIAction
{
    private Transform? _owner;
    /// <summary>
    /// Both distances are read on entry together with the owner, so changed parameters take effect
    /// on the next entry that finds one.
    /// </summary>
    private float _follow;
    private float _transfer;

    public GraphEvent StartFollowing { get; set; }

    public GraphEvent StartTransfering { get; set; }

    public GraphEvent StopFollowing { get; set; }

    public Parameter<float> FollowDistance { get; set; } = 3;

    public Parameter<float> TransferDistance { get; set; } = 20;

    protected override void OnEnter()
    {
        if (Require<WuHun>("CompareOwnerDistanceAction.OnEnter failed. _wuHun is null. Owner:") is not { OwnerObjID: var id })
        {
            return;
        }

        if (Owners.PlayerOf(id) is { } owner)
        {
            (_owner, _follow, _transfer) = (owner, FollowDistance.Value, TransferDistance.Value);
        }
        else if (ProxyUtil.PlayerProxy?.PlayerIsAdding(id) == true)
        {
            // Kept apart in the log from a player who is not there at all, since this one is still
            // being added to the scene.
            LogManager.LogAlertDebug($"CompareOwnerDistanceAction.OnEnter failed. The player is adding now. ownerObjID:{id}");
        }
        else
        {
            LogManager.LogAlertDebug($"CompareOwnerDistanceAction.OnEnter failed. player is null. ownerObjID:{id}");
        }
    }

    protected override void OnFrame()
    {
        // An owner who has gone makes the companion rest, and this is logged in every such frame.
        if (_owner.Alive() is not { } owner)
        {
            LogManager.LogAlertDebug($"CompareOwnerDistanceAction.OnUpdate. _ownerTF is null. {Owner.Name}");
            Send(StopFollowing);
            return;
        }

        float squared = (owner.Position - Owner.Transform.Position).Flat.LengthSquared();
        // The longer distance is tested first, or it would never be reached. With 3 and 20, an
        // owner 25 away gives 625 > 400 and a transfer, 10 away gives 100 > 9 and following, and
        // exactly 3 away gives rest.
        Send(squared > _transfer * _transfer ? StartTransfering : squared > _follow * _follow ? StartFollowing : StopFollowing);
    }
}

/// <summary>Puts a companion behind its owner.</summary>
public sealed class TransferToOwnerAction : AIAction
{
    public GraphEvent StopFollowing { get; set; }

    protected override void OnEnter()
    {
        if (Require<WuHun>("wuHun is null. ") is not { } companion)
        {
            return;
        }

        if (WuHunUtil.GetOwnerTF(companion.OwnerObjID) is { } owner)
        {
            WuHunUtil.SetWuHunSpawnPosition(companion, owner);
        }
        else
        {
            LogManager.LogError($"ownerTF is null. ownerObjID:{companion.OwnerObjID}");
        }

        // Sent even when the owner was not found, so the graph can move on instead of waiting
        // here; only an owner node that is no WuHun sends nothing.
        Send(StopFollowing);
    }
}

/// <summary>
/// Chooses the proxy by id, because the local player's body comes from MasterProxy and another
/// player's from PlayerProxy; a body that is missing or no longer alive gives null.
/// </summary>
internal static class Owners
{
    /// <summary>The body of the local player or of another one, if it stands in the scene.</summary>
    public static Transform? PlayerOf(int objID) =>
        (EntityUtil.IsMaster(objID) ? ProxyUtil.MasterProxy?.MasterTF : ProxyUtil.PlayerProxy?.GetPlayer(objID)?.Transform).Alive();
}
