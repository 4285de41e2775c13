namespace Client.Entities;

// The target that the local player has locked on to.
public sealed partial class MasterControl
{
    /// <summary>A search takes nobody who is farther away than 30 m.</summary>
    public const float ATTACK_ALERT_DISTANCE_SQR = 900;

    private const float OneStep = 1.5f;

    // Who wears the marker: not the tracked one, if that was dead already when it was chosen.
    private Entity? _locked;

    /// <summary>A dead one is tracked, but the lock stays where it was.</summary>
    [Transient]
    public Entity? SkillTrackedTarget
    {
        get => field.Alive();
        set
        {
            var (former, target) = (field.Alive(), value.Alive());
            field = target;
            Player.AttackTargetEntity = target;
            if (target != former && (target is null || SkillUtil.Living(target) is not null))
            {
                MoveLockTo(target);
            }
        }
    }

    /// <summary>For an attack key that is merely still held: locks on to a foe at hand, since the press itself would seek the nearest, peaceful or not.</summary>
    /// <returns>False when there is none, and the key should rest.</returns>
    public bool LockFoeAtHand()
    {
        if (MetaDataManager.Instance.GetSkillMetaData(_normalAttack.GetCurNormalAttackID()) is not { } blow)
        {
            return false;
        }

        float reach = blow.attackDis + OneStep;
        if (SkillTrackedTarget is not { IsLocked: true, EntityBasicInfo.IsDead: false } locked || locked == Player || !SkillTargets.IsAtHand(Player, locked, reach))
        {
            if (SkillTargets.NearestAtHand(Player, reach) is not { } foe)
            {
                return false;
            }

            SkillTrackedTarget = foe;
        }

        return true;
    }

    /// <summary>For the player who looks for another target. With nobody in the picture the lock stays.</summary>
    public void LockNextInPicture() => SkillTrackedTarget = SkillTargets.NextInPicture(Player, SkillTrackedTarget) ?? SkillTrackedTarget;

    /// <summary>For the right mouse button. On nobody it leaves the lock where it is.</summary>
    public void LockUnderPointer() => SkillTrackedTarget = SkillTargets.UnderPointer(Player) ?? SkillTrackedTarget;

    public void LockTrackTarget(bool enable, Entity? targetEntity)
    {
        if (!targetEntity.IsAlive())
        {
            LogManager.LogError("targetEntity is null.");
            return;
        }

        targetEntity.Locked(enable);
        if (ProxyUtil.SkillProxy is { } skills)
        {
            skills.SkillTrackTargetObjID = enable ? targetEntity.ObjID : 0;
            if (EntityUtil.IsPlayerOrMirror(targetEntity.ObjID))
            {
                Facade.SendNotification(NotiConst.SKILL, enable ? targetEntity.ObjID : null, "UpdateTrackPlayerInfo");
            }
        }
    }

    private void MoveLockTo(Entity? target)
    {
        if (_locked.Alive() is { } locked)
        {
            LockTrackTarget(false, locked);
        }

        _locked = target;
        if (target is not null)
        {
            LockTrackTarget(true, target);
            Facade.SendNotification("EnableBossHealthBar", EntityUtil.IsMonster(target.Node) ? target.Node : null);
        }
    }

    /// <summary>The locked one if it will do, else the nearest, which is tracked from now on.</summary>
    private Entity? ChooseTarget(SkillTargetType wanted, bool isNormalAttack)
    {
        if (!MayKeepTarget(wanted, isNormalAttack))
        {
            SkillTrackedTarget = null;
        }

        if (SkillTrackedTarget is { IsLocked: true, EntityBasicInfo.IsDead: false } locked)
        {
            return locked;
        }

        if (GetSkillTarget(wanted) is not { Target: { } found, DistanceSquared: <= ATTACK_ALERT_DISTANCE_SQR })
        {
            return null;
        }

        SkillTrackedTarget = found;
        return found;
    }

    // A skill for oneself drops everybody else, though a normal attack doesn't; any other skill drops oneself.
    private bool MayKeepTarget(SkillTargetType wanted, bool isNormalAttack)
    {
        bool tracksSelf = SkillTrackedTarget == Player;
        return wanted == SkillTargetType.SELF ? tracksSelf || isNormalAttack : !tracksSelf;
    }

    private Candidate GetSkillTarget(SkillTargetType wanted)
    {
        switch (wanted)
        {
            case SkillTargetType.SELF:
                return new(Player);
            case SkillTargetType.ENEMY when SkillTrackedTarget is { EntityBasicInfo.IsDead: false } tracked && EntityUtil.IsMonster(tracked.ObjID):
                return new(tracked, SkillTargets.DistanceSquared(Player, tracked));
            case SkillTargetType.ENEMY:
                return SkillTargets.NearestEnemy(Player);
            case SkillTargetType.TEAMMATE:
                return SkillTargets.NearestTeammate(Player);
            case SkillTargetType.FRIEND:
                return default;
            case SkillTargetType.OWNER:
                return new(GetComponent<OwnerInfo>()?.OwnerEntity.Alive());
            default:
                LogManager.LogAlertDebug($"Invalid skillTargetType: {wanted}", "GetSkillTargetGO");
                return default;
        }
    }
}
