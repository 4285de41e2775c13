namespace Engine;

/// <summary>
/// A piece of data or behaviour on a node. Override the hooks that you need and call the base first;
/// one that no class overrides costs nothing. Every hook is guarded: its exception is logged and goes no further.
/// </summary>
public abstract partial class Component : EngineObject
{
    public Node Node { get; private set; } = null!;

    public Transform Transform => Node.Transform;

    /// <summary>The node's name.</summary>
    [Transient]
    public sealed override string Name
    {
        get => Node?.Name ?? "";
        set => Node.Name = value;
    }

    public bool Enabled
    {
        get;
        set
        {
            field = value;
            if (IsCreated)
            {
                RunDueHooks();
            }
        }
    } = true;

    public bool IsActiveAndEnabled => Enabled && !IsDestroyed && Node is { ActiveInHierarchy: true };

    /// <summary>Within a phase, hooks run by this key and then in the order of creation. It must not change.</summary>
    protected virtual int HookOrder => 0;

    public T? GetComponent<T>() where T : class => Node.GetComponent<T>();

    /// <summary>Runs the first step inside the call. The routine ends with this component, or when the node is deactivated.</summary>
    public Routine StartRoutine(IEnumerator<Wait> steps) => Services.Get<RoutineRunner>().Start(this, steps);

    public void StopRoutines() => RoutineGeneration++;

    /// <summary>Calls after scaled seconds, also while the node is inactive, unless this component is gone by then.</summary>
    public void CallLater(float seconds, Action call) => Services.Get<DelayedCalls>().Add(this, seconds, call);

    public void CancelDelayedCalls() => Services.Get<DelayedCalls>().Cancel(this);

    /// <summary>Once, when the node is first active. A template's whole copy is built and filled by then.</summary>
    protected virtual void OnCreate()
    {
    }

    protected virtual void OnEnable()
    {
    }

    /// <summary>Once, before the first fixed, frame or late hook, and never inside the call that added the component.</summary>
    protected virtual void OnStart()
    {
    }

    protected virtual void OnFixedStep()
    {
    }

    protected virtual void OnFrame()
    {
    }

    /// <summary>After animators have moved everything.</summary>
    protected virtual void OnLateFrame()
    {
    }

    /// <summary>Draws developer tools over the finished picture.</summary>
    protected virtual void OnImmediateGui()
    {
    }

    protected virtual void OnDisable()
    {
    }

    /// <summary>Only after <see cref="OnCreate"/>. Everything that dies with it is still present.</summary>
    protected virtual void OnDestroy()
    {
    }

    /// <summary>The window was minimised or restored.</summary>
    protected virtual void OnPause(bool paused)
    {
    }

    /// <summary>The program ends; destroy hooks follow.</summary>
    protected virtual void OnQuit()
    {
    }
}
