/*
 * Holds the registry of other players and governs how entries come, change and go. HandleMessage
 * sends each known server message to its method, and the two AddPlayer overloads below attach a
 * control or a body to the entry of an objID, creating the entry if needed. RemovePlayer detaches
 * them again and then drops the entry. ClearPlayer and OnClear both start with Forget, which also
 * stops creations that are still waiting; they differ in which templates survive and in the moving
 * set.
 */
using Engine.Content;
using message;
using Message;

namespace Client.Players;

/// <summary>
/// The model of every other player in the scene, mirrors included. Its registry is walked in the order of a
/// <see cref="Dictionary{TKey, TValue}"/>, where a newcomer takes the place that was freed last: that decides who is shown.
/// </summary>
public sealed partial class PlayerProxy() : BaseProxy(NAME)
{
    public new const string NAME = "PlayerProxy";

    /// <summary>
    /// Keyed by objID. Info, Body and Control arrive separately, so code that reads an entry must
    /// allow for any of them being null.
    /// </summary>
    private readonly Dictionary<int, PlayerEntry> _entries = [];

    public Template? LevelUpEffectPrefab { get; set; }

    /// <summary>How many have a character.</summary>
    public int PlayerCount => _entries.Values.Count(entry => entry.Body is not null);

    public override void HandleMessage(int msgCode, object? msgData)
    {
        switch (msgCode)
        {
            case MessageCode.S2C_AddPlayer:
                // The cast yields null for data of another type, so a null message can reach
                // AddPlayer.
                AddPlayer(msgData as S2C_AddPlayer);
                break;
            case MessageCode.S2C_AddMirrorPlayer:
                AddMirrorPlayer(msgData as S2C_AddMirrorPlayer);
                break;
            case MessageCode.S2C_BroadcastMarriage:
                Handle<S2C_BroadcastMarriage>(msgData, UpdatePlayerMarriageInfo);
                break;
            case MessageCode.S2C_SyncVisibleBasic:
                Handle<S2C_SyncVisibleBasic>(msgData, SyncVisibleBasic);
                break;
            case MessageCode.S2C_SyncVisibleItems:
                SyncVisibleItems(msgData as S2C_SyncVisibleItems);
                break;
            case MessageCode.S2C_SyncVisibleTitle:
                Handle<S2C_SyncVisibleTitle>(msgData, SyncVisibleTitle);
                break;
            case MessageCode.S2C_SyncVisibleFaction:
                Handle<S2C_SyncVisibleFaction>(msgData, SyncVisibleFaction);
                break;
            case MessageCode.S2C_SyncVisibleTeam:
                Handle<S2C_SyncVisibleTeam>(msgData, SyncVisibleTeam);
                break;
            case MessageCode.S2C_SyncVisibleSpouse:
                Handle<S2C_SyncVisibleSpouse>(msgData, SyncVisibleSpouse);
                break;
            case MessageCode.S2C_SyncVisiblePk:
                Handle<S2C_SyncVisiblePk>(msgData, SyncVisiblePk);
                break;
            default:
                LogManager.LogError("Invalid msgCode " + msgCode);
                break;
        }
    }

    public void AddPlayer(int objID, PlayerControl? playerCtrl)
    {
        // Tested before EntryOf, which creates missing entries: a destroyed control must not leave
        // an empty entry behind.
        if (playerCtrl.Alive() is not { } control)
        {
            LogManager.LogError("AddPlayer failed. playerCtrl is null. objID:" + objID);
        }
        else if (EntryOf(objID) is { Control: null } entry)
        {
            entry.Control = control;
        }
        else
        {
            LogManager.LogError($"AddPlayer failed. playerCtrl({objID}) is already existed.");
        }
    }

    public void AddPlayer(int objID, Player? player)
    {
        // The order matters: EntryOf runs just for a living character, so a failed call adds no
        // entry. As with controls, a body that is already set is never replaced.
        if (player.Alive() is not { } character || EntryOf(objID) is not { Body: null } entry)
        {
            LogManager.LogError((player.Alive() is null ? "player is null. objID:" : "The player is existed. objID:") + objID);
            return;
        }

        entry.Body = character;
        // A character who gets no place is hidden but stays registered, so lookups still find it.
        if (!TakePlace(entry))
        {
            Hide(character);
        }
    }

    public void RemovePlayer(int objID)
    {
        // RemovePlayerInfo has to be last, as it drops the entry that the other two steps look up.
        // A missing control or body is reported, but does not keep the entry from being removed.
        RemovePlayerCtrl(objID);
        RemovePlayerEntity(objID);
        RemovePlayerInfo(objID);
    }

    public void RemovePlayerCtrl(int objID)
    {
        var entry = _entries.GetValueOrDefault(objID);
        // Tests the reference without Alive(), so a control that has already been destroyed can
        // still be detached without a complaint.
        Require.Done(entry?.Control is not null, "RemovePlayerCtrl failed. The playerCtrl is not existed. objID:", objID);
        entry?.Control = null;
    }

    /// <summary>Nobody moves up into its place in the visible budget until the next <see cref="SetPlayerCount"/>.</summary>
    public void RemovePlayerEntity(int objID)
    {
        if (GetPlayer(objID) is not { } player)
        {
            LogManager.LogError("RemovePlayerEntity failed. The player is not existed. objID:" + objID);
            return;
        }

        // The character may have been hidden for want of a place; it leaves the registry visible.
        player.IsVisible = true;
        if (player.NavMeshAgent is { } agent)
        {
            agent.Enabled = false;
        }
        else
        {
            // A missing agent is reported, but the body is detached all the same.
            LogManager.LogError("navMeshAgent is null. player:" + player.Name);
        }

        (_entries[objID].Body, _entries[objID].HasPlace) = (null, false);
    }

    /// <summary>Ends the whole entry.</summary>
    public void RemovePlayerInfo(int objID)
    {
        // Remove runs before the test of Info, so an entry without a record is gone too, even
        // though the alert says that the removal failed.
        if (_entries.Remove(objID, out var entry) && entry.Info is { } record)
        {
            Trace($"RemovePlayerInfo. objID:{objID}; playerName:{record.BasicInfo?.Name}.");
        }
        else
        {
            LogManager.LogAlertDebug($"RemovePlayerInfo failed. playerInfo is null. objID:{objID}", level: LogManager.AlertLevel.HIGH);
        }
    }

    public void HandleEntityDie(int objID)
    {
        if (GetPlayerBasicInfo(objID) is not { } basicInfo)
        {
            LogManager.LogError("HandleEntityDie failed. playerBasicInfo is null. objID:" + objID);
            return;
        }

        // Set before the body is looked up, so the death of a player who is still being added is
        // not lost. WalkOn reads it and leaves such a body in place.
        basicInfo.IsDead = true;
        if (GetPlayer(objID) is not { } player)
        {
            ReportAbsent(objID, "HandleEntityDie failed. The player is adding now. objID:", "HandleEntityDie failed. player is null. objID:");
            return;
        }

        player.CharacterIsDead();
        // A master who was tracking this player lets go, and the null body tells receivers that
        // there is no target any more.
        if (ProxyUtil.MasterProxy?.MasterCtrl.Alive() is { } master && master.SkillTrackedTarget == player)
        {
            master.SkillTrackedTarget = null;
            Send(NotiConst.SKILL, null, "UpdateTrackPlayerInfo");
        }
    }

    public void UpdateAllPlayersRedNameState()
    {
        // Walks a copy, so a receiver that adds or removes players during the notification cannot
        // break the loop. The basic info sent may be null.
        foreach (var (objID, entry) in _entries.ToList())
        {
            Send(NotiConst.PLAYER, new object?[] { objID, entry.Info?.BasicInfo }, "player_update_name");
        }
    }

    /// <summary>At the end of a scene, and after a lost link. The moving set stays.</summary>
    public void ClearPlayer()
    {
        Forget();
        // The template of the master's own class is kept, unlike in OnClear.
        ClearPlayerPrefabButMaster();
    }

    public override void OnClear()
    {
        Forget();
        ClearPlayerPrefab();
        _moving.Clear();
        LevelUpEffectPrefab = null;
    }

    /// <summary>A player without a character is to be expected while it is being added, and an error otherwise.</summary>
    internal void ReportAbsent(int objID, string whileAdding, string otherwise)
    {
        // Absence during loading gets a debug alert, anything else an error. The objID is appended
        // to either text, so both should end ready for it.
        if (PlayerIsAdding(objID))
        {
            LogManager.LogAlertDebug($"{whileAdding}{objID}");
        }
        else
        {
            LogManager.LogError(otherwise + objID);
        }
    }

    /// <summary>
    /// Pairs each message code with the type of its data. The codes are the same as the cases in
    /// HandleMessage; a new message needs a line in both.
    /// </summary>
    protected override void InitMsgCodeToProtoMap()
    {
        RegisterProto(MessageCode.S2C_AddPlayer, typeof(S2C_AddPlayer));
        RegisterProto(MessageCode.S2C_AddMirrorPlayer, typeof(S2C_AddMirrorPlayer));
        RegisterProto(MessageCode.S2C_BroadcastMarriage, typeof(S2C_BroadcastMarriage));
        RegisterProto(MessageCode.S2C_SyncVisibleBasic, typeof(S2C_SyncVisibleBasic));
        RegisterProto(MessageCode.S2C_SyncVisibleItems, typeof(S2C_SyncVisibleItems));
        RegisterProto(MessageCode.S2C_SyncVisibleTitle, typeof(S2C_SyncVisibleTitle));
        RegisterProto(MessageCode.S2C_SyncVisibleFaction, typeof(S2C_SyncVisibleFaction));
        RegisterProto(MessageCode.S2C_SyncVisibleTeam, typeof(S2C_SyncVisibleTeam));
        RegisterProto(MessageCode.S2C_SyncVisibleSpouse, typeof(S2C_SyncVisibleSpouse));
        RegisterProto(MessageCode.S2C_SyncVisiblePk, typeof(S2C_SyncVisiblePk));
    }

    private static void Send(string name, object? body, string? type = null) => AppFacade.Instance.SendNotification(name, body, type);

    /// <summary>
    /// Creates and stores an empty entry for an unknown objID. Use it for adding; a mere lookup
    /// through it would make the player seem registered.
    /// </summary>
    private PlayerEntry EntryOf(int objID) => _entries.TryGetValue(objID, out var known) ? known : _entries[objID] = new();

    private void Forget()
    {
        // Clearing the entries alone would not do: parked callbacks, running loads, the creation
        // queue and its timer could still bring in players of the scene just left. Templates and
        // the moving set are left to the callers.
        _entries.Clear();
        _parkedCreations.Clear();
        BodyLoads.CancelAll();
        _creationQueue.Clear();
        TimerUtil.Remove(ref _creationTimer);
    }
}
