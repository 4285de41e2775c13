namespace Engine.Audio;

/// <summary>The fader and the switches that every group, bus and playlist controller has.</summary>
public class MixControls
{
    private Fader _fader = new(1);

    /// <summary>Setting it ends a running fade.</summary>
    public float Volume
    {
        get => _fader.Value;
        set => _fader.Start(value, 0);
    }

    /// <summary>Muted sounds run on unheard.</summary>
    public bool Muted { get; set; }

    /// <summary>Paused sounds keep their place.</summary>
    public bool Paused { get; set; }

    /// <summary>While any group (or bus) is soloed, the other groups (or buses) are not heard.</summary>
    public bool Soloed { get; set; }

    public void FadeTo(float volume, float seconds) => _fader.Start(volume, seconds);

    internal float Level(bool anySoloed) => Muted || (anySoloed && !Soloed) ? 0 : Volume;

    internal void Advance(float seconds) => _fader.Advance(seconds);
}
