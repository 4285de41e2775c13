/*
 * Finds the next goal of a fighting player. In the wild, ChooseInWild first settles on a monster
 * point, kept in AIProxy, and on later calls picks targets around it. In copies, ChooseInCopy
 * prefers a monster and otherwise walks to the next trigger area. If no areas are listed yet, a
 * timer calls AwaitAreas until they are, and GoToNextArea then takes over.
 */
namespace Client.Ai;

// The wild: around one monster point. Copies: monsters first, then the next trigger area.
public sealed partial class GetTrackTargetAction
{
    private const float AreaPollInterval = 0.1f;

    /// <summary>
    /// NoTimer means that none is running. ChooseInCopy checks this, so that repeated calls do not
    /// start a second timer.
    /// </summary>
    private int _areaTimer = TimerManager.NoTimer;

    private void ChooseInWild(Player master, MasterControl control, AIProxy ai, MapProxy map)
    {
        // Zero stands for "no point chosen yet". This call then only picks the point and sets off;
        // targets are sought from the next call on.
        if (ai.WildMonsterPointPosition == Vector3.Zero)
        {
            if (map.Wave is not { } wave)
            {
                LogManager.LogError("curWave is null.");
                return;
            }

            ai.WildMonsterPointPosition = MapUtil.GetNearestMonsterPointPosition(wave.monsterPoints ?? [], master.Transform.Position);
            GoTo(master, ai.WildMonsterPointPosition);
            return;
        }

        int radius = MetaDataManager.Instance.GetGlobalParamMetaData()?.HangUpRadius ?? 0;
        // The distance is measured from the monster point, not from the player, so that a chase
        // does not lead away from it. With a radius of 20, a target 15 away is kept (225 < 400),
        // one at exactly 20 is not. Without metadata the radius is 0 and no target is kept.
        if (Fighters.Vulnerable(control.SkillTrackedTarget) is { } locked && (locked.Transform.Position - ai.WildMonsterPointPosition).Flat.LengthSquared() < radius * radius)
        {
            GoToTarget();
        }
        else if (SkillUtil.GetWildNearestAttackTarget() is { } nearest)
        {
            control.SkillTrackedTarget = nearest;
            GoToTarget();
        }
    }

    private void ChooseInCopy(Player master, MasterControl control)
    {
        if (ProxyUtil.MonsterProxy?.GetNearestMonster(master.Transform.Position, 0) is { } monster)
        {
            control.SkillTrackedTarget = monster;
            Send(GetAttackTarget, "'getAttackTarget' is null or empty");
        }
        else if (ProxyUtil.WaveProxy is not { TriggerAreaModule: { } areas } waves)
        {
            LogManager.LogError("ReadyToGetTeamCopyTarget failed. triggerAreaManager is null.");
        }
        else if (areas.TriggerAreaList.Count > 0)
        {
            GoToNextArea(master, waves);
        }
        else if (_areaTimer == TimerManager.NoTimer)
        {
            // Taken before the timer starts, so that each tick can tell whether the character
            // still lives the same life. If not, AwaitAreas gets null and ends the timer.
            var sameLife = SameLife();
            _areaTimer = TimerUtil.Every(AreaPollInterval, (_, _) => AwaitAreas(sameLife() ? master : null));
        }
    }

    private void GoToNextArea(Player master, WaveProxy waves)
    {
        int next = waves.CurTriggerAreaIndex + 1;
        // With a highest index of 2, a player in area 1 goes on to area 2, and one in area 2
        // stops, because 3 is past the end.
        if (waves.MaxTriggerAreaIndex < next)
        {
            Stop();
        }
        else if (waves.GetTriggerAreaPosition(next) is var position && position != Vector3.Zero)
        {
            GoTo(master, position);
        }
        else
        {
            LogManager.LogError("Invalid trigger area position. nextTriggerAreaPosition:" + position.ToText());
        }
    }

    // The timer outlives the state, but neither auto-play nor the character.
    private void AwaitAreas(Player? master)
    {
        LogManager.LogDebug("WaitingTriggerArea");
        // The pattern also matches when AIProxy is missing, so the timer ends both then and when
        // the player steers by hand.
        if (master is null || ProxyUtil.AIProxy is not { MasterAIState: not PlayerAIState.MANUAL })
        {
            TimerUtil.Remove(ref _areaTimer);
        }
        else if (ProxyUtil.WaveProxy is not { TriggerAreaModule: { } areas } waves)
        {
            LogManager.LogError("triggerAreaManager is null.");
        }
        else if (areas.TriggerAreaList.Count > 0 && _areaTimer == TimerManager.NoTimer)
        {
            LogManager.LogError("_waitTriggerAreaTimer == -1");
        }
        else if (areas.TriggerAreaList.Count > 0)
        {
            // Removed before the walk starts, or the next tick would send the player off again.
            TimerUtil.Remove(ref _areaTimer);
            GoToNextArea(master, waves);
        }
    }
}
