/*
 * Checks an announced player, builds its records, registers them and lets a timer hand them out as
 * "CreatePlayerInstance" notifications. Both message handlers go through Build, which may refuse,
 * and end in the overload that takes a PlayerInfo; that one marks the entry and fills the queue.
 * The timer runs only while there is work: the first record starts it, and a tick that finds the
 * queue empty removes it. Sending a record does not clear IsAdding; RemovePlayerAdding does.
 */
using message;

namespace Client.Players;

// From the server's announcement to the request for a character: one a tick, so that a crowd does not cost one long frame.
public sealed partial class PlayerProxy
{
    private const float CreationInterval = 0.2f;

    private readonly Queue<PlayerInfo> _creationQueue = [];
    private int _creationTimer = TimerManager.NoTimer;

    public bool PlayerIsAdding(int objID) => _entries.GetValueOrDefault(objID) is { IsAdding: true };

    public void RemovePlayerAdding(int objID) => _entries.GetValueOrDefault(objID)?.IsAdding = false;

    public void AddPlayer(S2C_AddPlayer? msgData)
    {
        if (msgData is null)
        {
            LogManager.LogError("AddPlayer failed. msgData is null.");
            return;
        }

        int objID = (int)msgData.playerID;
        Trace($"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_AddPlayer</color>. playerObjID:{objID}; playerName:{msgData.visibleInfo?.characterName}.", "AddPlayer");
        if (PlayerIsAdding(objID))
        {
            LogManager.LogError("AddPlayer failed. The player is already adding now. objID:" + objID);
        }
        else if (msgData.visibleInfo is not { } info)
        {
            LogManager.LogError("AddPlayer failed. msgPlayerVisibleInfo is null. objID:" + objID);
        }
        else if (Build(objID, info, "'playerBasicInfo.CurrHP' is 0. objID:") is { BasicInfo: { } basicInfo } record)
        {
            Trace($"CurPosition:{basicInfo.CurPosition.ToText()}");
            /// <summary>
            /// The text of the marriage title is made from the player's own record; for other
            /// titles TitleText stays null here.
            /// </summary>
            if (basicInfo.TitleID == MetaDataManager.Instance.GetGlobalParamMetaData()?.marryTitleId)
            {
                basicInfo.TitleText = NamePlates.MarriageTitle(basicInfo);
            }

            AddPlayer(objID, record);
        }
    }

    public void AddMirrorPlayer(S2C_AddMirrorPlayer? msgData)
    {
        if (msgData?.characterInfo is not { objectID: int objID } info)
        {
            LogManager.LogError(msgData is null ? "AddMirrorPlayer failed. msgData is null." : "AddMirrorPlayer failed. msgPlayerVisibleInfo is null.");
            return;
        }

        if (PlayerIsAdding(objID))
        {
            LogManager.LogError("AddMirrorPlayer failed. The player is already adding now. objID:" + objID);
            return;
        }

        Trace($"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_AddMirrorPlayer</color>. playerObjID:{objID}; playerName:{info.characterName}.", "AddMirrorPlayer");
        if (Build(objID, info, "'playerBasicInfo.CurrHP' is 0. playerObjID:") is { BasicInfo: { } basicInfo } record)
        {
            /// <summary>
            /// Hide passes over mirrors, so with this flag the opponent stays drawn even when the
            /// budget has no place for it.
            /// </summary>
            basicInfo.IsMirror = true;
            AddPlayer(objID, record);
        }
    }

    /// <summary>Registers the record and queues it for its character.</summary>
    public void AddPlayer(int objID, PlayerInfo? playerInfo)
    {
        if (playerInfo is null)
        {
            LogManager.LogError("AddPlayer failed. playerInfo is null. playerObjID:" + objID);
        }
        else if (EntryOf(objID) is not { Info: null } entry)
        {
            LogManager.LogError("AddPlayer failed. The playerInfo is already existed. objID:" + objID);
        }
        else
        {
            (entry.Info, entry.IsAdding) = (playerInfo, true);
            _creationQueue.Enqueue(playerInfo);
            // A running timer reaches the new record by itself. A second one would double the
            // pace, and its handle would overwrite the first.
            if (_creationTimer == TimerManager.NoTimer)
            {
                _creationTimer = TimerUtil.Every(CreationInterval, (_, _) => CreateNext());
            }
        }
    }

    /// <summary>
    /// One sum tests all four numbers, since a NaN or an infinity in any of them makes it
    /// non-finite. A finite coordinate whose square overflows, such as 1E20, is refused too.
    /// </summary>
    private static bool IsFinite(Vector3 position, float heading) => float.IsFinite(position.LengthSquared() + heading);

    /// <summary>
    /// Null comes back only for a position or heading that fails IsFinite. A player without health
    /// is reported but still built.
    /// </summary>
    private static PlayerInfo? Build(int objID, XPlayerVisibleInfo info, string withoutHealth)
    {
        var basicInfo = PlayerUtil.GetBasicInfo(info, showPosError: true);
        if (!IsFinite(basicInfo.CurPosition, basicInfo.CurHeading))
        {
            LogManager.LogError("AddPlayer failed. The position is not a number. objID:" + objID);
            return null;
        }

        // The basic record brings no health of its own.
        var attributes = PlayerUtil.GetAttributeInfo(basicInfo.Job, info.attrInfo);
        float health = attributes.GetAttributeFinalValueByType(AttributeType.CUR_HP);
        // Current health counts when it is positive, else the maximum: 0 of 500 enters with 500.
        basicInfo.CurHP = health > 0 ? health : attributes.GetAttributeFinalValueByType(AttributeType.MAX_HP);
        if (basicInfo.CurHP <= 0)
        {
            LogManager.LogError(withoutHealth + objID);
        }

        return new PlayerInfo(basicInfo, attributes, PlayerUtil.GetSkillInfo(basicInfo.Job), PlayerUtil.GetEquipInfo(info.equipInfo));
    }

    /// <summary>
    /// Ten queued records take ten ticks, and the eleventh removes the timer. The field must then
    /// be back at NoTimer, or the next AddPlayer would not start a new one.
    /// </summary>
    private void CreateNext()
    {
        if (_creationQueue.TryDequeue(out var record))
        {
            Send(NotiConst.PLAYER, record, "CreatePlayerInstance");
        }
        else
        {
            TimerUtil.Remove(ref _creationTimer);
        }
    }
}
