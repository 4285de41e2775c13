namespace Engine.Tweening;

/// <summary>Steps the tweens in the order of their creation, so that the newest writer of a value wins.</summary>
internal sealed class TweenRunner
{
    private readonly List<Tween> _tweens = [];
    private readonly Dictionary<(EngineObject?, TweenChannel), Tween> _holders = [];
    private int _firstNewcomer;

    public TweenRunner() => Frame.On(FramePhase.Tweens, Step);

    public void Add(Tween tween) => _tweens.Add(tween);

    public void Claim(Tween tween)
    {
        if (tween.Channel == TweenChannel.None || !tween.IsRunning)
        {
            return;
        }

        if (_holders.TryGetValue((tween.Target, tween.Channel), out var older) && older != tween)
        {
            tween.Replace(older);
        }

        _holders[(tween.Target, tween.Channel)] = tween;
    }

    public void Release(Tween tween)
    {
        if (_holders.GetValueOrDefault((tween.Target, tween.Channel)) == tween)
        {
            _holders.Remove((tween.Target, tween.Channel));
        }
    }

    private void Step()
    {
        // Only now is it known which newcomers stand alone; those in a sequence claim their channel when their turn comes.
        int count = _tweens.Count;
        for (int i = _firstNewcomer; i < count; i++)
        {
            if (_tweens[i].Sequence is null)
            {
                Claim(_tweens[i]);
            }
        }

        int kept = 0;
        for (int i = 0; i < count; i++)
        {
            var tween = _tweens[i];
            if (tween.Sequence is null)
            {
                tween.AdvanceTo(tween.Elapsed += tween.UsesRealTime ? Time.UnscaledDelta : Time.Delta);
                if (tween.IsRunning)
                {
                    _tweens[kept++] = tween;
                }
            }
        }

        _tweens.RemoveRange(kept, count - kept);
        _firstNewcomer = kept;
    }
}
