/*
 * Sends signals out of an animator state: a global message, or a sound played from the owner's
 * position. Init settles once whether the event's condition holds, and Execute obeys that answer.
 * The sound event goes on to check its mixer group, its audience and a random roll, and remembers
 * the outcome so that Exit fades only after a sound was let through.
 */
using Engine.Audio;

namespace Client.Combat;

/// <summary>Broadcasts its message.</summary>
public class AnimatorGeneralEvent : AnimatorStateEvent
{
    private bool _canExecute = true;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        base.Init(owner, animatorStateNameHash);
        // A missing owner blocks the message here; in the sound event it leaves the flag at true.
        _canExecute = owner is not null && CheckExecuteCondition(owner);
    }

    public override void Execute(Node owner)
    {
        // An empty message still counts as done when the condition holds; only the sending is
        // skipped.
        ExecutionDone |= _canExecute;
        if (_canExecute && message.Length > 0)
        {
            Messenger.SendGlobalMsg(message);
        }
    }
}

/// <summary>Plays a sound of the mixer.</summary>
public sealed class AnimatorStateSoundEvent : AnimatorStateEvent
{
    /// <summary>An interruption of the state fades out all that plays of the group.</summary>
    public bool stopWhenInterrupt = true;

    public float stopFadeTime = 1;

    /// <summary>The chance that it is heard.</summary>
    public float playSoundRate = 1;

    public bool playerOnly;

    /// <summary>Only on the local player, or on the mount under it.</summary>
    public bool masterOnly;

    public AudioEvent audioEvent = new();

    private readonly AudioEventExtraSetting _fromOwner = new(SoundSpawnMode.CallerLocation);
    private bool _canExecute = true;
    private bool _hasPlayed;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        if (Exists(owner))
        {
            base.Init(owner, animatorStateNameHash);
            _canExecute = CheckExecuteCondition(owner);
        }
    }

    public bool IsValid(Node owner)
    {
        if (string.IsNullOrEmpty(audioEvent.soundType))
        {
            LogManager.LogAlert("[AnimatorStateSoundEvent] not assign Sound Type for " + owner.Name);
            return false;
        }

        return Mixer.FindGroup(audioEvent.soundType) is not null;
    }

    public override void Execute(Node owner)
    {
        ExecutionDone = true;
        // The roll comes last, so it is made only for a sound that may be heard here. A rate of
        // 0.25 lets through rolls up to and including 0.25.
        if (_canExecute && IsValid(owner) && IsFor(owner) && (_hasPlayed = Rng.Value <= playSoundRate))
        {
            _fromOwner.srcTransform = owner.Transform;
            AudioEventPlayer.Instance?.PlaySound(audioEvent, _fromOwner);
        }
    }

    public override void Exit(Node owner, bool isInterrupted)
    {
        if (_hasPlayed && stopWhenInterrupt && isInterrupted)
        {
            Mixer.FindGroup(audioEvent.soundType)?.FadeOutAll(stopFadeTime);
        }
    }

    /// <summary>
    /// An owner without an Entity, such as a mount, fails playerOnly outright and passes masterOnly
    /// only if it is the local player's mount. With both flags off, everyone is heard.
    /// </summary>
    private bool IsFor(Node owner) => owner.GetComponent<Entity>() is { ObjID: var id }
        ? (!playerOnly || EntityUtil.IsPlayerOrMirror(id)) && (!masterOnly || EntityUtil.IsMaster(id))
        : !playerOnly && (!masterOnly || ProxyUtil.MasterProxy?.Player.Alive()?.MountTF == owner.Transform);
}
