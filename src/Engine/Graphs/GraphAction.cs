using Engine.Animation;

namespace Engine.Graphs;

/// <summary>
/// One thing that a state does. Graph files name the class and set its public members; its other fields are its own
/// in each machine, and keep their values from one entry to the next.
/// </summary>
public abstract class GraphAction
{
    /// <summary>Looked at when the state is entered.</summary>
    public bool Enabled { get; set; } = true;

    public StateMachine Machine { get; private set; } = null!;

    public Node Owner => Machine.Node;

    /// <summary>The name of the state that holds it.</summary>
    public string OwnState { get; private set; } = "";

    public bool IsFinished { get; private set; }

    /// <summary>Its enter hook has run, so its exit hook is owed.</summary>
    internal bool IsEntered { get; private set; }

    /// <summary>No more frames for this action; when all of a state are finished, it gets <see cref="Graph.Finished"/>.</summary>
    public void Finish()
    {
        if (IsEntered && !IsFinished)
        {
            IsFinished = true;
            Machine.OnActionFinished();
        }
    }

    public override string ToString() => $"{GetType().Name} of {Machine}";

    internal void SetDefaults() => OnDefaults();

    internal void Attach(StateMachine machine, string state) => (Machine, OwnState) = (machine, state);

    internal void Run(ActionHook hook)
    {
        switch (hook)
        {
            case ActionHook.Initialize:
                OnInitialize();
                break;
            case ActionHook.Enter when Enabled:
                (IsEntered, IsFinished) = (true, false);
                OnEnter();
                break;
            case ActionHook.Frame when IsEntered && !IsFinished:
                OnFrame();
                break;
            case ActionHook.LateFrame when IsEntered && !IsFinished:
                OnLateFrame();
                break;
            case ActionHook.Exit when IsEntered:
                IsEntered = false;
                OnExit();
                break;
        }
    }

    /// <summary>Inside a hook the machine switches when the hook returns, by the last event that has a transition.</summary>
    protected void Send(GraphEvent graphEvent) => Machine.Send(graphEvent);

    /// <summary>The parameter's node, or the owner where the graph names none.</summary>
    protected Node? NodeOrOwner(Parameter<Node?>? node) => node is { IsSet: true } ? node.Value.Alive() : Owner;

    /// <summary>Before the graph file's values are read.</summary>
    protected virtual void OnDefaults()
    {
    }

    /// <summary>Once for all actions of all states, before the machine first starts this graph.</summary>
    protected virtual void OnInitialize()
    {
    }

    protected virtual void OnEnter()
    {
    }

    protected virtual void OnFrame()
    {
    }

    protected virtual void OnLateFrame()
    {
    }

    /// <summary>Also after <see cref="Finish"/>, and when the machine is switched off.</summary>
    protected virtual void OnExit()
    {
    }
}

internal enum ActionHook
{
    Initialize,
    Enter,
    Frame,
    LateFrame,
    Exit,
}

/// <summary>Passes a node's animation-move hook on to actions. While it is on the node, the engine applies no root motion.</summary>
public sealed class AnimationMoveRelay : Component, IAnimationMoveListener
{
    public event Action<Animator>? Moved;

    void IAnimationMoveListener.OnAnimationMove(Animator animator) => Guard.Raise(Moved, animator);
}
