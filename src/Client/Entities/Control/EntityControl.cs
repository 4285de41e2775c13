using Engine.Animation;
using Engine.Pooling;

namespace Client.Entities;

/// <summary>What steers a player's character: the local player's input, or the server's reports about another.</summary>
public class EntityControl : Component, IPoolListener
{
    protected Animator Animator { get; private set; } = null!;

    public virtual void OnSpawn()
    {
    }

    public virtual void OnDespawn()
    {
    }

    protected override void OnCreate() => Animator = Require.Found(GetComponent<Animator>(), "_animator is null. " + Name)!;
}
