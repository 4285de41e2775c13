/*
 * Plays the clips of a script on actors found from the component's node. Play clones the script's
 * clips, binds them to their actors and seeks to 0; from then on a shared Player advances each
 * active timeline once a frame. Seek does the real work: it sets the position, lets NextBorder
 * choose one clip border at a time to cross, then shows progress on the clips it ends up inside.
 * Clip hooks and the finished callback may call back into the timeline, so state is settled before
 * they run and loops recheck it afterwards.
 */
using Engine.Content;

namespace Engine.Timelines;

/// <summary>Plays a <see cref="TimelineScript"/> on unscaled time, so that it also runs while the game is frozen.</summary>
public sealed class Timeline : Component, IChecksItself
{
    /// <summary>
    /// The clones last as long as the script stays the same, so playing again reuses them and only
    /// rewinds them.
    /// </summary>
    private (TimelineScript? Of, TimelineClip[][] Tracks) _copy = (null, []);
    private TimelineClip[] _clips = [];
    private Action? _finished;
    /// <summary>
    /// Counts calls of Play that took effect. Loops that call hooks compare it with the value they
    /// began with, and so notice a stop followed by a new start, which IsActive alone would hide.
    /// </summary>
    private int _run;

    public TimelineScript? Script { get; set; }

    public bool IsActive { get; private set; }

    /// <summary>Seconds since its beginning.</summary>
    public float Position { get; private set; }

    /// <summary>From the beginning. <paramref name="finished"/> runs at the natural end, or inside <see cref="Stop"/>.</summary>
    public void Play(Action? finished = null)
    {
        if (IsActive)
        {
            Log.Warning($"{this} is playing already.");
            return;
        }

        (_clips, _finished, IsActive) = ([.. Cast()], finished, true);
        _run++;
        Services.Get<Player>().Playing.Add(this);
        Seek(0);
    }

    /// <summary>Leaves the running clips and skips those still to come.</summary>
    public void Stop()
    {
        if (!IsActive)
        {
            Log.Warning($"{this} is not playing and cannot be stopped.");
            return;
        }

        // Taken before Halt clears it, and run after, when IsActive is false, so the callback can
        // call Play again.
        var finished = _finished;
        Halt();
        Guard.Run(this, finished);
    }

    /// <summary>Moves a playing timeline forwards or backwards; clips are entered and left in the order of their times.</summary>
    public void Seek(float position)
    {
        int run = _run;
        Position = position;
        // The border is looked up anew after each crossing, because a hook may have moved
        // Position, stopped the timeline or restarted it.
        while (IsActive && run == _run && NextBorder() is ({ } clip, var direction))
        {
            clip.Cross(direction);
        }

        foreach (var clip in _clips)
        {
            if (IsActive && run == _run && clip.Side == 0)
            {
                clip.Show(Position);
            }
        }
    }

    void IChecksItself.Check(DataNode data)
    {
        foreach (var track in Script?.Tracks.Where(track => !track.IsOutside) ?? [])
        {
            var actor = track.FindActor(Node) ?? throw track.Actor.Error($"\"{Name}\" of {data.File} has no actor {track.Actor}.");
            // A track's clips were read from these items in the same order, so an error can point
            // at the clip's own data.
            foreach (var (clip, written) in track.Clips.Zip(track.Written.Items))
            {
                clip.Check(actor, written);
            }
        }
    }

    protected override void OnDestroy() => Halt();

    private IEnumerable<TimelineClip> Cast()
    {
        var tracks = Script?.Tracks ?? [];
        _copy = _copy.Of == Script ? _copy : (Script, [.. tracks.Select(track => Copier.Clone(track.Clips))]);
        foreach (var (track, clips) in tracks.Zip(_copy.Tracks))
        {
            if (track.FindActor(Node) is not { } actor)
            {
                Log.Error($"{this} has no actor {track.Actor}.");
                continue;
            }

            foreach (var clip in clips)
            {
                clip.Rewind(this, actor);
                yield return clip;
            }
        }
    }

    // The border that time passes first. At one moment a clip is left before the next is entered.
    private (TimelineClip? Clip, int Direction) NextBorder()
    {
        (TimelineClip? Clip, int Direction, (float, bool) Order) next = default;
        foreach (var clip in _clips)
        {
            // A clip holds its start but not its end. At position 5 a clip from 2 to 4 with Side
            // -1 belongs at 1, so it goes forwards, first over 2 and then, from Side 0, over 4.
            int direction = Math.Sign((Position < clip.Start ? -1 : Position < clip.End ? 0 : 1) - clip.Side);
            // Times are negated when going backwards, so that the smallest order is the latest
            // border. False sorts before true, which puts leaving first.
            var order = (direction * (2 * clip.Side + direction < 0 ? clip.Start : clip.End), clip.Side != 0);
            if (direction != 0 && (next.Clip is null || order.CompareTo(next.Order) < 0))
            {
                next = (clip, direction, order);
            }
        }

        return (next.Clip, next.Direction);
    }

    private void Halt()
    {
        (IsActive, _finished) = (false, null);
        Services.Get<Player>().Playing.Remove(this);
        foreach (var clip in _clips.Where(clip => clip.Side == 0))
        {
            clip.Cross(1);
        }
    }

    private void Advance()
    {
        int run = _run;
        float length = Script?.Length ?? 0;
        // Stopping exactly at the length lets clips that end there be left in order before Stop
        // runs.
        Seek(MathF.Min(Position + Time.UnscaledDelta, length));
        if (IsActive && run == _run && Position >= length)
        {
            Stop();
        }
    }

    private sealed class Player
    {
        public Player() => Frame.On(FramePhase.Timelines, Advance);

        public List<Timeline> Playing { get; } = [];

        private void Advance()
        {
            using var _ = ListPool<Timeline>.Rent(out var playing);
            // Hooks may start or stop timelines, which changes Playing, so the loop walks a copy
            // and asks each one whether it is still active.
            playing.AddRange(Playing);
            foreach (var timeline in playing)
            {
                if (timeline.IsActive)
                {
                    timeline.Advance();
                }
            }
        }
    }
}
