/*
 * Picks the next travel goal for auto-play and reports it as a graph event, leaving the walk
 * itself to the state that the event leads to. Entering the state caches the hero and its control
 * and chooses once; further choices come through OnFrame and Poll, only while IsUpdate is true.
 * Both ways end in Choose, which branches on AiType. The events carry no goal: GoTo stores the
 * target or position on the Player first, and the action that walks reads it from there.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Chooses where auto-play goes next, by the mode that the state serves, and says by an event what was chosen.</summary>
public sealed partial class GetTrackTargetAction : PollingAction
{
    private Player? _master;
    private MasterControl? _control;

    /// <summary>The tracked object was chosen.</summary>
    public GraphEvent CompareTargetDistance { get; set; }

    /// <summary>The track position was chosen.</summary>
    public GraphEvent ComparePositionDistance { get; set; }

    public GraphEvent WaitTrackPosition { get; set; }

    public GraphEvent TransferMap { get; set; }

    public GraphEvent ChangeLine { get; set; }

    public GraphEvent StopAI { get; set; }

    public GraphEvent GetAttackTarget { get; set; }

    public MasterAIType AiType { get; set; }

    /// <summary>Whether the choice is repeated while the state lasts.</summary>
    public Parameter<bool> IsUpdate { get; set; } = false;

    public Parameter<float> OverTimer { get; set; } = 10;

    private protected override float Patience => OverTimer.Value;

    protected override void OnEnter()
    {
        (_master, _control) = (ProxyUtil.MasterProxy?.Player, ProxyUtil.MasterProxy?.MasterCtrl);
        Choose(onEntry: true);
    }

    protected override void OnFrame()
    {
        // Without the base call nothing polls from here, so with IsUpdate false the choice made on
        // entry is the only one.
        if (IsUpdate.Value)
        {
            base.OnFrame();
        }
    }

    private protected override void Poll() => Choose(onEntry: false);

    private protected override void GiveUp()
    {
        Stop();
        LogManager.LogAlertDebug("寻找目标超时");
    }

    /// <summary>A cleared track position is (1, 1, 1), one that was never set zero.</summary>
    private static bool HasTrackPosition(Player master) => master.TrackPosition != Vector3.Zero && master.TrackPosition != Vector3.One;

    private void Choose(bool onEntry)
    {
        // When one of the four is missing, the choice is skipped without an event or a log entry,
        // and only a later poll can make up for it.
        if (_master.Alive() is not { } master || _control.Alive() is not { } control || ProxyUtil.AIProxy is not { } ai || ProxyUtil.MapProxy is not { } map)
        {
            return;
        }

        switch (AiType)
        {
            case MasterAIType.WILD:
                ChooseInWild(master, control, ai, map);
                break;
            case MasterAIType.SINGLE_COPY or MasterAIType.TEAM_COPY:
                ChooseInCopy(master, control);
                break;
            // The guard sends only the entry here; polls in the same mode fall through to the
            // plain QUEST case below, so the guarded case has to stand first.
            case MasterAIType.QUEST when onEntry:
                ChooseForQuest(master, map);
                break;
            case MasterAIType.QUEST:
                RefreshQuest(master, map);
                break;
            case MasterAIType.TEAM:
                ChooseLeader(master, map, onEntry);
                break;
            // Chosen on entry only. A poll in this mode fails the guard and ends in the default
            // branch, which logs an error.
            case MasterAIType.TRACK_TARGET when onEntry:
                ChooseTracked(master, ai);
                break;
            case MasterAIType.ESCORT:
                ChooseForEscort(master, ai, map);
                break;
            default:
                LogManager.LogError(onEntry
                    ? $"GetTrackTargetAction.OnEnter. Invalid aiType: {AiType} Owner:{Owner.Name}"
                    : $"GetTrackTargetAction.OnUpdate. Invalid aiType: {AiType} Owner:{Owner.Name}");
                break;
        }
    }

    /// <summary>
    /// A target on another map wins over a live tracked object, and that wins over a position. For
    /// example, with no live object and a track position of (1, 1, 1), HasTrackPosition is false
    /// and auto-play is told to stop.
    /// </summary>
    private void ChooseTracked(Player master, AIProxy ai)
    {
        if (ai.TrackTargetAcrossMap is not null)
        {
            Travel();
        }
        else if (master.TrackTargetGO.IsAlive())
        {
            GoToTarget();
        }
        else if (HasTrackPosition(master))
        {
            GoToPosition();
        }
        else
        {
            Stop();
        }
    }

    /// <summary>
    /// The goal is written before the event goes out, because whoever handles the event looks for
    /// it on the hero.
    /// </summary>
    private void GoTo(Player master, Node target)
    {
        master.TrackTargetGO = target;
        GoToTarget();
    }

    private void GoTo(Player master, Vector3 position)
    {
        master.TrackPosition = position;
        GoToPosition();
    }

    private void GoToTarget()
    {
        // An unset event is only logged here; the Send below is still called.
        if (!CompareTargetDistance.IsSet)
        {
            LogManager.LogDebug("'moveToTrackTarget' is null or empty");
        }

        Send(CompareTargetDistance);
    }

    private void GoToPosition() => Send(ComparePositionDistance, "'moveToTrackPosition' is null or empty");

    private void Travel() => Send(TransferMap, "'transferMap' is null or empty");

    private void Stop() => Send(StopAI, "'stopAI' is null or empty");
}
