/*
 * Runs the frame step that carries out what the other methods ask for. Input, timers and skills
 * only set NextState; OnFrame lets ChangeState leave the old state and Enter start the new one,
 * then serves the current state: it steers a walk, closes in on a foe, or falls back to idle once
 * the animator is done. A running skill holds a change back until the animator idles. OnCreate
 * finds the components that all this relies on, and CancelWaits drops pending timers on despawn
 * and destruction.
 */
namespace Client.Entities;

/// <summary>Steers the local player's character, as joypad, taps, buttons and auto-play ask.</summary>
public sealed partial class MasterControl : EntityControl
{
    private NormalAttack _normalAttack = null!;
    private SkillInfo _skillInfo = null!;

    private static AppFacade Facade => AppFacade.Instance;

    private static PlayerBasicInfo? Record => ProxyUtil.MasterProxy?.BasicInfo;

    /// <summary>
    /// A requested joypad move already ends the run, before the frame applies it. Otherwise
    /// IsOvertaken would swallow a release of the stick in that same frame, and the character would
    /// run on.
    /// </summary>
    private bool IsRunningToStrike => NextState == PlayerState.MOVE_TO_ATTACK
        || (CurState == PlayerState.MOVE_TO_ATTACK && NextState != PlayerState.MOVE_BY_JOYPAD);

    /// <summary>
    /// While this holds, joypad input, mounting, steering and the animator's steps are all held
    /// back.
    /// </summary>
    private bool IsInCombo => _normalAttack.IsInComboState(false);

    public bool IsNextState(PlayerState state) => NextState == state;

    /// <summary>Not into a skill that is about to begin, nor while a form fights on after a forced idle.</summary>
    public bool CanMount() => !IsInCombo && !IsMorphing && !_skillInfo.IsDoingMorphSkill && NextState != PlayerState.COMBAT_SKILL
        && CurState is not (PlayerState.SPAWN or PlayerState.COMBAT_SKILL or PlayerState.HIT_REACT or PlayerState.HIT_LIFT);

    public override void Revive()
    {
        base.Revive();

        // The overhead bars are placed only while something moves.
        ProxyUtil.MasterProxy?.MasterIsMoving = true;
    }

    public override void OnDespawn()
    {
        CancelWaits();
        // A push kept from before would make a stick held the same way look old to IsOvertaken
        // after the next spawn.
        _push = Vector3.Zero;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // TurnTowards sets the rotation by hand, and the agent would turn against it.
        Agent?.UpdateRotation = false;
        _normalAttack = Require.Found(GetComponent<NormalAttack>(), "_normalAttack is null. " + Name)!;
        _skillInfo = Require.Found(GetComponent<SkillInfo>(), "_skillInfo is null. " + Name)!;
        Require.That(GetComponent<AnimatorStateEventSystem>(), "_animatorStateEventSystem is null. " + Name);
    }

    protected override void OnFrame()
    {
        // In the frame of a change the animator may still report its former state, so the cases
        // that wait for an animation skip that frame.
        bool hasChanged = CurState != NextState && ChangeState();
        switch (CurState)
        {
            case PlayerState.SPAWN when !hasChanged:
                IdleAfter(MyAnimatorState.SPAWN);
                break;
            case PlayerState.HIT_REACT when !hasChanged:
                IdleAfter(MyAnimatorState.HIT_REACT);
                break;
            case PlayerState.HIT_LIFT when !hasChanged:
                IdleAfter(MyAnimatorState.HIT_LIFT);
                break;
            case PlayerState.MOVE when !IsInCombo:
                SteerToDestination();
                break;
            case PlayerState.MOVE_TO_ATTACK:
                CloseIn();
                break;
            // Reached only with no other state pending, as ChangeState would have entered that
            // one. The idle asked for here is applied in the next frame, which also sends
            // CombatSkillDone.
            case PlayerState.COMBAT_SKILL when !hasChanged && AnimatorIdles:
                SkillMoves = false;
                Request(PlayerState.IDLE);
                break;
        }

        ProxyUtil.MasterProxy?.MasterIsMoving = CurState != PlayerState.IDLE;
        NoteFight();
    }

    protected override void OnDestroy() => CancelWaits();

    private bool ChangeState()
    {
        if (CurState == PlayerState.COMBAT_SKILL)
        {
            if (!AnimatorIdles)
            {
                // NextState is kept, so the change is tried again in each frame, and a later
                // request may still replace it.
                return false;
            }

            // Must come before Enter, because Stand resets SkillState to 0.
            Messenger.SendNodeMsg(Node, "CombatSkillDone", SkillState);
            SkillMoves = false;
        }

        Enter(NextState);
        CurState = NextState;
        return true;
    }

    private void Enter(PlayerState state)
    {
        switch (state)
        {
            case PlayerState.IDLE:
                // Also tells the server where a skill's root motion has led, which StepInSkill
                // does not report.
                MasterReports.Stop(Transform);
                Stand();
                break;
            case PlayerState.MOVE or PlayerState.MOVE_BY_JOYPAD or PlayerState.MOVE_TO_ATTACK:
                Walk();
                break;
            case PlayerState.COMBAT_SKILL:
                Rider.DoIdle();
                Messenger.SendNodeMsg(Node, "CombatSkillOn", SkillState);
                Rider.DoCombatSkill(SkillState);
                break;
            case PlayerState.MORPH_SKILL:
                Rider.DoIdle();
                Facade.SendNotification(NotiConst.SKILL, Player, "StartMorphSkill");
                StopAgent();
                break;
            // SelfHitReact has already started the hit's animation on the rider.
            case PlayerState.HIT_REACT or PlayerState.HIT_LIFT:
                Rider.DoIdle();
                StopAgent();
                break;
        }
    }

    private void IdleAfter(MyAnimatorState state)
    {
        if (AnimatorUtil.AnimatorFinished(Animator, state.Hash))
        {
            Request(PlayerState.IDLE);
        }
    }

    // Timers outlive scenes: a walk or a cast that waited here must not begin in the next one.
    private void CancelWaits()
    {
        RemoveWalkTimers();
        TimerUtil.Remove(ref _dismountTimer);
    }
}
