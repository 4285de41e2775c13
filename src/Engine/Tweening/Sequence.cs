namespace Engine.Tweening;

/// <summary>Tweens on one time line. It ends silently when its owner, or the target of any of its tweens, is destroyed.</summary>
public sealed class Sequence(EngineObject? owner = null) : Tween(owner, 0)
{
    // By start time, so that a tween has written its end value before the next one reads its start value.
    private readonly List<(float At, Tween Tween)> _members = [];
    private float _lastAppendedAt;

    internal override bool HasLostTarget => base.HasLostTarget || _members.Exists(static member => member.Tween.HasLostTarget);

    /// <summary>After everything so far. The tween's delay lengthens the sequence.</summary>
    public Sequence Append(Tween tween) => Insert(_lastAppendedAt = Duration, tween);

    /// <summary>Beside the tween that was appended last.</summary>
    public Sequence Join(Tween tween) => Insert(_lastAppendedAt, tween);

    public Sequence Pause(float seconds)
    {
        _lastAppendedAt = Duration;
        Duration += MathF.Max(0, seconds);
        return this;
    }

    public Sequence Insert(float at, Tween tween)
    {
        if (tween.Sequence is not null || tween == this)
        {
            throw new ArgumentException("A tween can be part of one other sequence only.", nameof(tween));
        }

        tween.Sequence = this;
        float start = at + tween.Delay;
        _members.Insert(_members.FindLastIndex(member => member.At + member.Tween.Delay <= start) + 1, (at, tween));
        Duration = MathF.Max(Duration, start + tween.Duration);
        return this;
    }

    public override void Kill()
    {
        base.Kill();
        _members.ForEach(static member => member.Tween.Kill());
    }

    private protected override void Begin()
    {
    }

    private protected override void Write(float progress)
    {
        float time = progress < 1 ? progress * Duration : float.PositiveInfinity;
        for (int i = 0; i < _members.Count; i++)
        {
            _members[i].Tween.AdvanceTo(time - _members[i].At);
        }
    }
}
