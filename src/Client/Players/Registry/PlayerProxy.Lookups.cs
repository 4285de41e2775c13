/*
 * Finds other players in the shared _entries registry and hands out their record, body, control or
 * parts of these. An entry can lack any of the three, so a null result may mean an unknown player
 * or just a missing part. Lookups by objID are dictionary reads, while those by GUID or node
 * instance id walk the registry. Bodies and controls are passed through Alive(), which turns a
 * destroyed one into null. The questions about rivals go through First, which returns the first
 * fitting body in registry order.
 */
using System.Diagnostics.CodeAnalysis;

namespace Client.Players;

public sealed partial class PlayerProxy
{
    /// <summary>
    /// A miss raises a HIGH alert through Expected, and so do the int lookups built on this one.
    /// Use the overload with the out parameter where absence is normal.
    /// </summary>
    public PlayerInfo? GetPlayerInfo(int objID) => Expected(_entries.GetValueOrDefault(objID)?.Info, "playerInfo is null. objID:", objID);

    public bool GetPlayerInfo(int objID, [NotNullWhen(true)] out PlayerInfo? playerInfo) =>
        (playerInfo = _entries.GetValueOrDefault(objID)?.Info) is not null;

    /// <summary>
    /// Logs nothing on a miss. An entry without Info or BasicInfo compares null with the guid,
    /// which is false even for guid 0.
    /// </summary>
    public PlayerInfo? GetPlayerInfo(long guid) => _entries.Values.FirstOrDefault(entry => entry.Info?.BasicInfo?.GUID == guid)?.Info;

    /// <summary>
    /// A missing record is logged by GetPlayerInfo and ends here, so the second message appears
    /// just when the record exists without its BasicInfo.
    /// </summary>
    public PlayerBasicInfo? GetPlayerBasicInfo(int objID) =>
        GetPlayerInfo(objID) is { } record ? Expected(record.BasicInfo, "playerBasicInfo is null. objID:", objID) : null;

    public PlayerBasicInfo? GetPlayerBasicInfo(long guid) => GetPlayerInfo(guid)?.BasicInfo;

    public EntitySkillInfo? GetSkillInfo(int objID) =>
        GetPlayerInfo(objID) is { } record ? Expected(record.SkillInfo, "entitySkillInfo is null. objID:", objID) : null;

    public EntityAttributeInfo? GetAttributeInfo(int objID) =>
        GetPlayerInfo(objID) is { } record ? Expected(record.AttributeInfo, "attributeInfo is null. objID:", objID) : null;

    /// <summary>
    /// 0 means that the GUID could not be found; an unknown objID also raises the alert of
    /// GetPlayerInfo.
    /// </summary>
    public long GetPlayerGUID(int objID) => GetPlayerInfo(objID)?.BasicInfo?.GUID ?? 0;

    /// <summary>
    /// The component must be the very body registered under its ObjID. A Player that was never
    /// registered, or whose objID now belongs to another body, gives 0.
    /// </summary>
    public long GetPlayerGUID(Node? playerGO) =>
        playerGO.Alive()?.GetComponent<Player>() is { } player && GetPlayer(player.ObjID) == player ? player.EntityBasicInfo?.GUID ?? 0 : 0;

    public Player? GetPlayer(int objID) => _entries.GetValueOrDefault(objID)?.Body.Alive();

    public Player? GetPlayer(long guid)
    {
        // A destroyed body met on the way is reported and passed over, and the search goes on
        // behind it. An entry still without a body fails both tests silently.
        foreach (var (objID, entry) in _entries)
        {
            if (entry.Body is { } player && player.Alive() is null)
            {
                ReportAbsent(objID, "SetTarget failed. The player is adding now. playerObjID:", "SetTarget failed. player is null. playerObjID:");
            }
            else if (entry.Body?.GUID == guid)
            {
                return entry.Body;
            }
        }

        return null;
    }

    /// <param name="showLog">Not used.</param>
    public Player? GetPlayerByGOInstanceID(int instanceID, bool showLog = false) =>
        _entries.Values.FirstOrDefault(entry => entry.Body.Alive()?.Node.InstanceId == instanceID)?.Body;

    public PlayerControl? GetPlayerCtrl(int objID) => _entries.GetValueOrDefault(objID)?.Control.Alive();

    public Node? GetPlayerGO(int objID) => GetPlayer(objID)?.Node;

    public Transform? GetPlayerTF(int objID) => GetPlayer(objID)?.Transform;

    public string? GetPlayerName(int objID)
    {
        string? name = GetPlayerInfo(objID)?.BasicInfo?.Name;
        if (name is null)
        {
            LogManager.LogAlertDebug($"Can not find the 'playerName. '{objID}");
        }

        return name;
    }

    /// <summary>
    /// Builds a new list on each call, so the caller may add or remove players while walking it.
    /// </summary>
    public List<Player> GetAllPlayers()
    {
        var all = new List<Player>(_entries.Count);
        foreach (var (objID, entry) in _entries)
        {
            if (entry.Body.Alive() is { } player)
            {
                all.Add(player);
            }
            else if (entry.Body is not null)
            {
                // Reached for a body that is set but destroyed. Entries that have no body yet are
                // left out without a message.
                LogManager.LogAlertDebug($"playerCharacter is null. objID:{objID}");
            }
        }

        return all;
    }

    /// <summary>
    /// The proxy itself is passed merely as a state that is not null, since First finds nobody for
    /// a null state.
    /// </summary>
    public Player? GetAnyPlayer() => First(this, static (_, _) => true);

    /// <summary>Can be hurt, like all rivals that auto-play asks for: it would wait beside one who has fallen, or stands in a safe area.</summary>
    public Player? GetAnyOtherTeamPlayer() =>
        First(ProxyUtil.TeamProxy, static (player, team) => player is { PlayerBasicInfo.IsDead: false, IsSheltered: false } && !team.IsTeammate(player.GUID));

    /// <summary>Null, not an empty list, while no player has a character.</summary>
    public List<Player>? GetOtherCountryPlayers() =>
        PlayerCount > 0 && ProxyUtil.MasterProxy?.BasicInfo is { } master ? GetAllPlayers().FindAll(player => IsForeigner(player, master)) : null;

    /// <summary>
    /// Without a master the state is null, so the answer is null and IsForeigner never sees a
    /// missing master.
    /// </summary>
    public Player? GetAnyOtherCountryPlayer() => First(ProxyUtil.MasterProxy?.BasicInfo, IsForeigner);

    public Player? GetAnyOtherFactionPlayer() =>
        First(ProxyUtil.MasterProxy?.BasicInfo, static (player, master) => player is { PlayerBasicInfo: { IsDead: false } other, IsSheltered: false } && other.FactionGuid != master.FactionGuid);

    public Player? GetAnyOtherEnemy() => First(this, static (player, _) => player is { PlayerBasicInfo: { IsDead: false } other, IsSheltered: false } && SkillUtil.CanPK(other));

    /// <summary>
    /// A player whose basic info is missing does not count as a foreigner.
    /// </summary>
    private static bool IsForeigner(Player player, PlayerBasicInfo master) => player.PlayerBasicInfo is { } other && other.RaceType != master.RaceType;

    /// <summary>
    /// Passes the part through unchanged, so a lookup can log and return in one expression.
    /// </summary>
    private static T? Expected<T>(T? part, string whenMissing, int objID) where T : class
    {
        if (part is null)
        {
            LogManager.LogAlertDebug($"{whenMissing}{objID}", level: LogManager.AlertLevel.HIGH);
        }

        return part;
    }

    // Auto-play asks in every frame, so the test takes its state as an argument and captures nothing.
    private Player? First<T>(T? state, Func<Player, T, bool> fits) where T : class
    {
        foreach (var entry in _entries.Values)
        {
            // A null state rejects every entry, which spares the callers a check of their own.
            // Otherwise the order of the registry decides, not distance: with a destroyed body, a
            // teammate and two rivals in that order, the team question returns the first rival.
            if (state is not null && entry.Body.Alive() is { } player && fits(player, state))
            {
                return player;
            }
        }

        return null;
    }
}
