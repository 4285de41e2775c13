using Engine.Audio;

namespace Client.Presentation;

public static class MixerAudioUtility
{
    /// <summary>Fills the list with the names of the active variations below the node.</summary>
    public static void GetSoundGroups(Node obj, List<string> soundGroups)
    {
        soundGroups.Clear();
        soundGroups.AddRange(obj.GetComponentsInChildren<SoundVariation>().Select(variation => variation.Name));
    }

    public static bool IsSoundGroupPlaying(string soundType) => Mixer.FindGroup(soundType)?.IsPlaying == true;
}
