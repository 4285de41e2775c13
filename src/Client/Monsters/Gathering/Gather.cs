namespace Client.Monsters;

/// <summary>Something that a player collects. The gathering itself is a matter between the scripts and the server.</summary>
public sealed class Gather : Entity
{
    /// <summary>Its row of the monster table.</summary>
    [Transient]
    public int MetaID { get; set; }

    public override void OnTap()
    {
        if (MapEntities.ReachOrApproach(Node, NpcConst.TRACK_SQR))
        {
            AppFacade.Instance.SendNotificationToLua(NotiConst.QUEST, $"{MetaID}|{ObjID}", "CheckGatherQuest");
        }
    }
}
