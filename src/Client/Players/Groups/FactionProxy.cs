/*
 * Keeps the local player's faction id and its enemies and wars, which RedNames reads to colour
 * names. HandleMessage routes server messages: a full sync replaces everything, and later notices
 * change one enemy, war or office at a time. What the hero itself carries, such as faction name
 * and permission, is written to Master when there is one. Each accepted war also puts an age in
 * _warAges, and one shared timer counts these up and asks for a redraw when one reaches the war
 * length.
 */
using message;
using Message;

namespace Client.Players;

/// <summary>The local player's faction, as far as name plates and fights need it: its enemies and wars. The scripts keep the rest.</summary>
public sealed class FactionProxy() : BaseProxy(NAME)
{
    public new const string NAME = "FactionProxy";
    /// <summary>
    /// Has to stay one second, because AgeWars adds 1 to ages held in seconds on each tick.
    /// </summary>
    public const float WAR_TIME_INTERVAL = 1;

    // The age in seconds of each live declaration. They only ask for a redraw when one runs out: the colour follows the server's clock.
    private readonly List<long> _warAges = [];
    /// <summary>
    /// Runs only while _warAges has entries: StartWarTimer starts it with the first age and AgeWars
    /// removes it after the last.
    /// </summary>
    private int _warTimer = TimerManager.NoTimer;

    public long FactionGUID { get; private set; }

    public XFactionEnemyInfo? FactionEnemyInfo { get; private set; }

    private static PlayerBasicInfo? Master => ProxyUtil.MasterProxy?.BasicInfo;

    public override void HandleMessage(int msgCode, object? msgData)
    {
        switch (msgCode)
        {
            case MessageCode.S2C_SyncFactionInfo:
                Handle<S2C_SyncFactionInfo>(msgData, OnSyncFactionInfo);
                break;
            case MessageCode.S2C_FactionInfoUpdate:
                Handle<S2C_FactionInfoUpdate>(msgData, OnFactionInfoUpdate);
                break;
            case MessageCode.S2C_FactionMemberUpdate:
                Handle<S2C_FactionMemberUpdate>(msgData, record => TakeOffice(record.members));
                break;
            case MessageCode.S2C_NotifyFactionEnemy:
                Handle<S2C_NotifyFactionEnemy>(msgData, OnEnemy);
                break;
            case MessageCode.S2C_NotifyFactionEnemyWar:
                Handle<S2C_NotifyFactionEnemyWar>(msgData, OnWar);
                break;
            default:
                LogManager.LogError("Invalid msgCode: " + msgCode);
                break;
        }
    }

    public void ClearFactionData()
    {
        (FactionGUID, FactionEnemyInfo) = (0, null);
        TimerUtil.Remove(ref _warTimer);
        _warAges.Clear();
    }

    /// <summary>The next hero may have no faction, and would hear nothing that ends this one's feuds.</summary>
    public override void OnClear() => ClearFactionData();

    /// <summary>
    /// A message needs both its entry here and its case in HandleMessage.
    /// </summary>
    protected override void InitMsgCodeToProtoMap()
    {
        RegisterProto(MessageCode.S2C_SyncFactionInfo, typeof(S2C_SyncFactionInfo));
        RegisterProto(MessageCode.S2C_FactionInfoUpdate, typeof(S2C_FactionInfoUpdate));
        RegisterProto(MessageCode.S2C_FactionMemberUpdate, typeof(S2C_FactionMemberUpdate));
        RegisterProto(MessageCode.S2C_NotifyFactionEnemy, typeof(S2C_NotifyFactionEnemy));
        RegisterProto(MessageCode.S2C_NotifyFactionEnemyWar, typeof(S2C_NotifyFactionEnemyWar));
    }

    /// <summary>
    /// A list without the local player keeps the old permission, but the name plate is shown anew
    /// all the same.
    /// </summary>
    private static void TakeOffice(List<XFactionMember> members)
    {
        if (Master is { } master)
        {
            master.FactionPermission = members.Find(member => (long)member.guid == master.GUID)?.position ?? master.FactionPermission;
            NamePlates.ShowFaction(master);
        }
    }

    /// <summary>
    /// Two entries that both lack factionInfo are not the same, so a notice without it removes or
    /// replaces nothing.
    /// </summary>
    private static bool SameFaction(XEnemyFaction? a, XEnemyFaction? b) => a?.factionInfo is { } faction && faction.factionGuid == b?.factionInfo?.factionGuid;

    private void OnSyncFactionInfo(S2C_SyncFactionInfo record)
    {
        if (record.factionInfo is null)
        {
            LogManager.LogAlertDebug("msgFactionInfo is null.");
            return;
        }

        // Stored before TakeFaction, whose redraw has to find the new feuds.
        FactionEnemyInfo = record.enemyInfo;
        TakeFaction(record.factionInfo);
        if (Master is null)
        {
            return;
        }

        TakeOffice(record.members);
        var wars = FactionEnemyInfo?.wars ?? [];
        // Backwards, so that RemoveAt does not shift entries still to be visited. Declarations
        // that have run out are dropped here and get no age.
        for (int i = wars.Count - 1; i >= 0; i--)
        {
            if (!StartWarTimer(wars[i]))
            {
                wars.RemoveAt(i);
            }
        }
    }

    private void OnFactionInfoUpdate(S2C_FactionInfoUpdate record)
    {
        if (record.factionInfo is null)
        {
            LogManager.LogError("msgFactionInfo is null.");
        }
        else
        {
            TakeFaction(record.factionInfo);
        }
    }

    private void TakeFaction(XFactionInfo faction)
    {
        FactionGUID = (long)faction.factionGuid;
        if (Master is not { } master)
        {
            return;
        }

        // Compared before the assignment below, which would make both sides equal. Going from
        // faction 0 to 7 redraws the names; a later update for 7 does not.
        bool joins = master.FactionGuid != FactionGUID;
        (master.FactionGuid, master.FactionName) = (FactionGUID, faction.factionName);
        if (joins)
        {
            RedNames.RefreshAll();
        }
    }

    private void OnEnemy(S2C_NotifyFactionEnemy record)
    {
        if (!record.add)
        {
            // Takes out every entry of that faction, since adding does not look for duplicates.
            FactionEnemyInfo?.enemys.RemoveAll(enemy => SameFaction(enemy, record.enemyInfo));
        }
        else if (record.enemyInfo is { } enemy)
        {
            (FactionEnemyInfo ??= new()).enemys.Add(enemy);
        }

        // Also when the last enemy has gone: its people are still drawn red.
        RefreshRedNames(evenAtPeace: !record.add);
    }

    private void OnWar(S2C_NotifyFactionEnemyWar record)
    {
        var wars = (FactionEnemyInfo ??= new()).wars;
        if (record.enemyFaction is not { } war || !StartWarTimer(war))
        {
            return;
        }

        bool known = false;
        for (int i = 0; i < wars.Count; i++)
        {
            // A new declaration on a known faction takes the old one's place, and with it the new
            // start time.
            if (SameFaction(wars[i], war))
            {
                (wars[i], known) = (war, true);
            }
        }

        if (!known)
        {
            wars.Add(war);
        }

        RefreshRedNames();
    }

    /// <summary>False for a declaration that has run out.</summary>
    private bool StartWarTimer(XEnemyFaction war)
    {
        if (war.time == 0 || MetaDataManager.Instance.GetGlobalParamMetaData() is not { } global)
        {
            return false;
        }

        // Whole seconds, rounded down, so the redraw may come up to a second late but not early.
        // With a length of 600 and a war 10.9 seconds old, the age starts at 10 and runs out 590
        // ticks later.
        long age = (ServerDateTime.GetTimeMillis() - (long)war.time) / ServerDateTime.MILLIS_PER_SEC;
        if (age >= global.xuanZhanTime)
        {
            return false;
        }

        // A timer that runs already has its next tick in less than a second, and a redraw that comes early changes nothing.
        _warAges.Add(_warTimer == TimerManager.NoTimer ? age : age - 1);
        if (_warTimer == TimerManager.NoTimer)
        {
            // The length is read when the timer starts and holds for all ages it counts.
            _warTimer = TimerUtil.Every(WAR_TIME_INTERVAL, (_, _) => AgeWars(global.xuanZhanTime));
        }

        return true;
    }

    private void AgeWars(double length)
    {
        for (int i = _warAges.Count - 1; i >= 0; i--)
        {
            if (++_warAges[i] >= length)
            {
                _warAges.RemoveAt(i);
                // The ended war stays in FactionEnemyInfo.wars, so the count in RefreshRedNames is
                // still above zero and the redraw goes through. RedNames checks the time itself
                // and no longer counts that war.
                RefreshRedNames();
            }
        }

        if (_warAges.Count == 0)
        {
            TimerUtil.Remove(ref _warTimer);
        }
    }

    /// <summary>
    /// Skips the redraw where no colour can depend on feuds. Removing the last enemy leaves a count
    /// of 0, which evenAtPeace lets pass.
    /// </summary>
    private void RefreshRedNames(bool evenAtPeace = false)
    {
        if (RedNames.MapAllowsFights && Master is not null && FactionEnemyInfo is { } feuds && (evenAtPeace || feuds.enemys.Count + feuds.wars.Count > 0))
        {
            RedNames.RefreshAll();
        }
    }
}
