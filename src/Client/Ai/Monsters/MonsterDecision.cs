namespace Client.Ai;

/// <summary>A step of a monster's fight that works on its records. The chosen skill travels between them in the skill record.</summary>
public abstract class MonsterDecision : AIAction
{
    private Entity? _entity;

    protected override void OnInitialize() => _entity = Require<Entity>("_entity is null. Owner:");

    protected override void OnEnter()
    {
        if (_entity is not null && ProxyUtil.MonsterProxy is { } monsters)
        {
            Decide(_entity, monsters);
        }
    }

    private protected abstract void Decide(Entity self, MonsterProxy monsters);
}
