namespace Engine.Audio;

/// <summary>One set of controls over all groups that name it.</summary>
public sealed class SoundBus : MixControls
{
    public string Name { get; set; } = "";

    public void Stop()
    {
        foreach (var group in Mixer.Groups.Where(group => group.Bus == Name))
        {
            group.Stop();
        }
    }
}
