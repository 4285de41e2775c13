namespace Client.Monsters;

public static class WuHunConst
{
    public const float ROTATE_ANGLE = 45;
    public const float FOLLOW_DISTANCE = 3;

    /// <summary>The pool of companions, and the resource category of their templates.</summary>
    public const string WU_HUN = "WuHun";
}

/// <summary>The column "skillType" of the skill table. A companion's own skill is triggered by its owner's blows.</summary>
public enum SkillCastType
{
    NONE,
    PASSIVE,
    ACTIVE,
    TRIGGERED,
}

/// <summary>Finds a companion's owner, whether that is the local player or another.</summary>
public static class WuHunUtil
{
    public static Transform? GetOwnerTF(int ownerObjID)
    {
        if (EntityUtil.IsMaster(ownerObjID))
        {
            return ProxyUtil.MasterProxy?.MasterTF;
        }

        if (ProxyUtil.PlayerProxy is not { } players)
        {
            return null;
        }

        var player = players.GetPlayer(ownerObjID).Alive();
        if (player is null && players.PlayerIsAdding(ownerObjID))
        {
            LogManager.LogAlert($"GetOwnerTF failed. The player is adding now. ownerObjID:{ownerObjID}");
        }
        else
        {
            Require.Hoped(player, $"GetOwnerTF failed. player is null. ownerObjID:{ownerObjID}");
        }

        return player?.Transform;
    }

    public static Entity? GetOwner(int ownerObjID) =>
        EntityUtil.IsMaster(ownerObjID) ? ProxyUtil.MasterProxy?.Player : ProxyUtil.PlayerProxy?.GetPlayer(ownerObjID);

    /// <summary>Puts it behind its owner.</summary>
    public static void SetWuHunSpawnPosition(WuHun? wuHun, Transform? ownerTF)
    {
        if (Require.That(wuHun, "wuHun is null.") && Require.That(ownerTF, "ownerTF is null."))
        {
            var behind = ownerTF.Position - ownerTF.Forward * WuHunConst.FOLLOW_DISTANCE;
            var onMesh = behind;
            wuHun.SetPosition(NavMeshUtil.SamplePosition(ref onMesh) ? onMesh : behind);
        }
    }

    internal static bool IsOnMap => ManagerUtil.MySceneManager?.CurScene is HubScene or BattleScene;
}
