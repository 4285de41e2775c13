/*
 * Switches the rain's particles, sounds and cloudy colour grading on and off together. OnCreate
 * turns the parts off, and OnStart registers the local player's instance with the sound and
 * quality managers and prepares the grading. StartRain and StopRain then set _rainning, which
 * decides whether a change of quality or a clip that has just loaded may switch anything on. The
 * quality level settles which parts show.
 */
using Engine.Audio;
using Engine.Effects;
using Engine.Rendering;

namespace Client.World;

/// <summary>
/// The rain round a player, on a child of the character. Only the local player's is ever switched on.
/// The rain on a scene's weather material is <see cref="VaskFramework.Weather.RainController"/>.
/// </summary>
public sealed class RainController : Component, IRainAudio, IQualityController
{
    private const string NoClouds = "FFFFFFFF";

    private static readonly string[] RainClips = [SoundConst.RAIN_01, SoundConst.RAIN_02, SoundConst.RAIN_03];

    public ParticleEmitter? rain;
    public ParticleEmitter? rainSplash;
    public ParticleEmitter? rainRipple;
    public ParticleEmitter? mist;
    public Node? lightning;
    public SoundSource? rainAudio;

    /// <summary>
    /// Sits on the lightning node, so thunder is heard only where that node is active.
    /// </summary>
    private SoundSource? _thunder;
    private PostVolume? _volume;
    private PostLayer? _layer;
    /// <summary>
    /// Set in OnStart and only for the local player; while false, GradeClouds does nothing.
    /// </summary>
    private bool _isCloudy;
    private bool _rainning;

    private static int CurrentQuality => ManagerUtil.QualityManager?.Quality ?? 0;

    public void StartRain()
    {
        if (ManagerUtil.QualityManager is not { Quality: var quality })
        {
            return;
        }

        ShowParts(quality);
        if (ManagerUtil.SoundManager is not { } sounds)
        {
            return;
        }

        SwitchSound(sounds.SoundOn);
        // Set before the clip is requested, because OnRainClip reads it to decide whether the
        // source may play.
        _rainning = true;
        ResUtil.LoadObject<AudioClip>(ResConst.SOUND_CATEGORY, SoundConst.SOUND_4, RainClips[Rng.Range(0, RainClips.Length)], ".wav", OnRainClip);
        GradeClouds(ShowsRain(quality));
    }

    public void StopRain()
    {
        // Cleared first, so that a clip still loading does not start the sound after the rain has
        // ended.
        _rainning = false;
        // LOW shows none of the parts, so it serves here as switching off.
        ShowParts((int)GameQuality.LOW);
        rainAudio?.Node.SetActive(false);
        GradeClouds(false);
    }

    public void SetGameQuality(int quality)
    {
        if ((GameQuality)quality is < GameQuality.LOW or > GameQuality.HIGH)
        {
            LogManager.LogError("SetGameQuality Failed. invalid game quality: " + quality);
        }
        else if (_rainning)
        {
            // Applied only while it rains; otherwise StartRain reads the level when the rain
            // begins.
            ShowParts(quality);
            rainAudio?.Node.SetActive(ShowsRain(quality));
            GradeClouds(ShowsRain(quality));
        }
    }

    public void SoundMute() => SwitchSound(false);

    public void SoundResume() => SwitchSound(true);

    public void SetVolume(float volume)
    {
        rainAudio?.Volume = volume;
        _thunder.Alive()?.Volume = volume;
    }

    protected override void OnCreate()
    {
        if (Node.Parent is null)
        {
            LogManager.LogError("invalid RainController. _parent is null.");
        }

        // Part logs a missing piece and hands it through, so the rest of the line simply skips it.
        Part(rain?.Node, "rain is null. _parent:")?.SetActive(false);
        // Checked only, not switched off: the ripples disappear together with the rain node above
        // them.
        Part(rainRipple?.Node, "rainRipple is null. _parent:");
        Part(mist?.Node, "mist is null. _parent:")?.SetActive(false);
        Part(lightning, "lightning is null. _parent:")?.SetActive(false);
        Part(rainAudio?.Node, "rainAudio is null. _parent:")?.SetActive(false);
        _thunder = lightning?.GetComponent<SoundSource>();
    }

    protected override void OnStart()
    {
        // A missing parent is refused separately, since null would equal a MasterGO that is
        // missing too.
        if (Node.Parent is null || Node.Parent != ProxyUtil.MasterProxy?.MasterGO)
        {
            return;
        }

        ManagerUtil.SoundManager?.RainController = this;
        ManagerUtil.QualityManager?.RainController = this;
        string? clouds = ProxyUtil.MapProxy is { } map ? MetaDataManager.Instance.GetWeatherMetaData(map.CopyMetaID)?.cloudy : null;
        // No entry, an empty text and the NoClouds value all mean a clear sky.
        _isCloudy = clouds is { Length: > 0 } and not NoClouds;
        if (ManagerUtil.CameraManager is not { } cameras)
        {
            return;
        }

        (_volume, _layer) = (cameras.ScreenEffectVolume, cameras.ScreenEffectLayer);
        if (_volume is null || _layer is null)
        {
            LogManager.LogError("postProcessVolume is null.");
            return;
        }

        if (_isCloudy)
        {
            // The colour is set once here, and GradeClouds later only switches it. The text cannot
            // be null, because _isCloudy requires a length above 0.
            _volume.ColorGrading.ColorFilter = ColorUtil.HexToColor(clouds!);
            _volume.ColorGrading.Enabled = false;
        }

        // Done on clear maps as well, where GradeClouds never switches them on again.
        _volume.Enabled = _layer.Enabled = false;
    }

    private static bool ShowsRain(int quality) => (GameQuality)quality is GameQuality.MEDIUM or GameQuality.HIGH;

    private Node? Part(Node? part, string error)
    {
        if (part is null)
        {
            LogManager.LogError(error + Node.Parent?.Name);
        }

        return part;
    }

    /// <summary>
    /// HIGH shows rain, ripples, mist and lightning; MEDIUM shows the rain alone; LOW shows
    /// nothing.
    /// </summary>
    private void ShowParts(int quality)
    {
        bool all = quality == (int)GameQuality.HIGH;
        rain?.Node.SetActive(ShowsRain(quality));
        mist?.Node.SetActive(all);
        lightning?.SetActive(all);

        // Without rain the ripples are left as they are: the template puts them under it.
        if (ShowsRain(quality))
        {
            rainRipple?.Node.SetActive(all);
        }
    }

    private void SwitchSound(bool on)
    {
        // Mutes through the component, not the node, so that muting and the rain's own switching
        // of the node do not undo each other.
        rainAudio?.Enabled = on;
        _thunder.Alive()?.Enabled = on;
    }

    private void GradeClouds(bool on)
    {
        // Volume and layer are checked anew at each call, since they belong to the camera and may
        // be gone.
        if (_isCloudy && _volume.Alive() is { } volume && _layer.Alive() is { } layer)
        {
            volume.ColorGrading.Enabled = volume.Enabled = layer.Enabled = on;
        }
    }

    private void OnRainClip(Asset? asset)
    {
        // A failed load or another kind of asset leaves the source with its previous clip.
        if (asset is not AudioClip clip)
        {
            return;
        }

        AppFacade.Instance.SendNotification(NotiConst.RESOURCE, SoundConst.SOUND_4, "UnloadAssetBundle");
        if (rainAudio.Alive() is { } source)
        {
            // Off first, so that the new clip begins.
            source.Node.SetActive(false);
            source.Clip = clip;
            // Asks again for rain and quality, as both may have changed while the clip was
            // loading.
            source.Node.SetActive(_rainning && ShowsRain(CurrentQuality));
        }
    }
}
