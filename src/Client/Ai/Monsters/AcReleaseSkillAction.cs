/*
 * Takes the skill that an earlier decision left in CurSkillID, records the target's position for
 * its animator states, plays the first state and puts the skill on cooldown. From then on each
 * frame asks the watch about the skill's last state and sends ReleaseSkillDone when it has ended.
 */
using Engine.Animation;
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Casts the chosen skill at where the target stands now, and tells when its last animator state has ended.</summary>
public sealed class AcReleaseSkillAction : MonsterDecision
{
    private Animator? _animator;
    private StateEndWatch _finish;

    /// <summary>On entering only.</summary>
    public Parameter<bool> AlwaysFacingTarget { get; set; } = false;

    public GraphEvent ReleaseSkillDone { get; set; }

    protected override void OnInitialize()
    {
        // The base call fetches the entity; without it OnEnter would never reach Decide.
        base.OnInitialize();
        _animator = Require<Animator>("_animator is null. Owner:");
    }

    protected override void OnFrame()
    {
        if (_animator is not null && ReleaseSkillDone.IsSet && _finish.HasEnded(_animator))
        {
            Send(ReleaseSkillDone);
        }
    }

    private protected override void Decide(Entity self, MonsterProxy monsters)
    {
        if (_animator is null || monsters.GetMonsterSkillInfo(self.ObjID) is not { CurSkillID: var skillID } skills)
        {
            return;
        }

        if (skillID == 0)
        {
            LogManager.LogError("skillID is 0. Owner:" + Owner.Name);
        }
        else if (SkillUtil.GetFirstSkillStateName(skillID) is { Length: > 0 } first && SkillUtil.GetLastSkillStateName(skillID) is { Length: > 0 } last
            && MetaDataManager.Instance.GetSkillMetaData(skillID) is { } row)
        {
            Aim(row, skills, self.AttackTargetTF.Alive());
            _finish = new StateEndWatch(NameHash.Of(last), countsAnew: true);
            _finish.Begin(_animator);
            AnimatorUtil.PlayAnimatorState(_animator, NameHash.Of(first));
            skills.CheckAndRemoveConditionSkill(skillID);
            skills.AddSkillCD(skillID);
            // Cleared last, which marks the choice as used up; the calls above work with the copy
            // in skillID.
            skills.CurSkillID = 0;
        }
    }

    private void Aim(SkillMetaData row, EntitySkillInfo skills, Transform? target)
    {
        // A null firstAct makes the comparison false, so the loop is skipped.
        for (int i = 0; i < row.firstAct?.Count; i++)
        {
            if (string.IsNullOrEmpty(row.firstAct[i]))
            {
                LogManager.LogError($"skillStateName is null or empty. i:{i}. skillID:{row.skillID}.");
            }
            else if (target is not null)
            {
                // The position is stored by value under the state's hash, so the target may walk
                // away without changing where the skill is aimed. Without a live target, earlier
                // entries stay.
                skills.SkillTargetPositionDict[NameHash.Of(row.firstAct[i])] = target.Position;
            }
        }

        if (AlwaysFacingTarget.Value && target is not null)
        {
            BehaviorFunc.LookAlong(Owner.Transform, target.Position - Owner.Transform.Position);
        }
    }
}
