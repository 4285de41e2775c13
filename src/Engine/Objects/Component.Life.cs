/*
 * Drives a component through its life: attached, created, enabled and disabled any number of
 * times, then ended. RunDueHooks compares the state of node and component with the hooks that have
 * already run, and runs those that are missing; it may be called again at any time, even from
 * inside a hook. Enabling also works out Due and enters the component with the HookScheduler,
 * whose phases come back through Run. The flags are set before the hook they belong to, which
 * keeps nested calls from running it twice.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

public abstract partial class Component
{
    /// <summary>
    /// The hooks are protected, so NonPublic is needed to find them.
    /// </summary>
    private const BindingFlags AnyInstanceMember = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public;

    /// <summary>
    /// Reflection runs once per class; later components of that class reuse the result.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, Hooks> OverriddenByType = new();

    private static readonly (Hooks Hook, string Method)[] HookMethods =
    [
        (Hooks.Start, nameof(OnStart)),
        (Hooks.FixedStep, nameof(OnFixedStep)),
        (Hooks.Frame, nameof(OnFrame)),
        (Hooks.LateFrame, nameof(OnLateFrame)),
        (Hooks.ImmediateGui, nameof(OnImmediateGui)),
    ];

    private bool _creating;
    /// <summary>
    /// OnEnable has begun and its OnDisable is still owed.
    /// </summary>
    private bool _enableHookRan;

    /// <summary>The creation hook has begun.</summary>
    public bool IsCreated { get; private set; }

    /// <summary>The scheduled hooks that the class overrides; <see cref="Hooks.Start"/> is taken out once it has run.</summary>
    internal Hooks Wanted { get; private set; }

    /// <summary>The hooks that may run now.</summary>
    internal Hooks Due { get; private set; }

    /// <summary>The hook lists that hold this component. They drop it lazily.</summary>
    internal Hooks Listed { get; set; }

    /// <summary>Order key in the high half, serial number of creation in the low half.</summary>
    internal long SortKey { get; private set; }

    /// <summary>Routines of an earlier generation have been stopped.</summary>
    internal int RoutineGeneration { get; private set; }

    /// <summary>
    /// Set before the last hooks run, whereas IsDestroyed follows after them.
    /// </summary>
    internal bool HasEnded { get; private set; }

    public override void DestroyImmediate()
    {
        if (HasEnded)
        {
            return;
        }

        // The last hooks still need the node and a component that counts as alive, so marking and
        // removal come after them.
        RunLastHooks();
        MarkDestroyed();
        Node?.Remove(this);
    }

    /// <summary>
    /// Runs before the node lists the component, so a throw here leaves that list unchanged.
    /// </summary>
    internal void Attach(Node node)
    {
        if (Node is not null)
        {
            throw new InvalidOperationException($"{this} is on a node already.");
        }

        Node = node;
        OnAttached();
    }

    /// <summary>It has its node now, which may be dormant or inactive.</summary>
    private protected virtual void OnAttached()
    {
    }

    internal void RunDueHooks()
    {
        // Only an inactive node stops routines; disabling the component does not. Creation does
        // not wait for Enabled either.
        if (!Node.ActiveInHierarchy)
        {
            StopRoutines();
        }
        else if (!IsCreated && !IsDoomed && !HasEnded)
        {
            RunCreate();
        }

        // A creation hook that switches its own component on must end before the enable hook begins.
        bool on = IsCreated && !_creating && Enabled && Node.ActiveInHierarchy;
        if (!on)
        {
            RunLastDisable();
        }
        else if (!_enableHookRan && !IsDoomed && !HasEnded && !Node.IsDying)
        {
            _enableHookRan = true;
            // Before the hook: if OnEnable switches the component off, RunLastDisable clears Due,
            // and scheduling afterwards would fill it again.
            Schedule();
            Guard.Run(this, this, static component => component.OnEnable());
        }
    }

    internal void RunLastDisable()
    {
        if (_enableHookRan)
        {
            _enableHookRan = false;
            Due = Hooks.None;
            Guard.Run(this, this, static component => component.OnDisable());
        }
    }

    internal void RunLastHooks()
    {
        // From here on RunDueHooks neither creates nor enables, and a nested DestroyImmediate
        // returns at once.
        HasEnded = true;
        RunLastDisable();
        if (IsCreated)
        {
            Guard.Run(this, this, static component => component.OnDestroy());
        }
    }

    internal void MarkDestroyed() => IsDestroyed = true;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void Run(Hooks hook)
    {
        switch (hook)
        {
            case Hooks.Frame:
                OnFrame();
                break;
            case Hooks.LateFrame:
                OnLateFrame();
                break;
            case Hooks.FixedStep:
                OnFixedStep();
                break;
            case Hooks.ImmediateGui:
                OnImmediateGui();
                break;
            default:
                RunStart();
                break;
        }
    }

    internal void RunPause(bool paused) => Guard.Run(this, this, paused, static (component, paused) => component.OnPause(paused));

    internal void RunQuit() => Guard.Run(this, this, static component => component.OnQuit());

    /// <summary>
    /// Stops the scheduled hooks at once; OnDisable and OnDestroy still follow when it is
    /// destroyed.
    /// </summary>
    private protected override void OnDoomed() => Due = Hooks.None;

    /// <summary>
    /// GetMethod finds the most derived version, so an override in any class between counts too.
    /// </summary>
    private static Hooks FindOverridden(Type type) => HookMethods
        .Where(entry => type.GetMethod(entry.Method, AnyInstanceMember, [])!.DeclaringType != typeof(Component))
        .Aggregate(Hooks.None, (hooks, entry) => hooks | entry.Hook);

    private void RunCreate()
    {
        IsCreated = true;
        Wanted = OverriddenByType.GetOrAdd(GetType(), FindOverridden);
        // Order -1 with serial 5 gives -4294967291 and sorts before order 0 with serial 1, which
        // gives 1.
        SortKey = ((long)HookOrder << 32) | Services.Get<HookScheduler>().NextSerial();
        _creating = true;
        Guard.Run(this, this, static component => component.OnCreate());
        _creating = false;
    }

    private void RunStart()
    {
        // Taken out first, so that OnStart never runs again, even if it throws or the component is
        // enabled anew.
        Wanted &= ~Hooks.Start;
        Schedule();
        OnStart();
    }

    private void Schedule()
    {
        // Start holds back the rest: Start and Frame wanted makes only Start due, and Frame
        // follows once RunStart has removed Start.
        Due = (Wanted & Hooks.Start) != 0 ? Hooks.Start : Wanted;
        // Lists that still hold the component from an earlier enabling need no second entry.
        if ((Due & ~Listed) != 0)
        {
            Services.Get<HookScheduler>().Add(this);
        }
    }
}
