/*
 * Plays one interface sound on a source taken from a pool, and gives the source back afterwards.
 * Play spawns the source, and Begin then settles whether the clip is at hand, must be loaded, or
 * is being loaded for another request. Either of the first two ends in Sound, which starts the
 * clip and a timer, and DespawnAudioSource returns the source when that timer fires. The clip
 * cache and the loading counts are shared through SoundManager, so a clip that one request loaded
 * serves later ones.
 */
using Engine.Audio;
using Engine.Platform;

namespace Client.Presentation;

/// <summary>One request for a sound of the interface. It has a pooled source to itself until its time is over.</summary>
internal sealed class InterfaceSound(SoundManager sounds, SoundSource source, string soundName, float despawnTime)
{
    /// <summary>
    /// Spawn and Despawn must use the same name, or a source would not return to the pool it came
    /// from.
    /// </summary>
    private const string PoolName = "AudioSource";

    public static void Play(string soundName, float despawnTime)
    {
        if (ManagerUtil.SoundManager is not { } sounds)
        {
            return;
        }

        if (!sounds.UiAudioSourcePrefab.IsAlive())
        {
            LogManager.LogError("soundManager.UiAudioSourcePrefab == null");
            return;
        }

        var node = ObjectPoolUtil.Spawn(sounds.UiAudioSourcePrefab, Vector3.Zero, Quaternion.Identity, PoolName);
        if (node?.GetComponent<SoundSource>() is { } source)
        {
            new InterfaceSound(sounds, source, soundName, despawnTime).Begin();
        }
        else if (node is not null)
        {
            LogManager.LogError("audioSource is null. uiAudioSourceGO:" + node.Name);
            GiveBack(node);
        }
    }

    private static void GiveBack(Node node) =>
        ObjectPoolUtil.Despawn(node, PoolName);

    // These sounds follow the player's settings directly, so that muting the game leaves the buttons audible.
    private void Begin()
    {
        // Enabled and volume are set anew for each request, because a pooled source still carries
        // what its last user left.
        source.Enabled = Preferences.GetInt(SettingConst.SOUND_ON) == 1;
        source.Volume = Preferences.GetFloat(SettingConst.SOUND_VOLUME);
        source.Clip = source.Clip.Alive() ?? sounds.Get(soundName);
        if (source.Clip is not null)
        {
            Sound();
        }
        else if (ManagerUtil.ResourceManager is not { } resources)
        {
            // Nothing is marked as loading here, so a later request can still start the load.
            GiveBack(source.Node);
        }
        else if (sounds.GetSoundLoading(soundName) > 0)
        {
            LogManager.LogAlertDebug("The sound is loading now. soundName:" + soundName);
            // This request only raises the count and gives up its source. When the clip arrives,
            // it sounds for the request that started the load and not for this one.
            sounds.AddSoundLoading(soundName);
            GiveBack(source.Node);
        }
        else
        {
            sounds.AddSoundLoading(soundName);
            resources.LoadObject<AudioClip>(ResConst.SOUND_CATEGORY, SoundConst.SOUND_2, soundName, ResConst.MP3_EXT, OnLoaded);
        }
    }

    // A sound that cannot be loaded stays marked as loading, and so is not asked for again.
    private void OnLoaded(Asset? asset)
    {
        if (asset is AudioClip clip)
        {
            // The clip is cached before Sound checks the source, so a load that outlives its scene
            // is still of use.
            sounds.Add(clip.Name, clip);
            source.Clip = clip;
            Sound();
            // This drops the whole entry, whatever its count: after one load and two further
            // requests it goes from 3 to absent.
            sounds.RemoveSoundLoading(soundName);
        }
        else if (source.IsAlive())
        {
            GiveBack(source.Node);
        }
    }

    private void Sound()
    {
        if (!source.IsAlive())
        {
            // Its pool has ended with the scene, while the clip was loading.
            LogManager.LogAlertDebug("PlayUISound failed. audioSource is null.");
            return;
        }

        if (!source.IsPlaying)
        {
            source.Play();
        }

        // The time runs from the start of playback, not from the request. With a despawnTime of 1
        // and a load of 0.5 seconds, the source goes back about 1.5 seconds after Play.
        TimerUtil.Once(despawnTime, DespawnAudioSource);
    }

    private void DespawnAudioSource(object? param, float passedTime)
    {
        if (!source.IsAlive())
        {
            LogManager.LogAlertDebug("DespawnAudioSource failed. audioSource is null.");
            return;
        }

        // Begin prefers a clip that is already on the source, so one left here would be played in
        // place of the next sound that is asked for.
        source.Clip = null;
        if (source.Node.ActiveSelf)
        {
            GiveBack(source.Node);
        }
        else
        {
            LogManager.LogAlertDebug("DespawnAudioSource failed. audioSourceGO is not active. audioSourceGO:" + source.Name);
        }
    }
}
