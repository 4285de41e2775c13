/*
 * Keeps the list of impact presets and plays one on demand. Callers fetch a preset by name, set
 * its FxEnable and AudioEnable, and pass it to Impact, which spawns the sparks from the effect
 * pool and plays the sound independently of each other.
 */
using Engine.Content;
using Engine.Rendering;

namespace Client.Combat;

/// <summary>The sparks and the sound of one kind of hit.</summary>
public sealed class ImpactPreset
{
    public string name = "";
    public Template? fx;

    /// <summary>In place of <see cref="fx"/> for a victim without super armour.</summary>
    public Template? fxNoArmor;

    public bool randomAxis;

    /// <summary>Not read.</summary>
    public int preloadNumber = 1;

    /// <summary>Not read.</summary>
    public float randomPitchRange = 0.1f;

    public AudioEvent audioEvent = new();
    public AudioEvent audioNoArmor = new();

    /// <summary>Written before every play, by whoever plays it.</summary>
    [Transient]
    public bool FxEnable { get; set; }

    [Transient]
    public bool AudioEnable { get; set; }
}

/// <summary>The impacts by name.</summary>
public sealed class ImpactFXSystem : SingletonMono<ImpactFXSystem>
{
    public ImpactPreset[]? presets;

    public ImpactFXSystem() => SingletonType = SingletonType.GlobalInstanceDataSpecify;

    /// <summary>
    /// The first preset of that name wins, and callers get the listed object itself, so what they
    /// write to it is seen by its other users.
    /// </summary>
    public ImpactPreset? FindImpactPreset(string? name) => presets?.FirstOrDefault(preset => preset.name == name);

    public void Impact(ImpactPreset? preset, Vector3 impactPosition, bool inSuperArmor, bool playImpactFX, bool playImpactSound)
    {
        if (preset is null)
        {
            return;
        }

        // Without super armour fxNoArmor is tried first, and fx steps in when it is missing. Both
        // the preset's switch and the caller's flag must allow sparks.
        if (preset.FxEnable && playImpactFX && ((inSuperArmor ? null : preset.fxNoArmor.Alive()) ?? preset.fx.Alive()) is { } sparks)
        {
            var rotation = preset.randomAxis
                ? Rng.Rotation
                : Quaternion.LookRotation(impactPosition, Camera.All is [var camera, ..] ? camera.Transform.Position : null);
            ObjectPoolUtil.Spawn(sparks, impactPosition, rotation, EffectPool.Name);
        }

        // Same fallback as for the sparks: a preset without a sound of its own for unarmoured
        // victims uses audioEvent.
        var sound = inSuperArmor || preset.audioNoArmor.soundType.Length == 0 ? preset.audioEvent : preset.audioNoArmor;
        if (preset.AudioEnable && playImpactSound && sound.soundType.Length > 0)
        {
            AudioEventPlayer.Instance?.PlaySound(sound, null);
        }
    }
}
