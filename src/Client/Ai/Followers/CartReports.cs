namespace Client.Ai;

/// <summary>The owner's client drives a cart, so the actions that move characters tell the server when it is the cart that they move.</summary>
internal struct CartReports
{
    private const float SYNC_POS_INTERVAL = 0.2f;

    private Tally _clock;

    public static void Stopped(Entity? entity)
    {
        if (IsOwnCart(entity))
        {
            ProxyUtil.EntityProxy?.SendSyncMoveStopMsg(entity!.ObjID, entity.Transform.Position, entity.Transform.Forward);
        }
    }

    /// <summary>Once a frame.</summary>
    public void Moving(Entity? entity)
    {
        if (IsOwnCart(entity) && _clock.Tick(SYNC_POS_INTERVAL))
        {
            ProxyUtil.EntityProxy?.SendSyncPosMsg(entity!.ObjID, entity.Transform.Position, entity.Transform.Forward);
        }
    }

    private static bool IsOwnCart(Entity? entity) => entity is { ObjID: not 0 } && ProxyUtil.EscortProxy?.EscortObjID == entity.ObjID;
}
