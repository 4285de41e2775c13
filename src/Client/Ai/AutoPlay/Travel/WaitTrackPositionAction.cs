/*
 * Polls for the team leader's whereabouts and turns them into the next step: walk, change line,
 * change map or stop. Poll does nothing until both the leader's position and the map are known,
 * then Follow compares copy and line. A refusal is put off by a timer, and _refusing keeps later
 * polls from starting another. GiveUp stops auto-play when the wait has lasted too long.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Waits until the server has told where the team's leader is.</summary>
public sealed class WaitTrackPositionAction : PollingAction
{
    private const float SecondsUntilRefusal = 0.3f;

    private bool _refusing;

    public GraphEvent MoveToTrackPosition { get; set; }

    public GraphEvent TransferMap { get; set; }

    public GraphEvent ChangeLine { get; set; }

    public GraphEvent StopAI { get; set; }

    public MasterAIType AiType { get; set; }

    public Parameter<float> OverTimer { get; set; } = 10;

    private protected override float Patience => OverTimer.Value;

    private protected override void Poll()
    {
        // WILD, SINGLE_COPY and QUEST pass this check but find nothing to do below, so in those
        // modes the state only waits.
        if (AiType is not (MasterAIType.WILD or MasterAIType.SINGLE_COPY or MasterAIType.QUEST or MasterAIType.TEAM))
        {
            LogManager.LogError($"WaitTrackPositionAction.OnUpdate. Invalid aiType: {AiType} Owner:{Owner.Name}");
        }
        else if (AiType == MasterAIType.TEAM && ProxyUtil.TeamProxy?.LeaderPosition is { } leader && ProxyUtil.MapProxy is { } map)
        {
            Follow(leader, map);
        }
    }

    private protected override void GiveUp()
    {
        Send(StopAI, "'stopAI' is null or empty");
        LogManager.LogAlert("寻找目标超时");
    }

    private void Follow(TeamerPosition leader, MapProxy map)
    {
        bool sameCopy = leader.CopyMetaID == map.CopyMetaID;
        if (sameCopy && leader.Line == map.MapLine)
        {
            // Stored before the event, since the walking action reads the position from the hero.
            ProxyUtil.MasterProxy?.Player?.TrackPosition = leader.Position;
            Send(MoveToTrackPosition, "'moveToTrackPosition' is null or empty");
            return;
        }

        // Reached only when the copy or the line differs. The two refusals come first, so a leader
        // in a faction map is refused even in the same copy on another line. Without metadata the
        // value is null, no case matches, and a later poll tries again.
        switch ((MapType?)MetaDataManager.Instance.GetCopyMetaData(leader.CopyMetaID)?.mapType)
        {
            case MapType.FACTION:
                Refuse("队长在帮会驻地中，无法跟随");
                break;
            case MapType.COPY:
                Refuse("队长在副本中，无法跟随");
                break;
            case not null when sameCopy:
                Send(ChangeLine, "'changeLine' is null or empty");
                break;
            case not null:
                Send(TransferMap, "'transferMap' is null or empty");
                break;
        }
    }

    private void Refuse(string key)
    {
        if (_refusing)
        {
            return;
        }

        _refusing = true;
        // Taken now, so that the callback can tell whether the state was left in the meantime; if
        // so, neither the tip nor StopAI goes out.
        var sameLife = SameLife();
        TimerUtil.Once(SecondsUntilRefusal, (_, _) =>
        {
            // Cleared even if the state was left, as a flag that stayed set would block refusals
            // in later stays.
            _refusing = false;
            if (sameLife())
            {
                Facade.SendNotificationToLua(NotiConst.PROMPT, MetaDataManager.Instance.LanguageFormat(key), "Tip");
                Send(StopAI, "'stopAI' is null or empty");
            }
        });
    }
}
