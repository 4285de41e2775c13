namespace Client.Entities;

// From the press of a button to the cast: dismount, stop, choose a target, run into range.
public sealed partial class MasterControl
{
    // The dodge goes where the character faces, and looks for no target.
    private const int DodgeSlot = 5;

    private int _dismountTimer = TimerManager.NoTimer;

    // What is cast on arrival; null for a normal attack.
    private SkillPreset? _waitingSkill;
    private float _reachSquared;
    private bool _arrivalIsReported;

    public void ReadyToReleaseSkillByBtn(SkillType skillType, int slotIndex)
    {
        if (Record is not { IsRiding: true })
        {
            ReleaseSkillByBtn(skillType, slotIndex);
            return;
        }

        Facade.SendNotificationToLua(NotiConst.MOUNT, false, "ChangeMountState");
        if (_dismountTimer == TimerManager.NoTimer)
        {
            _dismountTimer = TimerUtil.Every(PollInterval, (_, _) => WaitToDismount(skillType, slotIndex));
        }
        else
        {
            LogManager.LogAlertDebug("The mount riding state is changing now. _waitToDismountTimer is not -1.");
        }
    }

    /// <summary>Only tells the server: an item's skill has no animation and no cooldown here.</summary>
    public void ReleaseSkillByItem(int itemMetaID)
    {
        if (MetaDataManager.Instance.GetItemMetaData(itemMetaID)?.connectSkill is not [var skillID, ..]
            || MetaDataManager.Instance.GetSkillMetaData(skillID) is not { } row || ProxyUtil.SkillProxy is not { } skills)
        {
            return;
        }

        var target = (SkillTargetType)row.selectObject switch
        {
            SkillTargetType.SELF => Player,
            SkillTargetType.ENEMY => SkillUtil.GetNearestAttackTarget(),
            _ => null,
        };
        if (target.IsAlive())
        {
            skills.SendCastSkillMsg(skillID, target.ObjID, Transform.EulerAngles.Y, Transform.Position, target.Transform.Position);
        }
    }

    /// <summary>Without a target the skill must not fall where the last one stood, which may be anywhere on the map.</summary>
    public void RecordSkillTarget(int skillID, Entity? targetEntity) => Aim(skillID, targetEntity.Alive()?.Transform.Position);

    /// <summary>Also for a player who has died in it.</summary>
    public override void ReadyToFinishMorphSkill()
    {
        if (IsActiveAndEnabled)
        {
            _normalAttack.RestartCombo();
            base.ReadyToFinishMorphSkill();
        }
        else if (Require.That(GetComponent<MorphSkill>(), "morphSkill is null. playerGO:" + Name, out var morphSkill))
        {
            morphSkill.FinishMorph();
            MorphFlow.CallCompanionBack(Player);
            ForceIdle();
        }
    }

    public void SelfHitReact(DamageContent damageContent)
    {
        if (damageContent.lift)
        {
            Rider.DoHitLift();
            Request(PlayerState.HIT_LIFT);
        }
        else
        {
            Rider.DoHitReact();
            Request(PlayerState.HIT_REACT);
        }
    }

    /// <summary>Says so to the player, too.</summary>
    private static bool IsHindered(PlayerBasicInfo record, bool isNormalAttack) =>
        MasterUtil.RefuseIfStunned(record) || (!isNormalAttack && MasterUtil.RefuseIfSilenced(record));

    private void WaitToDismount(SkillType skillType, int slotIndex)
    {
        if (!Player.IsAlive())
        {
            LogManager.LogError("WaitToDismount error. _player is null.");
        }
        else if (Record is not { } record)
        {
            LogManager.LogError("WaitToDismount error. basicInfo is null. _player:" + Name);
        }
        else if (!record.IsRiding && _dismountTimer == TimerManager.NoTimer)
        {
            LogManager.LogError("WaitToDismount error. _waitToDismountTimer is -1.");
        }
        else if (!record.IsRiding)
        {
            TimerUtil.Remove(ref _dismountTimer);
            ReleaseSkillByBtn(skillType, slotIndex);
        }
    }

    private void ReleaseSkillByBtn(SkillType skillType, int slotIndex)
    {
        // A corpse would get up to strike, or keep the wish until it has risen.
        if (Record is not { IsDead: false } record || IsHindered(record, skillType == SkillType.NORMAL_ATTACK))
        {
            return;
        }

        if (CurState != PlayerState.IDLE)
        {
            StopMoving();
        }

        if (ProxyUtil.AIProxy is not { } ai)
        {
            return;
        }

        if (ai.MasterAIState == PlayerAIState.AUTO)
        {
            if (ai.MasterAIType is not (MasterAIType.TRACK_TARGET or MasterAIType.QUEST))
            {
                ai.NeedToResumeAI = ai.MasterAIType;
            }

            Facade.SendNotification(NotiConst.AI, null, "StopMasterAI");
        }

        Facade.SendNotificationToLua("StopGather");
        switch (skillType)
        {
            case SkillType.NORMAL_ATTACK:
                Release(_normalAttack.GetCurNormalAttackID(), preset: null);
                break;
            case SkillType.SKILL or SkillType.MORPH:
                ReleaseSlot(skillType, slotIndex);
                break;
            default:
                LogManager.LogAlertDebug($"Invalid skillType: {skillType}", "ReleaseSkil");
                break;
        }
    }

    private void ReleaseSlot(SkillType skillType, int slotIndex)
    {
        if (_skillInfo.GetSkillBySlotIndex(skillType, slotIndex) is not { } skill)
        {
            LogManager.LogError($"skill is null. skillType:{skillType}; slotIndex:{slotIndex}.");
            return;
        }

        var preset = new SkillPreset(skillType, slotIndex, skill.SkillID, false);
        if (slotIndex != DodgeSlot)
        {
            Release(skill.SkillID, preset);
        }
        else if (MetaDataManager.Instance.GetSkillMetaData(skill.SkillID) is not null)
        {
            _skillInfo.DoSkill(preset);
        }
    }

    private void Release(int skillID, SkillPreset? preset)
    {
        if (MetaDataManager.Instance.GetSkillMetaData(skillID) is not { } row)
        {
            return;
        }

        if (ChooseTarget((SkillTargetType)row.selectObject, isNormalAttack: preset is null) is not { } target)
        {
            Cast(preset, target: null);
            return;
        }

        _reachSquared = row.attackDis * row.attackDis;
        if (IsInReach(target))
        {
            // Level, or a target on a stair would leave the character leaning.
            TurnTowards(target.Transform.Position - Transform.Position, 1);
            Cast(preset, target);
        }
        else
        {
            (_waitingSkill, _arrivalIsReported) = (preset, false);
            Request(PlayerState.MOVE_TO_ATTACK);
        }
    }

    private void CloseIn()
    {
        // Who has mounted on the way has changed its mind: no skill is cast from the saddle.
        if (SkillTrackedTarget is not { EntityBasicInfo.IsDead: false } target || IsRiding)
        {
            Request(PlayerState.IDLE);
        }
        else if (IsInReach(target))
        {
            CastOnArrival(target);
        }
        else if (Agent.FindPath(target.Transform.Position, _path) && _path.Corners is [_, var next, ..])
        {
            // Not straight at the target, or whatever stands between would hold the character for good.
            TurnTowards(next - Transform.Position, ForwardSlerpParam);
        }
        else
        {
            Request(PlayerState.IDLE);
        }
    }

    private void CastOnArrival(Entity target)
    {
        // A stun or silence that came on the way ends the wish, as it would have kept it from beginning.
        if (Record is not { } record || IsHindered(record, isNormalAttack: _waitingSkill is null))
        {
            Request(PlayerState.IDLE);
            return;
        }

        // A refused cast is tried again in every frame; the server need hear of the halt only once.
        if (!_arrivalIsReported)
        {
            _arrivalIsReported = true;
            MasterReports.Stop(Transform);
        }

        Cast(_waitingSkill, target);
    }

    private bool IsInReach(Entity target) => SkillTargets.DistanceSquared(Player, target) < _reachSquared;

    private void Cast(SkillPreset? preset, Entity? target)
    {
        RecordSkillTarget(preset?.SkillID ?? _normalAttack.GetCurNormalAttackID(), target);
        if (preset is null)
        {
            _normalAttack.UpdateAttack();
        }
        else
        {
            _skillInfo.DoSkill(preset);
        }
    }
}
