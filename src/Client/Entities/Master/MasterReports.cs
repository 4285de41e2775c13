namespace Client.Entities;

public static class MasterConst
{
    /// <summary>The least seconds between two reports of a moving local player.</summary>
    public const float SYNC_POS_INTERVAL = 0.2f;
}

/// <summary>The two notifications by which the server hears where the local player is.</summary>
public static class MasterReports
{
    public static void Move(Transform master) =>
        AppFacade.Instance.SendNotification(NotiConst.MASTER, new object[] { master.Position, master.Forward }, "SyncMove");

    public static void Stop(Transform master) =>
        AppFacade.Instance.SendNotification(NotiConst.MASTER, new[] { master.Position, master.Forward }, "SyncStop");
}
