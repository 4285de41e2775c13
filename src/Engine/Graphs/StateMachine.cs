using Engine.Content;

namespace Engine.Graphs;

/// <summary>Runs a <see cref="Graphs.Graph"/> while it is enabled. Every enabling begins at the start state.</summary>
public sealed class StateMachine : Component
{
    /// <summary>More switches than this without a frame between them are an endless chain.</summary>
    private const int MostSwitchesAtOnce = 1000;

    private GraphBody? _body;
    private GraphBody? _initialized;
    private GraphState? _state;
    private GraphState? _next;
    private bool _running;
    private bool _restarting;
    private bool _mustLeave;
    private bool _finishSent;
    private ActionHook? _inHook;

    /// <summary>The graph as it was set. Setting another restarts a running machine with it.</summary>
    public Graph? Graph
    {
        get;
        set
        {
            if (value != field)
            {
                (field, _body) = (value, null);
                Restart();
            }
        }
    }

    /// <summary>Empty while it does not run.</summary>
    public string StateName => _state?.Name ?? "";

    public float TimeInState { get; private set; }

    public float RealTimeInState { get; private set; }

    private GraphBody? Body => _body ??= Graph.Alive() is { } graph ? Copier.Clone(graph.Body) : null;

    /// <summary>A variable of all machines, made on first use.</summary>
    public static Parameter<T> SharedVariable<T>(string name)
    {
        var all = Services.Get<SharedVariables>().ByName;
        return (Parameter<T>)(all.GetValueOrDefault((name, typeof(T))) ?? (all[(name, typeof(T))] = new Parameter<T>()));
    }

    /// <summary>This machine's variable of that name and type, if its graph has one.</summary>
    public Parameter<T>? Variable<T>(string name) => Body?.Variables.GetValueOrDefault(name) as Parameter<T>;

    /// <summary>From outside the actions' hooks, the switch is over when the call returns. An event without a transition does nothing.</summary>
    public void Send(GraphEvent graphEvent)
    {
        // What is left of a hook after it has restarted the machine belongs to the run before.
        bool listening = _running && !_restarting && !IsDoomed && _inHook is not (ActionHook.Exit or ActionHook.Initialize);
        if (listening && _state is not null && graphEvent.Name is { } name
            && (_state.Transitions.TryGetValue(name, out int target) || _body!.FromAnyState.TryGetValue(name, out target)))
        {
            LeaveFor(_body!.States[target]);
        }
    }

    public override string ToString() => $"{Name} ({Graph?.Name}, {StateName})";

    internal void OnActionFinished()
    {
        if (_inHook is null)
        {
            SendFinishedIfDone();
        }
    }

    protected override void OnEnable()
    {
        _running = true;
        Restart();
    }

    protected override void OnDisable()
    {
        _running = false;
        LeaveFor(null);
    }

    protected override void OnFrame()
    {
        TimeInState += Time.Delta;
        RealTimeInState += Time.UnscaledDelta;
        RunState(ActionHook.Frame);
        Settle();
    }

    protected override void OnLateFrame()
    {
        RunState(ActionHook.LateFrame);
        Settle();
    }

    private void Restart()
    {
        if (_running)
        {
            _restarting = true;
            LeaveFor(Body?.States[Body.Start]);
        }
    }

    private void LeaveFor(GraphState? next)
    {
        (_mustLeave, _next) = (true, next);
        if (_inHook is null)
        {
            Settle();
        }
    }

    private void Settle()
    {
        for (int switches = 0; _mustLeave; switches++)
        {
            (_mustLeave, _restarting) = (false, false);
            if (switches >= MostSwitchesAtOnce && _next is not null)
            {
                Log.Error($"{this} switches its state without end; it stays there.");
                return;
            }

            RunAll(_state?.Actions, ActionHook.Exit);
            _state = null;
            if (_next is not null && _initialized != _body)
            {
                Initialize(_initialized = _body!);
            }

            // Those hooks may have switched the machine off, or on anew.
            if (!_mustLeave && _next is not null)
            {
                (_state, _finishSent, TimeInState, RealTimeInState) = (_next, false, 0, 0);
                RunState(ActionHook.Enter);
            }
        }
    }

    private void Initialize(GraphBody body)
    {
        body.States.ForEach(state => Array.ForEach(state.Actions, action => action.Attach(this, state.Name)));
        RunAll([.. body.States.SelectMany(state => state.Actions)], ActionHook.Initialize);
    }

    // Leaves any switch to Settle, so that chains of states loop instead of nesting.
    private void RunState(ActionHook hook)
    {
        if (_state is not null)
        {
            RunAll(_state.Actions, hook);
            _inHook = hook;
            SendFinishedIfDone();
            _inHook = null;
        }
    }

    private void RunAll(ReadOnlySpan<GraphAction> actions, ActionHook hook)
    {
        _inHook = hook;
        foreach (var action in actions)
        {
            Guard.Run(action, action, hook, static (action, hook) => action.Run(hook));
            if (_mustLeave && hook is not (ActionHook.Exit or ActionHook.Initialize))
            {
                break;
            }
        }

        _inHook = null;
    }

    private void SendFinishedIfDone()
    {
        if (!_mustLeave && !_finishSent && _state is not null && Array.TrueForAll(_state.Actions, static a => !a.IsEntered || a.IsFinished))
        {
            _finishSent = true;
            Send(Graph.Finished);
        }
    }

    private sealed class SharedVariables
    {
        public Dictionary<(string, Type), object> ByName { get; } = [];
    }
}
