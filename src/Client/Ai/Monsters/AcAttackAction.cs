using Engine.Graphs;

namespace Client.Ai;

/// <summary>The state in which a plain attack plays, which blows don't interrupt. It uses the chosen skill up.</summary>
public sealed class AcAttackAction : AcAnimatorBaseAction
{
    /// <summary>On entering only.</summary>
    public Parameter<bool> AlwaysFacingTarget { get; set; } = false;

    protected override void OnEnter()
    {
        HitReactions.Allow(Entity, false);
        base.OnEnter();
        PartialAngle = 0;
        if (AlwaysFacingTarget.Value && AttackTarget is { } target)
        {
            BehaviorFunc.LookAlong(Body, target.Position - Body.Position);
        }

        SetConverMotionConfig(true, 1, 0);
        if (Skills is { CurSkillID: 0 })
        {
            LogManager.LogError("skillID is 0.");
        }
        else if (Skills is { } skills)
        {
            skills.AddSkillCD(skills.CurSkillID);
            skills.CurSkillID = 0;
        }
    }

    protected override void OnExit()
    {
        base.OnExit();
        HitReactions.Allow(Entity, true);
    }
}
