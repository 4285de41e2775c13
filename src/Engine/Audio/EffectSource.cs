namespace Engine.Audio;

/// <summary>A source outside the mixer's groups that follows its master volume, and so the player's setting for sounds.</summary>
public sealed class EffectSource : SoundSource
{
    private protected override float MixVolume => Mixer.MasterVolume;
}
