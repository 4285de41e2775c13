namespace Client.Presentation;

/// <summary>Rain and thunder play outside the mixer, so the sound manager passes the player's settings on to them.</summary>
public interface IRainAudio
{
    void SetVolume(float volume);

    void SoundMute();

    void SoundResume();
}
