/*
 * Runs a volume duck as a small state machine. ProcessDucking stores the target and the times and
 * enters Attack; each Update then moves through PreSustain, Sustain and Release back to
 * NotDucking. The base class knows only timing and priority, while BusDucker and PlaylistDucker
 * supply the reading, the writing and the condition under which time passes.
 */
using Engine.Audio;

namespace Client.Presentation;

public enum DuckerType
{
    None,
    Bus,
    Playlist,
}

public enum DuckingMode
{
    NotDucking,
    Attack,
    PreSustain,
    Sustain,
    Release,
}

/// <summary>Turns one volume down, holds it, and brings it back to where it rests. Which volume that is, a derived class says.</summary>
public class AudioDucker
{
    private DuckingMode _duckingMode;
    /// <summary>
    /// Counts only while a duck runs; an idle ducker accepts any priority.
    /// </summary>
    private int _duckSourcePriority;
    private float _beginVolume = 1;
    private float _duckVolume = 1;
    private Phase _attack;
    private Phase _sustain;
    private Phase _release;

    public virtual DuckerType duckerType => DuckerType.None;

    /// <summary>The volume to return to.</summary>
    protected float OrgVolume { get; set; } = 1;

    /// <summary>A running duck of no greater priority starts anew, from the volume that it has reached.</summary>
    public void ProcessDucking(float volume, float attackTime, float sustainTime, float releaseTime, int priority)
    {
        // With a duck of priority 5 running, 5 or 7 restarts it and 3 is dropped.
        if (_duckingMode == DuckingMode.NotDucking || priority >= _duckSourcePriority)
        {
            (_duckingMode, _duckSourcePriority, _beginVolume, _duckVolume) = (DuckingMode.Attack, priority, GetCurrentVolume(), volume);
            (_attack, _sustain, _release) = (new(attackTime), new(sustainTime), new(releaseTime));
        }
    }

    /// <summary>
    /// Must be called once per frame, because each phase adds the frame's time to its timer.
    /// </summary>
    public void Update()
    {
        if (_duckingMode == DuckingMode.NotDucking || !Active())
        {
            return;
        }

        switch (_duckingMode)
        {
            case DuckingMode.Attack:
                // Written before the timer advances, so the first frame repeats the starting
                // volume. From 1 to 0.2 over 0.5 seconds, the volume at 0.25 seconds is 0.6.
                SetVolume(float.Lerp(_beginVolume, _duckVolume, _attack.Share));
                _duckingMode = _attack.Advance() ? DuckingMode.PreSustain : DuckingMode.Attack;
                break;
            // Lasts one frame and writes the exact target, which the last Attack step may have
            // missed. Sustain itself writes nothing, it only counts.
            case DuckingMode.PreSustain:
                SetVolume(_duckVolume);
                goto case DuckingMode.Sustain;
            case DuckingMode.Sustain:
                _duckingMode = _sustain.Advance() ? DuckingMode.Release : DuckingMode.Sustain;
                break;
            case DuckingMode.Release:
                float volume = float.Lerp(_duckVolume, OrgVolume, _release.Share);
                (_duckingMode, volume) = _release.Advance() ? (DuckingMode.NotDucking, OrgVolume) : (DuckingMode.Release, volume);
                // The last step writes OrgVolume itself, so no remainder of the interpolation
                // stays behind.
                SetVolume(volume);
                break;
        }
    }

    /// <summary>Takes the resting volume anew.</summary>
    public virtual void ResetProperties()
    {
    }

    /// <summary>While it is false, a running duck stands still.</summary>
    protected virtual bool Active() => true;

    protected virtual float GetCurrentVolume() => 0;

    protected virtual void SetVolume(float volume)
    {
    }

    /// <summary>
    /// A mutable struct: the fields that hold it must not become readonly, or Advance would count
    /// on a copy and the phase would not end.
    /// </summary>
    private struct Phase(float seconds)
    {
        private float _timer;

        /// <summary>
        /// A length of zero counts as complete, which also avoids dividing by zero.
        /// </summary>
        public readonly float Share => seconds > 0 ? _timer / seconds : 1;

        /// <summary>True once it is over.</summary>
        public bool Advance() => (_timer += Time.Delta) > seconds;
    }
}

public sealed class BusDucker : AudioDucker
{
    private readonly string _busName;

    public BusDucker(string busName)
    {
        _busName = busName;
        // Needs _busName, so it must stay after the assignment.
        ResetProperties();
    }

    public override DuckerType duckerType => DuckerType.Bus;

    /// <summary>
    /// Whatever volume the bus has at this moment becomes the one that a release returns to.
    /// </summary>
    public override void ResetProperties() => OrgVolume = GetCurrentVolume();

    protected override bool Active() => MixerVolumeController.Instance is { EnableSFX: true };

    protected override float GetCurrentVolume() => Mixer.BusVolume(_busName);

    protected override void SetVolume(float volume) => Mixer.FindBus(_busName)?.Volume = volume;
}

/// <summary>Ducks the mixer's playlists. The sound manager's own music is never ducked.</summary>
public sealed class PlaylistDucker : AudioDucker
{
    public override DuckerType duckerType => DuckerType.Playlist;

    /// <summary>
    /// This ducker moves a ratio, not a volume. MixerVolumeController multiplies it with the
    /// playlist switch, so 1 means not ducked.
    /// </summary>
    public override void ResetProperties() => OrgVolume = 1;

    protected override bool Active() => Mixer.Playlists.Count > 0 && MixerVolumeController.Instance is { EnablePlaylist: true };

    protected override float GetCurrentVolume() => MixerVolumeController.Instance?.PlaylistVolumeDuckRatio ?? 1;

    protected override void SetVolume(float volume) => MixerVolumeController.Instance?.PlaylistVolumeDuckRatio = volume;
}
