namespace Engine.Audio;

/// <summary>Plays one clip at a time, on unscaled time, with or without a sound device. Disabled, it is silent.</summary>
public class SoundSource : Component
{
    private Voice? _voice;
    private float _played;
    private Fader _entry = new(1);

    /// <summary>Setting another one stops what plays.</summary>
    public AudioClip? Clip
    {
        get;
        set
        {
            if (value != field)
            {
                Stop();
                field = value;
            }
        }
    }

    public bool Loop { get; set; }

    public float Volume { get; set => field = Maths.Clamp01(value); } = 1;

    /// <summary>The speed of playing; 1 is as recorded.</summary>
    public float Pitch { get; set => field = Math.Clamp(value, 0.01f, 8); } = 1;

    /// <summary>Enabling it, or activating its node, starts the clip from the beginning.</summary>
    public bool PlayOnEnable { get; set; } = true;

    /// <summary>Heard from where its node stands, by the <see cref="SoundListener"/>.</summary>
    public bool Positional { get; set; }

    /// <summary>Seconds over which it comes in and dies away; a change of clip is then a cross-fade.</summary>
    public float Fade { get; set; }

    [Transient]
    public bool Paused { get; set; }

    /// <summary>Also while it is paused.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>How loud it sounds now, before its distance counts.</summary>
    public float Loudness => IsPlaying && !IsHeld ? Volume * MixVolume * _entry.Value * (Clip?.Volume ?? 0) : 0;

    /// <summary>Seconds until the clip's end.</summary>
    public float Remaining => IsPlaying ? (Clip!.Length - _played) / (Pitch * MixPitch) : 0;

    private protected virtual float MixVolume => 1;

    private protected virtual float MixPitch => 1;

    private protected virtual bool IsHeld => Paused;

    /// <summary>Plays a clip once at a point of the world, on a node that ends with it.</summary>
    public static void PlayAt(AudioClip? clip, Vector3 position, float volume = 1)
    {
        if (clip.IsAlive())
        {
            var node = new Node(clip.Name) { Transform = { Position = position } };
            node.Add(new OneShot { Clip = clip, Volume = volume, Positional = true });
        }
    }

    /// <summary>From the beginning. Without a clip, or while disabled, nothing happens.</summary>
    public void Play()
    {
        Stop();
        if (!Clip.IsAlive() || !IsActiveAndEnabled)
        {
            return;
        }

        (IsPlaying, _played, _entry) = (true, 0, new Fader(0));
        _entry.Start(1, Fade);
        if (Services.Find<SoundOutput>() is { } output)
        {
            _voice = new Voice(Clip);
            Steer();
            output.Start(_voice);
        }
    }

    public void Stop() => Silence(Fade);

    internal virtual void Advance(float seconds)
    {
        if (IsPlaying && !Clip.IsAlive())
        {
            Silence(0);
        }

        if (IsPlaying && !IsHeld)
        {
            _entry.Advance(seconds);
            _played += seconds * Pitch * MixPitch;
            _played = Loop ? _played % Clip!.Length : _played;

            // The device lags a little behind the clock, so the voice is left to end by itself.
            IsPlaying = _played < Clip!.Length;
        }

        Steer();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Services.Get<AudioWorld>().Sources.Add(this);
        if (PlayOnEnable)
        {
            Play();
        }
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Services.Get<AudioWorld>().Sources.Remove(this);
        Silence(IsDoomed || Node.IsDying ? Fade : 0);
    }

    private void Silence(float fadeOut)
    {
        _voice?.End(fadeOut);
        (_voice, IsPlaying) = (null, false);
    }

    private void Steer()
    {
        if (IsPlaying)
        {
            _voice?.Steer(Loudness * (Positional ? SoundListener.GainFor(Transform.Position) : Vector2.One), Pitch * MixPitch, Loop, IsHeld);
        }
    }

    private sealed class OneShot : SoundSource
    {
        internal override void Advance(float seconds)
        {
            base.Advance(seconds);
            if (!IsPlaying)
            {
                Node.Destroy();
            }
        }
    }
}
