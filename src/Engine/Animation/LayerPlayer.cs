namespace Engine.Animation;

/// <summary>One layer's state machine as it runs for one animator.</summary>
internal sealed class LayerPlayer(AnimatorLayer layer, ChannelTable table, double[] values)
{
    // Transitions without a blend may follow each other in one step, but not in a circle for ever.
    private const int MostTransitionsInAStep = 8;
    private const float Tolerance = 1e-5f;

    private readonly Pose _pose = new(table);
    private Pose? _frozen;
    private Playback _current;
    private Playback _next;
    private float _blendLength;
    private float _blendElapsed;
    private bool _blendsFromFrozen;
    private bool _justPlayed;

    public AnimatorLayer Layer => layer;

    public float Weight => layer.Weight;

    /// <summary>The slots of the layer's mask on the bound skeleton.</summary>
    public bool[]? Mask { get; set; }

    public bool IsInTransition => _next.State is not null;

    public StateInfo Current => _current.Describe(values);

    public StateInfo Next => _next.Describe(values);

    /// <summary>Root motion of the last step, in the figure's own axes.</summary>
    public Vector3 Travel { get; private set; }

    private float NextShare => !IsInTransition ? 0 : _blendLength > 0 ? Maths.Clamp01(_blendElapsed / _blendLength) : 1;

    public void Restart()
    {
        Enter(new Playback(layer.States[0], 0));
        _justPlayed = false;
    }

    /// <summary>Without a time, a state that already plays goes on; only a blend away from it is called off.</summary>
    public void Play(AnimatorState state, float? time)
    {
        Enter(time is null && _current.State == state ? _current
            : time is null && _next.State == state ? _next
            : new Playback(state, time ?? 0));
        _justPlayed = true;
    }

    /// <summary>Without a time, a state that already plays or is being blended to is left alone.</summary>
    public void CrossFade(AnimatorState state, float seconds, float? time)
    {
        if (time is not null || state != (_next.State ?? _current.State))
        {
            BeginBlend(new Playback(state, time ?? 0), seconds);
        }
    }

    /// <summary>
    /// Transitions are tested before the step, so that a parameter set in this frame shows in it, and again after it,
    /// so that no frame sees a state at rest whose way out is already open.
    /// </summary>
    public void Step(float seconds)
    {
        TakeTransition();
        _current.Advance(seconds, values);
        Travel = _current.Travel(values);
        if (IsInTransition)
        {
            _next.Advance(seconds, values);
            _blendElapsed += seconds;
            Travel = Vector3.Lerp(Travel, _next.Travel(values), NextShare);
        }

        // Whoever has played a state must find it current in the next frame, however short the blend out of it.
        for (int taken = 0; taken < MostTransitionsInAStep && !_justPlayed; taken++)
        {
            if (IsInTransition && _blendElapsed >= _blendLength - Tolerance)
            {
                Enter(_next);
            }

            if (IsInTransition || !TakeTransition())
            {
                break;
            }
        }

        _justPlayed &= seconds == 0;
    }

    public Pose Sample()
    {
        float share = NextShare;
        _pose.Clear();
        if (_blendsFromFrozen)
        {
            _pose.Add(_frozen!, 1 - share);
        }
        else
        {
            _current.State!.AddTo(_pose, values, _current.Time, 1 - share);
        }

        _next.State?.AddTo(_pose, values, _next.Time, share);
        return _pose;
    }

    private void Enter(Playback playback) => (_current, _next, _blendsFromFrozen) = (playback, default, false);

    private void BeginBlend(Playback target, float seconds)
    {
        // A redirected blend goes on from the mixture that shows now; going back to the pure source would jerk.
        if (IsInTransition)
        {
            var shown = Sample();
            _frozen ??= new Pose(table);
            _frozen.Clear();
            _frozen.Add(shown, 1);
            _blendsFromFrozen = true;
        }

        (_next, _blendLength, _blendElapsed) = (target, seconds, 0);
    }

    /// <summary>Those from any state come first, and only they can redirect a running blend.</summary>
    private bool TakeTransition()
    {
        var aim = _next.State ?? _current.State;
        foreach (var transition in layer.FromAnyState)
        {
            if ((transition.Restarts || layer.States[transition.To] != aim) && TryTake(transition))
            {
                return true;
            }
        }

        foreach (var transition in IsInTransition ? [] : _current.State!.Transitions)
        {
            if (TryTake(transition))
            {
                return true;
            }
        }

        return false;
    }

    private bool TryTake(Transition transition)
    {
        bool taken = transition.TryTake(_current, values);
        if (taken)
        {
            BeginBlend(new Playback(layer.States[transition.To], transition.Offset), transition.Blend);
        }

        return taken;
    }
}
