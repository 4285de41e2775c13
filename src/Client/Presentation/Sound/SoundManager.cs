using Engine.Audio;
using Engine.Content;
using Engine.Platform;

namespace LuaLayer;

/// <summary>The music, the master volume of all sound effects, and the clips that have been loaded.</summary>
[Exported]
public sealed class SoundManager : Manager
{
    public const float REMOVE_AUDIO_TIME = 60;
    public const float REMOVE_AUDIO_INTERVAL = 1;
    public const string BGM = "BGM";

    private const float MusicFadeSeconds = 1.2f;

    private readonly Dictionary<string, AudioClip> _sounds = [];
    private readonly ReplacedMusic _replaced;
    private SoundSource? _audioSource;
    private IRainAudio? _rainController;
    private float _soundVolume = 1;

    // The piece that is being loaded counts as playing: a copy under a level script asks for its music twice in a row.
    private string? _awaitedMusic;

    public SoundManager() => _replaced = new ReplacedMusic(Remove);

    public Template? UiAudioSourcePrefab { get; set; }

    /// <summary>The interface sounds whose load is under way, with the number of requests for each.</summary>
    [Transient]
    public Dictionary<string, int> SoundLoadingDict { get; set; } = [];

    public bool SoundOn { get; private set; } = true;

    [Transient]
    public IRainAudio? RainController
    {
        set
        {
            _rainController = value;
            Rain?.SetVolume(_soundVolume);
            SwitchRain(SoundOn);
        }
    }

    private IRainAudio? Rain => _rainController.Alive();

    private SoundSource Music => _audioSource ??= Node.Add(new SoundSource { Fade = MusicFadeSeconds });

    /// <summary>Music that is set already is never restarted. Without <paramref name="canPlay"/> the music stops.</summary>
    public void PlayBGM(string bgmGroup, string bgmName, bool canPlay)
    {
        string? playing = _awaitedMusic ?? Music.Clip.Alive()?.Name;
        if (!canPlay)
        {
            (Music.Clip, _awaitedMusic) = (null, null);
        }

        if (playing == bgmName)
        {
            LogManager.LogAlertDebug("The audio is already playing now. bgmName:" + bgmName);
            return;
        }

        if (playing is not null)
        {
            _replaced.ReadyForRemovingAudio(playing);
        }

        if (canPlay)
        {
            StartMusic(bgmGroup, bgmName);
        }
    }

    /// <summary>Switched on, the music starts from its beginning.</summary>
    public void SetMusicOn(bool on) => Music.Enabled = on;

    public void SetMusicVolume(float volume) => Music.Volume = volume;

    public void SetSoundOn(bool on)
    {
        SoundOn = on;
        Mixer.MasterVolume = on ? _soundVolume : 0;
        SwitchRain(on);
    }

    public void SetSoundVolume(float volume)
    {
        _soundVolume = volume;
        Mixer.MasterVolume = SoundOn ? volume : Mixer.MasterVolume;
        Rain?.SetVolume(volume);
    }

    /// <summary>Silences music, mixer and rain for a while, without touching the player's settings.</summary>
    public void Mute()
    {
        Music.Volume = Music.Enabled ? 0 : Music.Volume;
        Mixer.MasterVolume = 0;
        SwitchRain(false);
    }

    public void Resume()
    {
        Music.Volume = Preferences.GetFloat(SettingConst.MUSIC_VOLUME);
        if (SoundOn)
        {
            SetSoundOn(true);
        }
    }

    public void Add(string key, AudioClip clip)
    {
        if (Get(key) is null)
        {
            _sounds[key] = clip;
        }
        else
        {
            LogManager.LogError("The audio clip is already existed. key:" + key);
        }
    }

    public AudioClip? Get(string key) => _sounds.GetValueOrDefault(key).Alive();

    public void AddSoundLoading(string name) => SoundLoadingDict[name] = GetSoundLoading(name) + 1;

    public int GetSoundLoading(string name) => SoundLoadingDict.GetValueOrDefault(name);

    public void RemoveSoundLoading(string name)
    {
        if (!SoundLoadingDict.Remove(name))
        {
            LogManager.LogError("The sound is not loading. soundName:" + name);
        }
    }

    public bool CanPlayBackSound() => Preferences.GetInt(AppConst.APP_PREFIX + "BackSound", 1) == 1;

    public bool CanPlaySoundEffect() => Preferences.GetInt(AppConst.APP_PREFIX + "SoundEffect", 1) == 1;

    /// <summary>Once, at a point of the world, outside the mixer.</summary>
    public void Play(AudioClip? clip, Vector3 position)
    {
        if (CanPlaySoundEffect())
        {
            SoundSource.PlayAt(clip, position);
        }
    }

    internal void Remove(string key)
    {
        if (_sounds.Remove(key))
        {
            LogManager.LogDebug("Remove audio clip: " + key);
        }
        else
        {
            LogManager.LogError("The audio clip is not existed. key:" + key);
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        SetMusicOn(Preferences.GetInt(SettingConst.MUSIC_ON) == 1);
        SetMusicVolume(Preferences.GetFloat(SettingConst.MUSIC_VOLUME));
        SetSoundVolume(Preferences.GetFloat(SettingConst.SOUND_VOLUME));
        SetSoundOn(Preferences.GetInt(SettingConst.SOUND_ON) == 1);
    }

    private void SwitchRain(bool on)
    {
        if (on)
        {
            Rain?.SoundResume();
        }
        else
        {
            Rain?.SoundMute();
        }
    }

    // What plays now goes on until the new piece has been loaded.
    private void StartMusic(string group, string name)
    {
        Music.Loop = true;
        _replaced.Keep(name);
        _awaitedMusic = name;
        if (Get(name) is { } cached)
        {
            TakeOver(cached);
        }
        else
        {
            ResUtil.LoadObject<AudioClip>(BGM, group, name, ResConst.MP3_EXT, asset => LoadBGMDone(asset, group, name));
        }
    }

    private void LoadBGMDone(Asset? asset, string group, string name)
    {
        if (asset is AudioClip clip)
        {
            Add(name, clip);
            if (name == _awaitedMusic)
            {
                TakeOver(clip);
            }
        }
        else
        {
            _awaitedMusic = name == _awaitedMusic ? null : _awaitedMusic;
            LogManager.LogError(asset is null
                ? $"Load audio clip failed. category:{BGM}; group:{group}; name:{name};"
                : $"Load audio clip failed. audioClip is null. category:{BGM}; group:{group}; name:{name};");
        }
    }

    private void TakeOver(AudioClip clip)
    {
        // It plays already when the player has come back before the next piece was loaded.
        bool isSet = clip == Music.Clip;
        (Music.Clip, _awaitedMusic) = (clip, null);
        if (!isSet)
        {
            Music.Play();
        }
    }
}
