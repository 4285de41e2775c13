namespace Server;

/// <summary>Health: its changes as everybody hears of them, its return out of a fight, and death.</summary>
internal sealed class Wounds
{
    private const float SecondsToCalm = 6;
    private const float ShareRegainedASecond = 0.1f;

    private readonly World _world;
    private double _regainedAt;

    public Wounds(World world)
    {
        _world = world;
        world.Events.Ticked += _ => Regenerate();
        world.Events.LevelRaised += ShowHealth;
        world.Events.Announced += (thing, viewer) => RepeatDeath(thing as Player, viewer);
        world.Events.Arrived += player => RepeatDeath(player, player);
    }

    /// <summary>Whoever takes the last of a creature's health calls <see cref="Bury"/> next.</summary>
    /// <param name="news">With what it says of the cause; the rest is filled in here.</param>
    public static void Change(Creature target, float amount, Creature source, S2C_RoleHPChange news)
    {
        // Less than a point would be shown as none.
        target.Health = target.Health + amount is >= 1 and var left ? left : 0;
        (news.objectId, news.targetId, news.blood, news.curHp) = (source.Id, target.Id, amount, target.Health);
        target.Broadcast(news);
    }

    /// <summary>Says nothing where there is nothing to heal.</summary>
    public static void Heal(Creature target, float amount, int buffId = 0)
    {
        amount = Math.Min(amount, target.MaxHealth - target.Health);
        if (amount > 0 && !target.IsDead)
        {
            Change(target, amount, target, new() { skillOrBuffID = buffId });
        }
    }

    /// <summary>Without a blow, and without a number.</summary>
    public void Kill(Creature victim, Creature? killer)
    {
        if (!victim.IsDead)
        {
            victim.Health = 0;
            Bury(victim, killer);
        }
    }

    public void Bury(Creature victim, Creature? killer)
    {
        victim.Legs.Halt();
        _world.Fights.Buffs.RemoveAll(victim);
        victim.Broadcast(new S2C_CreatureDie { objectID = victim.Id, srcObjectID = (killer ?? victim).Id });
        _world.Events.RaiseKilled(victim, killer);
    }

    // No other message changes a player's health in the eyes of others.
    private static void ShowHealth(Player player) =>
        player.BroadcastToOthers(new S2C_RoleHPChange { objectId = player.Id, targetId = player.Id, curHp = player.Health });

    private static void RepeatDeath(Player? player, Player viewer)
    {
        if (player is { IsDead: true })
        {
            viewer.Send(new S2C_CreatureDie { objectID = player.Id, srcObjectID = player.Id });
        }
    }

    private void Regenerate()
    {
        if (_world.Now - _regainedAt < 1)
        {
            return;
        }

        _regainedAt = _world.Now;
        foreach (var player in _world.Players)
        {
            if (player is { IsPresent: true, IsDead: false } && player.Health < player.MaxHealth && _world.Now - player.Combat.FoughtAt >= SecondsToCalm)
            {
                player.Health += player.MaxHealth * ShareRegainedASecond;
                player.Send(new S2C_AttributeChanged().With(news => news.attrInfo, player.Attributes.ToRecords(AttributeType.CUR_HP)));
                ShowHealth(player);
            }
        }
    }
}
