/*
 * Carries out mount notifications for two kinds of rider. The Player ones name a player by objID
 * and take the mount from that player's record, which must hold it already; the Master ones get
 * the mount id in the body and write it to the local player's record. A master who cannot mount
 * yet is tried again on a timer kept by MountProxy, until it succeeds or MasterDismount ends the
 * wait. The remaining types deal with sound, effect, shader and clearing the prefabs.
 */
using Engine.Rendering;

namespace Client.Players;

public sealed class MountCommand : SimpleCommand
{
    private const float RideWaitInterval = 0.1f;
    private const float EffectSeconds = 0.5f;

    private static readonly Refusals MountRefusals = new(
        "PlayerMount failed. invald entityType:{0}; objID:{1}.", "PlayerMount failed. The player is adding now. objID:",
        "PlayerMount failed. player is null. objID:", "playerBasicInfo is null. player:");

    private static readonly Refusals DismountRefusals = new(
        "PlayerDismount failed. invald entityType:{0}; objID:{1}.", "PlayerDismount failed. The player is adding now. objID:",
        "PlayerDismount failed. player is null. objID:", "playerBasicInfo is null. player:");

    private static readonly Refusals ChangeRefusals = new(
        "PlayerModifyMount failed. invald entityType:{0}; objID:{1}.", "PlayerModifyMount failed. The player is adding now. objID:",
        "PlayerModifyMount failed. player is null. objID:", "PlayerModifyMount failed. playerBasicInfo is null. player:");

    public override void Execute(INotification notification)
    {
        object? body = notification.Body;
        switch (notification.Type)
        {
            case "PlayerMount":
                PlayerMount(body);
                break;
            case "PlayerDismount":
                PlayerDismount(body);
                break;
            case "PlayerModifyMount":
                PlayerModifyMount(body);
                break;
            case "MasterMount":
                MasterMountWhenAble(body);
                break;
            case "MasterDismount":
                MasterDismount();
                break;
            case "ShowMountEffect":
                ShowMountEffect(body);
                break;
            case "MasterMountChangeToShaderX":
                SwapShader(body);
                break;
            case "MountAdvanced":
                SendNotification(NotiConst.SOUND, new object[] { "UI_Advanced", 3f }, "PlayUISound");
                break;
            case "ClearMount":
                ProxyUtil.MountProxy?.ClearAllMountPrefab();
                break;

            // Nothing here sends these yet.
            case "MasterModifyMount":
                MasterModifyMount(body);
                break;
            case "MountEnhanced":
                SendNotification(NotiConst.SOUND, new object[] { "UI_StarUp", 1f }, "PlayUISound");
                break;
            default:
                LogManager.LogAlertDebug($"Invalid CommandType: {notification.Type}", "MountCommand.Execute");
                break;
        }
    }

    private static void PlayerMount(object? body)
    {
        // Null from FindRider does not match the pattern, so both variables are set after this
        // check.
        if (FindRider(body, MountRefusals) is not var (player, basicInfo))
        {
            return;
        }

        if (basicInfo.IsRiding)
        {
            LogManager.LogError("The player is already riding now. player:" + player.Name);
            return;
        }

        player.Mount(basicInfo.MountID);
        basicInfo.IsRiding = true;
    }

    /// <summary>
    /// MountID is left in the record, unlike in MasterDismount, so a later PlayerMount can use it
    /// again.
    /// </summary>
    private static void PlayerDismount(object? body)
    {
        if (FindRider(body, DismountRefusals) is not var (player, basicInfo))
        {
            return;
        }

        if (!basicInfo.IsRiding)
        {
            LogManager.LogError("Failed to dismount. The player is not riding. player:" + player.Name);
            return;
        }

        player.DisMount();
        basicInfo.IsRiding = false;
    }

    private static void PlayerModifyMount(object? body)
    {
        // The guarded case has to come first, since the second takes any rider found. Null matches
        // neither and needs no message here.
        switch (FindRider(body, ChangeRefusals))
        {
            case var (player, basicInfo) when basicInfo.IsRiding:
                player.Mount(basicInfo.MountID);
                break;
            case var (player, _):
                LogManager.LogError("PlayerModifyMount failed. The player is not riding now. player:" + player.Name);
                break;
        }
    }

    /// <summary>
    /// Finds the player and its record for the three Player commands, or returns null. Each check
    /// relies on the ones before it, and the texts in refusals name the command that failed. A
    /// missing PlayerProxy is passed over without a log.
    /// </summary>
    private static (Player Player, PlayerBasicInfo BasicInfo)? FindRider(object? body, Refusals refusals)
    {
        if (body is not int objID)
        {
            LogManager.LogError("'param' is not 'int'.");
        }
        else if (!EntityUtil.IsPlayer(objID))
        {
            LogManager.LogError(string.Format(refusals.WrongKind, EntityUtil.GetEntityTypeByObjID(objID), objID));
        }
        else if (ProxyUtil.PlayerProxy is not { } players)
        {
            return null;
        }
        else if (players.GetPlayer(objID) is not { } player)
        {
            // The player may still be in the middle of being added, so both texts are handed over.
            players.ReportAbsent(objID, refusals.WhileAdding, refusals.Absent);
        }
        else if (player.PlayerBasicInfo is { } basicInfo)
        {
            return (player, basicInfo);
        }
        else
        {
            LogManager.LogError(refusals.WithoutRecord + player.Name);
        }

        return null;
    }

    /// <summary>
    /// Null unless the read gives exactly one int, and both callers then stop without a message.
    /// </summary>
    private static int? MountIn(object? body) => ScriptFields.AtLeast(body, 1, "Mount")?.Read<int>(0) is [int mountID] ? mountID : null;

    private static void MasterMountWhenAble(object? body)
    {
        if (MountIn(body) is not { } mountID || ProxyUtil.MasterProxy?.MasterCtrl.Alive() is null || ProxyUtil.MountProxy is not { } mounts)
        {
            return;
        }

        if (!TryToMount())
        {
            // The callback's result is not used: the timer goes on until EndRideWait is called.
            mounts.BeginRideWait(RideWaitInterval, (_, _) => TryToMount());
        }

        bool TryToMount()
        {
            // Looks up the controller anew on each try, because it may have gone since the wait
            // began. A missing one counts as unable to mount.
            if (ProxyUtil.MasterProxy?.MasterCtrl.Alive()?.CanMount() != true)
            {
                return false;
            }

            // Also needed when the first try succeeds. If mount 3 is still being waited for and
            // mount 5 can be ridden at once, a later tick would otherwise try 3.
            mounts.EndRideWait();
            MasterMount(mountID);
            return true;
        }
    }

    private static void MasterMount(int mountID)
    {
        // Looked up again here, as the player and its record are separate from the controller that
        // CanMount was asked on.
        if (ProxyUtil.MasterProxy is not { BasicInfo: { } basicInfo } master || master.Player.Alive() is not { } player)
        {
            return;
        }

        if (basicInfo.IsRiding)
        {
            LogManager.LogAlertDebug("MasterMount failed. The master is already riding now.");
        }
        else if (mountID == basicInfo.MountID)
        {
            LogManager.LogError("MasterMount failed. CurMountID == mountID. mountID:" + mountID);
        }
        else
        {
            player.Mount(mountID);
            (basicInfo.IsRiding, basicInfo.MountID) = (true, mountID);
        }
    }

    private static void MasterDismount()
    {
        // Comes before all checks, so that a mount still being waited for does not appear after
        // the order to dismount.
        ProxyUtil.MountProxy?.EndRideWait();
        if (ProxyUtil.MasterProxy is not { } master)
        {
            return;
        }

        if (master.Player.Alive() is not { } player)
        {
            LogManager.LogAlertDebug("MasterDismount failed. masterCharacter is null.");
        }
        else if (master.BasicInfo is not { } basicInfo)
        {
            LogManager.LogError("MasterDismount failed. masterBasicInfo is null.");
        }
        else if (!basicInfo.IsRiding)
        {
            LogManager.LogAlertDebug("MasterDismount failed. The master is not riding now.");
        }
        else
        {
            // The record's MountID goes back to 0 with this. If 12 stayed there, MasterMount would
            // refuse to ride 12 again as already current.
            player.DisMount();
            (basicInfo.IsRiding, basicInfo.MountID) = (false, 0);
        }
    }

    /// <summary>
    /// Changes the mount under a master who is riding, so IsRiding stays true and only MountID is
    /// written.
    /// </summary>
    private static void MasterModifyMount(object? body)
    {
        if (MountIn(body) is not { } mountID || ProxyUtil.MasterProxy is not { BasicInfo: { } basicInfo } master || master.Player.Alive() is not { } player)
        {
            return;
        }

        if (!basicInfo.IsRiding)
        {
            LogManager.LogError("MasterModifyMount failed. The master is not riding now.");
        }
        else if (mountID == basicInfo.MountID)
        {
            LogManager.LogError("MasterModifyMount failed. CurMountID == mountID. mountID:" + mountID);
        }
        else
        {
            player.Mount(mountID);
            basicInfo.MountID = mountID;
        }
    }

    private static void ShowMountEffect(object? body)
    {
        if (body is not Transform rider)
        {
            // A null body also lands here. A Transform that is no longer alive passes the type
            // check and is replaced by the master's own below.
            LogManager.LogError("'arg' is not 'Transform'.");
        }
        else if ((rider.Alive() ?? ProxyUtil.MasterProxy?.MasterTF.Alive()) is { } place && ProxyUtil.MountProxy is { } mounts)
        {
            // Shown one Vector3.Up above the rider's position.
            new BriefEffect("EF_mount_updown_001", EffectSeconds, "HideMountEffect failed. 'effectGO' is null.").Show(mounts.MountEffectPrefab, place.Position + Vector3.Up);
        }
    }

    /// <summary>The local player's mount is drawn with its rider's shader. The pool gets it back as it was.</summary>
    private static void SwapShader(object? body)
    {
        // Needs a Transform and a bool in the first two places; further elements are ignored.
        if (body as object[] is not [Transform mount, bool marks, ..])
        {
            LogManager.LogError("'param' is not 'object[]'.");
            return;
        }

        // Inactive children are searched too, so a hidden mount can be changed as well.
        if (mount.Node.GetComponentInChildren<SkinnedRenderer>(includeInactive: true) is not { } hide)
        {
            LogManager.LogError("mountSkinMeshRender is null, mountName is " + mount.Name);
            return;
        }

        var special = marks ? ProxyUtil.MaterialProxy?.GetMaterial(MaterialConst.DEFAULT_SHADER_X) : null;
        // The special material matters only for marking. Restoring goes on without it.
        if (ProxyUtil.MountProxy is not { } mounts || (marks && special is null))
        {
            return;
        }

        // Stored only the first time. On a second marking the renderer already has the special
        // shader, and storing that would lose the one to restore.
        if (marks && !mounts.ContainsMountShader(mount.Name))
        {
            mounts.AddMountShader(mount.Name, hide.Material.Shader);
        }

        // Marking takes the special shader, restoring the one stored under the mount's name. A
        // mount that has none stored is reported below.
        if ((marks ? special?.Shader : mounts.GetMountShader(mount.Name)) is { } shader)
        {
            ModelParts.SetShader(hide, shader);
        }
        else
        {
            LogManager.LogError("Can't find the shader. mountName:" + mount.Name);
        }
    }

    /// <summary>
    /// WrongKind is a format string for the entity type and objID; the other texts end where an id
    /// or name is appended.
    /// </summary>
    private sealed record Refusals(string WrongKind, string WhileAdding, string Absent, string WithoutRecord);
}
