/*
 * On entry the action checks that its owner is the player's own cart, then reports where the cart
 * stopped, where the player stands, and last that the goal is reached. EscortCommand turns that
 * last notification into the request to end the escort.
 */
using Engine.Graphs;

namespace Client.World;

/// <summary>The cart has arrived: the server is told where cart and player stand, and asked to end the escort.</summary>
public sealed class EscortDoneAction : GraphAction
{
    protected override void OnEnter()
    {
        if (Owner.GetComponent<Entity>() is not { } cart)
        {
            LogManager.LogError("entity is null. Owner:" + Owner.Name);
            return;
        }

        if (ProxyUtil.EscortProxy is not { EscortObjID: var cartID } || ProxyUtil.EntityProxy is not { } entities)
        {
            return;
        }

        // An id of 0 means that no escort is known, so it is refused before the comparison and
        // gets its own message.
        if (cartID == 0 || cartID != cart.ObjID)
        {
            LogManager.LogError(cartID == 0
                ? "EscortDonw failed. escortProxy.EscortObjID == 0. Owner:" + Owner.Name
                : $"EscortDonw failed. cortProxy.EscortObjID != entity.ObjID. escortProxy.EscortObjID:{cartID} entity.ObjID:{cart.ObjID} Owner:{Owner.Name}");
            return;
        }

        // Both positions go out ahead of the request to end. Without a living player the cart's
        // stop is still sent, but the end is not requested.
        entities.SendSyncMoveStopMsg(cartID, Owner.Transform.Position, Owner.Transform.Forward);
        if (ProxyUtil.MasterProxy?.MasterTF.Alive() is { } player)
        {
            AppFacade.Instance.SendNotification(NotiConst.MASTER, new[] { player.Position, player.Forward }, "SyncStop");
            AppFacade.Instance.SendNotification(NotiConst.ESCORT, null, "ReachTheEscortDst");
        }
    }
}
