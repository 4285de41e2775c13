namespace Client.Entities;

/// <summary>The entities that are on the move. Scripts and name plates hear of each start and each stop once.</summary>
internal sealed class MovingSet
{
    private readonly HashSet<int> _moving = [];

    public void Start(int objID) => AnnounceIf(_moving.Add(objID), "OtherEntityIsMoving", objID);

    public void Stop(int objID) => AnnounceIf(_moving.Remove(objID), "OtherEntityIsStopped", objID);

    /// <summary>Without a notice.</summary>
    public void Forget(int objID) => _moving.Remove(objID);

    public void Clear() => _moving.Clear();

    private static void AnnounceIf(bool hasChanged, string notice, int objID)
    {
        if (hasChanged)
        {
            AppFacade.Instance.SendNotificationToLua(notice, objID);
            AppFacade.Instance.SendNotification(notice, objID);
        }
    }
}
