/*
 * SoundGroup.Play picks a variation and calls Begin, which stores the request and either plays at
 * once or leaves a delay for Advance to count down. Advance also follows the carrier and runs the
 * exit fader, which ends the sound at 0. The volume is worked out anew at each read, so mixer
 * changes reach a running sound.
 */
namespace Engine.Audio;

/// <summary>A source that belongs to a <see cref="SoundGroup"/> and is heard through its controls and its bus.</summary>
public sealed class SoundVariation : SoundSource
{
    private SoundGroup? _group;
    private SoundRequest _request;
    private float _delayLeft;
    private Fader _exit = new(1);

    public SoundVariation() => PlayOnEnable = false;

    internal bool IsBusy => IsPlaying || _delayLeft > 0;

    private protected override float MixVolume
    {
        get
        {
            var world = Services.Get<AudioWorld>();
            float bus = Bus?.Level(world.AnyBusSoloed) ?? (world.AnyBusSoloed ? 0 : 1);
            return _group is null ? 1 : _request.Volume * _exit.Value * _group.Controls.Level(world.AnyGroupSoloed) * bus * world.MasterVolume;
        }
    }

    /// <summary>
    /// The division cancels the variation's own pitch: a request for 1.5 over an own pitch of 1.2
    /// gives 1.25, and 1.25 * 1.2 is 1.5.
    /// </summary>
    private protected override float MixPitch => _request.Pitch is { } pitch and > 0 ? pitch / Pitch : 1;

    private protected override bool IsHeld => Paused || _group?.Controls.Paused == true || Bus?.Paused == true;

    private SoundBus? Bus => Mixer.FindBus(_group?.Bus);

    internal void Begin(SoundGroup group, in SoundRequest request)
    {
        Stop();
        (_group, _request, _delayLeft, _exit) = (group, request, request.Delay, new Fader(1));
        var place = request.AttachedTo?.Position ?? request.At;
        Positional = place.HasValue;
        Transform.Position = place ?? Transform.Position;
        if (_delayLeft <= 0)
        {
            Play();
        }
    }

    internal void FadeOut(float seconds)
    {
        _delayLeft = 0;
        _exit.Start(0, seconds);
        if (seconds <= 0)
        {
            Stop();
        }
    }

    internal override void Advance(float seconds)
    {
        if (!IsBusy)
        {
            return;
        }

        if (_request.AttachedTo.Alive() is { } carrier)
        {
            Transform.Position = carrier.Position;
        }

        _exit.Advance(seconds);
        base.Advance(seconds);
        if (_exit.Value == 0)
        {
            Stop();
        }
        else if (_delayLeft > 0 && !IsHeld && (_delayLeft -= seconds + 1e-6f) <= 0)
        {
            // A delay of 0.05 in steps of 0.02 leaves 0.03, then 0.01, and the third step starts
            // the sound.
            Play();
        }
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // Otherwise IsBusy would stay true and the waiting sound could start later.
        _delayLeft = 0;
    }
}
