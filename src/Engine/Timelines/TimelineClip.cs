using Engine.Content;

namespace Engine.Timelines;

/// <summary>Something that happens to an actor for a stretch of a timeline. Files name the class and set its public members.</summary>
public abstract class TimelineClip
{
    public float Start { get; set; }

    public virtual float Length { get; set; } = 1;

    public float End => Start + Length;

    /// <summary>What tools show on it.</summary>
    public virtual string Label => GetType().Name;

    public Timeline Timeline { get; private set; } = null!;

    public Node Actor { get; private set; } = null!;

    /// <summary>-1 before it, 0 inside it, 1 after it.</summary>
    internal int Side { get; private set; }

    public override string ToString() => $"{Label} of {Timeline}";

    internal void Rewind(Timeline timeline, Node actor) => (Timeline, Actor, Side) = (timeline, actor, -1);

    /// <summary>Crosses one of its two borders. A clip that a long frame jumps over is therefore entered and left all the same.</summary>
    internal void Cross(int direction)
    {
        Side += direction;
        if (Side != 0)
        {
            Show(Side > 0 ? End : Start);
        }

        Run((Side, direction) switch
        {
            (0, > 0) => static clip => clip.OnEnter(),
            (0, _) => static clip => clip.OnEnterBackwards(),
            (_, > 0) => static clip => clip.OnLeave(),
            _ => static clip => clip.OnLeaveBackwards(),
        });
    }

    internal void Show(float time)
    {
        if (Actor.IsAlive())
        {
            Guard.Run(this, this, Length > 0 ? Maths.Clamp01((time - Start) / Length) : 1, static (clip, share) => clip.OnProgress(share));
        }
    }

    /// <summary>For the content builder: throws an error of <paramref name="written"/> when it cannot work on this actor.</summary>
    protected internal virtual void Check(Node actor, DataNode written)
    {
    }

    protected virtual void OnEnter()
    {
    }

    /// <summary>In every frame inside it, and with 1 just before it is left.</summary>
    protected virtual void OnProgress(float share)
    {
    }

    /// <summary>Also when the timeline is stopped inside it.</summary>
    protected virtual void OnLeave()
    {
    }

    protected virtual void OnEnterBackwards()
    {
    }

    protected virtual void OnLeaveBackwards()
    {
    }

    private void Run(Action<TimelineClip> hook)
    {
        if (Actor.IsAlive())
        {
            Guard.Run(this, this, hook);
        }
    }
}
