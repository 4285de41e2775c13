/*
 * Each frame OnFrame picks the state that counts, the target of a blend while one runs and
 * otherwise the current one, and compares it with the two hashes it keeps. For a new state,
 * LeaveFor first settles the old one: essential events not yet executed are made up for, then its
 * events are told of the exit. After that Fire runs the events whose moment lies between the share
 * last played and the present one. OnCreate has to run before this, since it finds the animator
 * and prepares the events. The content check goes over the same sets and throws on data that
 * cannot work.
 */
using Engine.Animation;
using Engine.Content;
using Engine.Physics;

namespace Client.Combat;

/// <summary>Animation events: fires each as the state on the animator's first layer passes its moment, and tells it when the state is left.</summary>
public sealed class AnimatorStateEventSystem : Component, IChecksItself
{
    public List<AnimatorStateEventSet> animatorStateEventSets = [];

    /// <summary>
    /// By state hash, the events marked essentialExecution. LeaveFor executes those whose
    /// ExecutionDone is still false when their state ends.
    /// </summary>
    private readonly Dictionary<int, List<AnimatorStateEvent>> _essentials = [];
    private Animator? _animator;
    private AnimatorTransitionTable? _transitions;

    // The state last seen outside a blend, and the one into which a blend is running.
    private int _current;
    /// <summary>
    /// 0 outside a blend. OnFrame writes both hashes as its last step, so LeaveFor still finds the
    /// old state in _current.
    /// </summary>
    private int _next;

    // After whoever starts a state in a frame hook, so that its first events come in the same frame.
    protected override int HookOrder => 1;

    public void InitEvents(ReadOnlySpan<AnimatorStateEvent> events, int stateNameHash)
    {
        // One lookup serves the whole span, as its events share a state. The clip is null without
        // an animator or controller.
        var clip = _animator?.Controller?.ClipOf(stateNameHash);
        foreach (var stateEvent in events)
        {
            stateEvent.TakeTimeFrom(clip);
            stateEvent.Init(Node, stateNameHash);
        }
    }

    public void InitEssentialExeEvent(int stateNameHash, ReadOnlySpan<AnimatorStateEvent> events)
    {
        foreach (var stateEvent in events)
        {
            if (stateEvent.essentialExecution)
            {
                AddEssentialExeEvent(stateNameHash, stateEvent);
            }
        }
    }

    /// <summary>Fires those that lie between the two shares of the pass, also round its end.</summary>
    public void CheckEvents(ReadOnlySpan<AnimatorStateEvent> events, float normalizedTime, float lastPlaybackTime, float playbackTime)
    {
        foreach (var stateEvent in events)
        {
            // Going forward the start is excluded and the end included, so steps 0.4 to 0.5 and
            // 0.5 to 0.6 fire an event at 0.5 once. When a loop wraps from 0.9 to 0.1, the second
            // case takes events at 0.95 and at 0.05.
            bool isDue = lastPlaybackTime <= playbackTime
                ? lastPlaybackTime < stateEvent.time && stateEvent.time <= playbackTime
                : stateEvent.time >= lastPlaybackTime || stateEvent.time <= playbackTime;
            // A normalizedTime of 1.2 is in the second pass, where a triggerOnce event stays
            // silent.
            if (isDue && !(stateEvent.triggerOnce && normalizedTime >= 1))
            {
                stateEvent.Execute(Node);
            }
        }
    }

    public void CheckEventsExit(ReadOnlySpan<AnimatorStateEvent> events, bool isInterrupted)
    {
        foreach (var stateEvent in events)
        {
            // Told to each event, executed or not; the event itself decides what an interruption
            // means to it.
            stateEvent.Exit(Node, isInterrupted);
        }
    }

    public void DisableEvents(ReadOnlySpan<AnimatorStateEvent> events)
    {
        foreach (var stateEvent in events)
        {
            stateEvent.OnDisable(Node);
        }
    }

    /// <summary>
    /// Gives the first match only, whereas Fire and LeaveFor go through every set with that hash.
    /// </summary>
    public AnimatorStateEventSet? GetAnimatorStateEventSet(int stateNameHash) =>
        animatorStateEventSets.Find(set => set.animatorStateNameHash == stateNameHash);

    /// <summary>
    /// An event already listed for the state is not added again, or LeaveFor would meet it twice.
    /// </summary>
    public void AddEssentialExeEvent(int stateNameHash, AnimatorStateEvent stateEvent)
    {
        if (!_essentials.TryGetValue(stateNameHash, out var events))
        {
            _essentials[stateNameHash] = [stateEvent];
        }
        else if (!events.Contains(stateEvent))
        {
            events.Add(stateEvent);
        }
    }

    /// <summary>
    /// Hands out the live list and not a copy; null for a state without essential events.
    /// </summary>
    public List<AnimatorStateEvent>? GetEssentialExeEventList(int stateNameHash) => _essentials.GetValueOrDefault(stateNameHash);

    /// <summary>False for an interruption. Without a table nothing is one.</summary>
    public bool ExitByStateTransition(int curState, StateInfo newStateInfo) =>
        _transitions is null || _transitions.GetStateTransitionInfo(curState)?.HaveTransition(newStateInfo) == true;

    /// <summary>
    /// Asks the node for its animator, because _animator is only filled in OnCreate. Without a
    /// controller there is nothing to compare with, and the data passes.
    /// </summary>
    void IChecksItself.Check(DataNode data)
    {
        if (GetComponent<Animator>()?.Controller is not { } controller)
        {
            return;
        }

        foreach (var (i, set) in animatorStateEventSets.Index())
        {
            // A set knows its state only by hash, so the controller's names are hashed until one
            // fits. That name then serves the messages below.
            if (controller.StateNames().FirstOrDefault(name => NameHash.Of(name) == set.animatorStateNameHash) is not { } state)
            {
                throw data.Error($"Event set {i + 1} is for a state that {controller.Name} does not have.");
            }

            if (Array.Find(set.Events, stateEvent => !stateEvent.TakeTimeFrom(controller.ClipOf(set.animatorStateNameHash))) is { } lost)
            {
                throw data.Error($"The clip of \"{state}\" has no strike {lost.strike}.");
            }

            var pieces = GetComponent<EquipmentManager>()?.equipmentInfos;
            // Null without an EquipmentManager, and then any event that names a piece is an error.
            if (Array.Find(set.Events, stateEvent => stateEvent.Piece is { } name && pieces?.Exists(piece => piece.name == name) != true) is { } idle)
            {
                throw data.Error($"\"{state}\" uses the equipment piece \"{idle.Piece}\", which is not there.");
            }

            // A range of 0 or less is refused only for an enabled blow whose piece HasNoSize;
            // other pieces may do without one.
            if (set.damageEvents.Find(blow => blow is { enable: true, attackRange: <= 0 } && pieces!.Exists(piece => piece.name == blow.equipmentName && HasNoSize(piece))) is { } blow)
            {
                throw data.Error($"\"{state}\" needs an attackRange for its blow with \"{blow.equipmentName}\", which has no size of its own.");
            }
        }
    }

    // A sphere of the usual radius is enough for a fist, but round the body's middle it reaches nobody.
    private bool HasNoSize(EquipmentInfo piece) =>
        piece.equipmentObject?.Root.GetComponent<SphereCollider>() is { Radius: 0.5f } && piece.attachInfos.Exists(info => info.attachTransform == Transform);

    protected override void OnCreate()
    {
        (_animator, _transitions) = (GetComponent<Animator>(), GetComponent<AnimatorTransitionTable>());
        foreach (var set in animatorStateEventSets)
        {
            InitEvents(set.Events, set.animatorStateNameHash);
            InitEssentialExeEvent(set.animatorStateNameHash, set.Events);
        }
    }

    /// <summary>
    /// Forgets the states seen, so the first one found after enabling counts as new. Fire then
    /// starts from -1 and also runs events that lie before its present share.
    /// </summary>
    protected override void OnEnable() => _current = _next = 0;

    protected override void OnDisable()
    {
        // Not only the current state's set: a spawn event of a state left earlier may still hold
        // an effect.
        foreach (var set in animatorStateEventSets)
        {
            DisableEvents(set.Events);
        }
    }

    protected override void OnFrame()
    {
        if (!_animator.IsAlive())
        {
            return;
        }

        bool isBlending = _animator.IsInTransition();
        var state = isBlending ? _animator.NextState() : _animator.CurrentState();
        // In a blend from A to B, B is new in the first frame only. Later it equals _next, also in
        // the frame in which the blend is over and B has become the current state.
        bool isNew = state.NameHash != _current && state.NameHash != _next;
        if (isNew)
        {
            LeaveFor(state);
        }

        // Past 1 a state that does not loop is left alone, as the remainder taken in Fire would
        // look like a second pass. A new state is fired even then.
        if (isNew || state.Loops || state.NormalizedTime <= 1)
        {
            Fire(state, isNew);
        }

        (_current, _next) = isBlending ? (_current, state.NameHash) : (state.NameHash, 0);
    }

    private void LeaveFor(StateInfo state)
    {
        // Has to come before the flags are cleared below, since they tell what was missed.
        if (_essentials.TryGetValue(_current, out var essentials))
        {
            foreach (var stateEvent in essentials)
            {
                if (!stateEvent.ExecutionDone)
                {
                    stateEvent.Execute(Node);
                }
            }
        }

        // Clears the flags of all states, so that the next visit starts afresh. This happens
        // before Fire, which may execute events of the new state in the same frame.
        foreach (var events in _essentials.Values)
        {
            events.ForEach(static stateEvent => stateEvent.ExecutionDone = false);
        }

        // With a table, a state that has no entry in it is interrupted by whatever follows.
        bool isInterrupted = !ExitByStateTransition(_current, state);
        foreach (var set in animatorStateEventSets)
        {
            if (set.animatorStateNameHash == _current)
            {
                CheckEventsExit(set.Events, isInterrupted);
            }
        }
    }

    private void Fire(StateInfo state, bool isNew)
    {
        // The share of the present pass: a NormalizedTime of 2.25 gives 0.25.
        float playback = state.NormalizedTime % 1;
        foreach (var set in animatorStateEventSets)
        {
            if (set.animatorStateNameHash == state.NameHash)
            {
                // -1 lies below every share, so an event at 0 passes the strict comparison in
                // CheckEvents. It also hides the value left from the state's last visit.
                float last = isNew ? -1 : set.LastPlaybackTime;
                set.LastPlaybackTime = playback;
                CheckEvents(set.FiringOrder, state.NormalizedTime, last, playback);
            }
        }
    }
}
