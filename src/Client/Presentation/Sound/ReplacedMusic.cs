/*
 * Keeps the name of each replaced clip with the real time of its replacement, and hands it to
 * release once REMOVE_AUDIO_TIME has passed. SoundManager adds a name when other music takes over,
 * and calls Keep before that piece starts again, so that the sweep can't drop a clip in use.
 */
namespace Client.Presentation;

/// <summary>Music that was replaced stays cached for a minute, in case the player comes back. The sweep runs only while some waits.</summary>
internal sealed class ReplacedMusic(Action<string> release)
{
    private readonly Dictionary<string, float> _removingAudioClips = [];
    private int _removingAudioTimer = TimerManager.NoTimer;

    public void ReadyForRemovingAudio(string audioClipName)
    {
        // A name that already waits keeps its first time.
        if (!_removingAudioClips.TryAdd(audioClipName, Time.RealSinceStart))
        {
            LogManager.LogError("Something must be wrong. The audio is ready for removing. audioClipName:" + audioClipName);
        }
        else if (_removingAudioTimer == TimerManager.NoTimer)
        {
            _removingAudioTimer = TimerUtil.Every(SoundManager.REMOVE_AUDIO_INTERVAL, UpdateRemovingAudioTimer);
        }
    }

    public void Keep(string audioClipName) => _removingAudioClips.Remove(audioClipName);

    private void UpdateRemovingAudioTimer(object? param, float passedTime)
    {
        if (_removingAudioTimer == TimerManager.NoTimer)
        {
            LogManager.LogError("_removingAudioTimer = -1");
            return;
        }

        // Dictionary allows Remove during enumeration, but not adding, so release must not add
        // names here. A clip replaced at 100.5 goes with the first sweep at or after 160.5.
        foreach (var (name, replacedAt) in _removingAudioClips)
        {
            if (Time.RealSinceStart - replacedAt >= SoundManager.REMOVE_AUDIO_TIME)
            {
                release(name);
                _removingAudioClips.Remove(name);
            }
        }

        if (_removingAudioClips.Count == 0)
        {
            TimerUtil.Remove(ref _removingAudioTimer);
        }
    }
}
