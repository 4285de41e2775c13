/*
 * Keeps the local player's record, its scene character and that character's components, and sends
 * its moves, revival and area crossings to the server. HandleMessage passes each incoming message
 * to a handler by its code, and InitMsgCodeToProtoMap registers the type for the same four codes,
 * so the two lists must agree. BasicInfo, AttributeInfo and EquipInfo are views of PlayerInfo and
 * are null along with it. The component properties go through OnMaster, which renews its cache
 * when MasterGO changes. OnClear empties the model, after which these properties give null until a
 * new record and character are set.
 */
using Engine.Graphs;
using message;
using Message;
using Net.Message;

namespace Client.Entities;

/// <summary>The model of the local player, the "master": its records, its character, and what it tells the server of itself.</summary>
public sealed partial class MasterProxy() : BaseProxy(NAME)
{
    public new const string NAME = "MasterProxy";

    // The object id with which a client speaks of its own player.
    private const int OwnObjID = 0;

    /// <summary>
    /// These four fields may still hold a component of an earlier character. Read them through
    /// their properties, which check them against MasterGO first.
    /// </summary>
    private Player? _player;
    private MasterControl? _masterCtrl;
    private SkillInfo? _skillInfo;
    private StateMachine? _stateMachine;
    private bool _masterIsMoving;
    /// <summary>
    /// Grows by the frame time in SyncMove alone, so it counts time spent moving, not time on the
    /// clock.
    /// </summary>
    private float _secondsSinceReport;

    public PlayerInfo? PlayerInfo { get; private set; }

    public PlayerBasicInfo? BasicInfo => PlayerInfo?.BasicInfo;

    public EntityAttributeInfo? AttributeInfo => PlayerInfo?.AttributeInfo;

    public EntityEquipInfo? EquipInfo => PlayerInfo?.EquipInfo;

    /// <summary>The character. It ends with its scene.</summary>
    public Node? MasterGO { get => field.Alive(); set; }

    public Transform? MasterTF
    {
        get
        {
            if (MasterGO is null)
            {
                LogManager.LogAlertDebug("_masterTF is null.");
            }

            return MasterGO?.Transform;
        }
    }

    public Player? Player
    {
        get
        {
            // OnMaster writes its result into the field, so the return below gives what was just
            // found. The alert is kept for a character that lacks the component; having no
            // character at all passes in silence.
            if (OnMaster(ref _player) is null && MasterGO is { } go)
            {
                LogManager.LogAlert("_player is null. _masterGO:" + go.Name);
            }

            return _player;
        }
    }

    public MasterControl? MasterCtrl
    {
        get
        {
            // Unlike Player and SkillInfo, this one also logs when there is no character.
            if (OnMaster(ref _masterCtrl) is null)
            {
                LogManager.LogAlertDebug("_masterCtrl is null.");
            }

            return _masterCtrl;
        }
    }

    public SkillInfo? SkillInfo
    {
        get
        {
            if (OnMaster(ref _skillInfo) is null && MasterGO is not null)
            {
                LogManager.LogError("_skillInfo is null.");
            }

            return _skillInfo;
        }
    }

    /// <summary>Runs the auto-play graph.</summary>
    public StateMachine? StateMachine
    {
        get
        {
            if (OnMaster(ref _stateMachine) is null && MasterGO is { } go)
            {
                LogManager.LogError("_stateMachine is null. _masterGO:" + go.Name);
            }
            else if (_stateMachine is null)
            {
                LogManager.LogDebug("_masterGO is null");
            }

            return _stateMachine;
        }
    }

    /// <summary>True in every state but idle. Scripts and overhead bars hear of each change.</summary>
    public bool MasterIsMoving
    {
        get => _masterIsMoving;
        set
        {
            if (value != _masterIsMoving)
            {
                // Stored before the notifications go out, so that a listener which reads the
                // property back sees the new value.
                _masterIsMoving = value;
                Facade.SendNotificationToLua("MasterIsMoving", value);
                Facade.SendNotification("MasterIsMoving", value);
            }
        }
    }

    private static AppFacade Facade => AppFacade.Instance;

    public override void HandleMessage(int msgCode, object? msgData)
    {
        switch (msgCode)
        {
            case MessageCode.S2C_CharacterBasicInfo:
                Handle<S2C_CharacterBasicInfo>(msgData, OnCharacterBasicInfo);
                break;
            case MessageCode.S2C_AttributeChanged:
                // The cast gives null for a body of another type, so this handler and the one for
                // the level must accept null.
                OnAttributeChanged(msgData as S2C_AttributeChanged);
                break;
            case MessageCode.S2C_LevelChanged:
                OnCharacterLevelChanged(msgData as S2C_LevelChanged);
                break;
            case MessageCode.S2C_PkStateUpdate:
                Handle<S2C_PkStateUpdate>(msgData, UpdateMasterPkInfo);
                break;
            default:
                LogManager.LogError("Invalid msgCode: " + msgCode);
                break;
        }
    }

    /// <summary>Where the next character will be put; the present one does not move.</summary>
    public void SetMasterPosition(Vector3 position, float heading)
    {
        if (!Place(position, heading))
        {
            LogManager.LogError("BasicInfo is null.");
        }
    }

    /// <inheritdoc cref="SetMasterPosition"/>
    public void ResetPosition(float x, float y, float z, float heading)
    {
        if (!Place(new Vector3(x, y, z), heading))
        {
            LogManager.LogDebug("BasicInfo is null.");
        }
    }

    /// <summary>Throws the character back to that point, facing where it came from.</summary>
    public void HandleBeatBack(Vector3 backPos)
    {
        // The offset runs from the landing point to where the player stands now, so the character
        // looks away from the landing point. The limit is on the squared length: 0.0001 means a
        // distance of 0.01, below which there is no usable direction to look in and the call does
        // nothing.
        if (Player is { NavMeshAgent: not null } player && (player.Transform.Position - backPos).Flat is var offset && offset.LengthSquared() >= 0.0001f)
        {
            player.Transform.Rotation = Quaternion.LookRotation(offset);
            // The point goes in by ref, and the throw uses it as the sampling leaves it. If no
            // point is found the character has already turned, but it is not thrown.
            if (NavMeshUtil.SamplePosition(ref backPos))
            {
                Recoil.Throw(player, backPos);
            }
        }
    }

    /// <summary>For every frame with a step; only some become a report.</summary>
    public void SyncMove(Vector3 position, Vector3 forward)
    {
        // Without an entity proxy the test stops early and no time is gathered. With steps of 0.06
        // s the sum runs 0.06, 0.12, 0.18, 0.24, so the fourth call reports; the counter then
        // restarts from zero and the extra 0.04 is dropped.
        if (ProxyUtil.EntityProxy is { } entities && (_secondsSinceReport += Time.Delta) >= MasterConst.SYNC_POS_INTERVAL)
        {
            _secondsSinceReport = 0;
            entities.SendSyncPosMsg(OwnObjID, position, forward);
        }
    }

    /// <summary>
    /// Goes out at once, whatever the interval, and leaves the counter of SyncMove as it is.
    /// </summary>
    public void SyncStop(Vector3 position, Vector3 forward) => ProxyUtil.EntityProxy?.SendSyncMoveStopMsg(OwnObjID, position, forward);

    public void SendReviveMsg(int reliveType, int consume) =>
        SendPocket(new NetMessage(MessageCode.C2S_Relive, new C2S_Relive { reliveType = reliveType, consumeType = consume }));

    public void SendEnterSafeAreaMsg() => SendCrossing(MessageCode.C2S_CountryWarSafeAreaEnter, new C2S_CountryWarSafeAreaEnter());

    public void SendLeaveSafeAreaMsg() => SendCrossing(MessageCode.C2S_CountryWarSafeAreaLeave, new C2S_CountryWarSafeAreaLeave());

    public void SendIcefireWarSafeAreaEnterMsg() => SendCrossing(MessageCode.C2S_IcefireWarSafeAreaEnter, new C2S_IcefireWarSafeAreaEnter());

    public void SendIcefireWarSafeAreaLeaveMsg() => SendCrossing(MessageCode.C2S_IcefireWarSafeAreaLeave, new C2S_IcefireWarSafeAreaLeave());

    /// <summary>
    /// Sets the moving flag through its field, not its property, so no "MasterIsMoving"
    /// notification goes out from here. The character is let go, not destroyed.
    /// </summary>
    public override void OnClear()
    {
        (PlayerInfo, _cachedAttributes, _guideAttributes, _cachedEquipment) = (null, null, null, null);
        (_cachedWingID, _cachedSpouseGUID, _cachedSpouseName) = (NoWing, 0, "");
        (MasterGO, _masterIsMoving, _secondsSinceReport) = (null, false, 0);
        (_player, _masterCtrl, _skillInfo, _stateMachine) = (null, null, null, null);
    }

    /// <summary>
    /// The types must be those that HandleMessage expects: where it casts with "as", another type
    /// would reach the handler as null.
    /// </summary>
    protected override void InitMsgCodeToProtoMap()
    {
        RegisterProto(MessageCode.S2C_CharacterBasicInfo, typeof(S2C_CharacterBasicInfo));
        RegisterProto(MessageCode.S2C_AttributeChanged, typeof(S2C_AttributeChanged));
        RegisterProto(MessageCode.S2C_LevelChanged, typeof(S2C_LevelChanged));
        RegisterProto(MessageCode.S2C_PkStateUpdate, typeof(S2C_PkStateUpdate));
    }

    /// <summary>
    /// The cached component is kept while it lives and sits on the present character; otherwise it
    /// is looked up again. When MasterGO is replaced, the old component fails the node test even if
    /// it is still alive. A failed lookup is repeated on the next call, so a component added later
    /// is still found.
    /// </summary>
    private T? OnMaster<T>(ref T? cache) where T : Component =>
        cache = cache.IsAlive() && cache.Node == MasterGO ? cache : MasterGO?.GetComponent<T>();

    /// <summary>
    /// Both writes are skipped when there is no record. The result tells the callers so, and each
    /// logs it at its own level.
    /// </summary>
    private bool Place(Vector3 position, float heading)
    {
        BasicInfo?.CurPosition = position;
        BasicInfo?.CurHeading = heading;
        return BasicInfo is not null;
    }

    /// <summary>
    /// The trace takes its name from the request's runtime type, so a new kind of crossing needs no
    /// text of its own.
    /// </summary>
    private void SendCrossing(short code, object request)
    {
        Trace($"<color=#99FFFF>send a msg</color>: <color=#7FFF00>{request.GetType().Name}</color>");
        SendPocket(new NetMessage(code, request));
    }
}
