using Engine.Audio;

namespace Client.Presentation;

/// <summary>The one way by which the game's sound effects reach the mixer, and through it the ducking.</summary>
public sealed class AudioEventPlayer : SingletonMono<AudioEventPlayer>
{
    private readonly Dictionary<string, AudioEvent> _audioEvents = [];

    public void Init() => _audioEvents.Clear();

    /// <summary>No result for an unknown group, or for a placed sound whose caller is gone.</summary>
    public PlayResult? PlaySound(AudioEvent? aEvent, AudioEventExtraSetting? extraSetting = null)
    {
        var result = aEvent is null ? null : MixerOrders.PlaySingleSound(aEvent, extraSetting);
        if (result is { Played: true })
        {
            DuckingBusManager.Instance?.OnPlay(aEvent!);
        }

        return result;
    }

    public void PlayBySoundType(string? sound)
    {
        if (!string.IsNullOrEmpty(sound))
        {
            PlaySound(GetAudioEvent(sound));
        }
    }

    public AudioEvent GetAudioEvent(string sound) => AddAudioEvent(sound) ?? _audioEvents[sound];

    /// <summary>Null when the name has its record already.</summary>
    public AudioEvent? AddAudioEvent(string sound) => _audioEvents.ContainsKey(sound) ? null : _audioEvents[sound] = CreateNewAudioEvent(sound);

    public AudioEvent CreateNewAudioEvent(string sound) => new() { soundType = sound };

    protected override void OnCreate() => SingletonType = SingletonType.PerSceneInstance;
}
