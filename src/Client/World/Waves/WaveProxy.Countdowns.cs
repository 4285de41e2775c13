/*
 * Ticks the wave through one timer, which drives the transfer points, the trigger areas and, in
 * limited time mode, the two countdowns. The countdowns start from the map's values and are
 * written back to it at each step. Removing the timer stops all of these together.
 */
namespace Client.World;

// The wave's tick. A countdown that crosses 0 is acted on at the tick after.
public sealed partial class WaveProxy
{
    /// <summary>Takes the copy's countdown over from the map. The climb tower shows its wave's instead.</summary>
    public void SetCopyChallengeTime()
    {
        // The time is taken over inside the condition, so it is stored even when it is 0 or the
        // copy is a climb tower; only the notification depends on the rest.
        if (MapProxy is { } map && (_copyTimeLeft = map.CopyChallengeTime) > 0 && map.CopyKind != CopyType.CLIMB_TOWER)
        {
            Facade.SendNotificationToLua("SetCopyTime", _copyTimeLeft);
        }
    }

    public void SetWaveChallengeTime()
    {
        if (MapProxy is { } map && (_waveTimeLeft = map.WaveChallengeTime) > 0 && map.CopyKind == CopyType.CLIMB_TOWER)
        {
            Facade.SendNotificationToLua("SetCopyTime", _waveTimeLeft);
        }
    }

    public void AddWaveTimer()
    {
        // A running timer is never replaced, so it has to be removed first, as InitWaveData does
        // through ForgetWave.
        if (_waveTimer == TimerManager.NoTimer)
        {
            _waveTimer = TimerUtil.Every(WAVE_UPDATE_INTERVAL, UpdateWave);
        }
        else
        {
            LogManager.LogError("'_waveTimer' is already existed.");
        }
    }

    public void RemoveWaveTimer() => TimerUtil.Remove(ref _waveTimer);

    private void UpdateWave(object? param, float passTime)
    {
        if (MapProxy is not { IsCopyEnd: false } map)
        {
            return;
        }

        // Comes before the test for the wave's end, so that transfer points still work once the
        // wave is over.
        _transferPoints.Update(passTime);
        if (map.IsWaveEnd)
        {
            return;
        }

        TriggerAreaModule.Update();
        if (map.IsLimitTimeMode)
        {
            CountCopyDown(map, passTime);
            CountWaveDown(map, passTime);
        }
    }

    private void CountCopyDown(MapProxy map, float passTime)
    {
        if (_copyTimeLeft > 0)
        {
            // The value may fall below 0: 0.05 less 0.1 gives -0.05, which the map receives too.
            // The next tick sets it to 0 below.
            map.CopyChallengeTime = _copyTimeLeft -= passTime;
            return;
        }

        _copyTimeLeft = 0;
        // The climb tower keeps its timer, as its wave countdown decides when to stop.
        if (map.CopyKind != CopyType.CLIMB_TOWER)
        {
            RemoveWaveTimer();
        }
    }

    private void CountWaveDown(MapProxy map, float passTime)
    {
        if (_waveTimeLeft > 0)
        {
            map.WaveChallengeTime = _waveTimeLeft -= passTime;
            return;
        }

        _waveTimeLeft = 0;
        switch (map.CopyKind)
        {
            case CopyType.PERSONAL_MONEY:
                // Removed before asking, or each further tick would ask for the next wave again.
                RemoveWaveTimer();
                GotoNextWave();
                break;
            case CopyType.CLIMB_TOWER:
                RemoveWaveTimer();
                break;
        }
    }
}
