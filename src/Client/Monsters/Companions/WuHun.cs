using Engine.Rendering;

namespace Client.Monsters;

/// <summary>The companion that follows a player. Its graph moves it, and its item gives its owner the transformation.</summary>
public sealed class WuHun : Entity
{
    /// <summary>Its row of the item table.</summary>
    [Transient]
    public int MetaID { get; set; }

    [Transient]
    public int OwnerObjID { get; set; }

    [Transient]
    public int MorphSkillID { get; set; }

    [Transient]
    public int SkillID
    {
        get;
        set
        {
            field = value;
            SkillMetaData = MetaDataManager.Instance.GetSkillMetaData(value);
            Require.That(SkillMetaData, $"_skillMetaData is null. _skillID:{value}");
        }
    }

    public SkillMetaData? SkillMetaData { get; private set; }

    public Renderer[] Renderers => field ??= [.. Node.GetComponentsInChildren<Renderer>()];

    /// <summary>Hidden, it is neither drawn nor animated, but still follows.</summary>
    [Transient]
    public new bool IsVisible
    {
        get => base.IsVisible;
        set
        {
            if (value == base.IsVisible)
            {
                return;
            }

            base.IsVisible = value;
            foreach (var renderer in Renderers)
            {
                renderer.Alive()?.Enabled = value;
            }

            Animator?.Enabled = value;
        }
    }

    public Entity? Owner => EntityUtil.GetEntity(OwnerObjID);

    /// <summary>The graph runs whenever this component is enabled, whatever is asked: a companion from the pool relies on it.</summary>
    public void SetAIState(bool enable) => StateMachine?.Enabled = Enabled;

    public void SetPosition(Vector3 position)
    {
        NavMeshAgent?.Warp(position);
        NavMeshAgent?.Enabled = true;
    }

    public void PlayAnimatorState(string animaterState) => AnimatorUtil.PlayAnimatorState(Animator, NameHash.Of(animaterState));

    public void SetSpeed(float speed) => NavMeshAgent?.Speed = speed;

    /// <summary>Its owner's, or else the one nearest to the local player.</summary>
    public Entity? GetAttackTarget() => Owner switch
    {
        null => null,
        var owner when owner.AttackTargetEntity.Alive() is { EntityBasicInfo.IsDead: false } target => target,
        _ => SkillUtil.GetNearestAttackTarget(),
    };

    public override void OnDespawned()
    {
        base.OnDespawned();
        NavMeshAgent?.Enabled = false;
        StateMachine?.Enabled = false;
    }
}
