/*
 * Finds targets for the local player: a next one to lock, the nearest enemy, the nearest around
 * the hunting point, or the nearest teammate. The enemy searches rent a list, have CollectEnemies
 * fill it, and then pick from it. CollectEnemies also returns the player's position, and its null
 * means that no search was possible. The nearest is always chosen by NearestLiving, measured from
 * the player.
 */
namespace Client.Combat;

public static partial class SkillUtil
{
    /// <summary>For the lock button: any enemy but the locked one, dead or alive. Finding one lets go of the old lock.</summary>
    public static Entity? GetNextAttackTarget()
    {
        using var _ = ListPool<Entity>.Rent(out var enemies);
        if (ProxyUtil.MasterProxy?.MasterCtrl.Alive() is not { } control || CollectEnemies(enemies) is null)
        {
            return null;
        }

        // With nothing locked this removes nothing. If the locked enemy was the only one, the
        // method returns null below and the lock stays.
        enemies.Remove(control.SkillTrackedTarget!);
        if (enemies.Count == 0)
        {
            return null;
        }

        control.SkillTrackedTarget = null;
        return enemies[Rng.Range(0, enemies.Count)];
    }

    public static Entity? GetNearestAttackTarget()
    {
        using var _ = ListPool<Entity>.Rent(out var enemies);
        return CollectEnemies(enemies) is { } here ? NearestLiving(enemies, here) : null;
    }

    /// <summary>The nearest of those that stand round the point at which auto-play hunts.</summary>
    public static Entity? GetWildNearestAttackTarget()
    {
        using var _ = ListPool<Entity>.Rent(out var enemies);
        // A centre at the origin counts as not set. The enemies are collected last, so no search
        // is made when the point or the radius is missing.
        if (ProxyUtil.AIProxy?.WildMonsterPointPosition is not { } centre || centre == Vector3.Zero
            || MetaDataManager.Instance.GetGlobalParamMetaData()?.HangUpRadius is not { } radius || CollectEnemies(enemies) is not { } here)
        {
            return null;
        }

        // Runs backwards because RemoveAt shifts the later entries, which have been checked by
        // then.
        for (int i = enemies.Count - 1; i >= 0; i--)
        {
            // Both sides are squared: a radius of 10 is compared as 100, and an enemy exactly on
            // the edge stays.
            if (SquaredDistance(enemies[i], centre) > radius * radius)
            {
                enemies.RemoveAt(i);
            }
        }

        // The centre only limits who is eligible; the nearest is still measured from the player.
        return NearestLiving(enemies, here);
    }

    /// <summary>Only among those whom <see cref="CanPK"/> accepts, so mostly nobody.</summary>
    public static Entity? GetNearestTeammate()
    {
        if (ProxyUtil.TeamProxy is not { } team || ProxyUtil.MasterProxy is not { } master)
        {
            return null;
        }

        if (master.MasterGO.Alive() is not { } own)
        {
            LogManager.LogError("masterTF is null.");
            return null;
        }

        List<Entity> teammates =
        [
            .. ProxyUtil.PlayerProxy?.GetAllPlayers()
                .Where(player => player.EntityBasicInfo is PlayerBasicInfo info && CanPK(info) && team.IsTeammate(info.GUID)) ?? [],
        ];
        return NearestLiving(teammates, own.Transform.Position);
    }

    /// <summary>Players who may be attacked, then all monsters but carts.</summary>
    /// <returns>Where the local player stands; null when there is no world to search.</returns>
    private static Vector3? CollectEnemies(List<Entity> enemies)
    {
        if (ProxyUtil.MasterProxy?.MasterGO.Alive()?.Transform.Position is not { } here || ProxyUtil.PlayerProxy is not { } players
            || ProxyUtil.WaveProxy is not { } wave || ProxyUtil.MonsterProxy is not { } monsters)
        {
            return null;
        }

        // If skills may not be released where the local player stands, no player is collected at
        // all, but monsters still are. Each player's own position must pass the same check.
        if (wave.CheckCanReleaseSkill(here))
        {
            foreach (var player in players.GetAllPlayers())
            {
                if (player.IsAlive() && wave.CheckCanReleaseSkill(player.Transform.Position) && player.EntityBasicInfo is PlayerBasicInfo info && CanPK(info))
                {
                    enemies.Add(player);
                }
            }
        }

        foreach (var monster in monsters.GetAllMonster() ?? [])
        {
            if (monster.IsAlive() && !monster.IsCart)
            {
                enemies.Add(monster);
            }
        }

        return here;
    }

    private static Entity? NearestLiving(List<Entity> candidates, Vector3 point)
    {
        Entity? nearest = null;
        foreach (var candidate in candidates)
        {
            // Living drops those marked dead, which the collecting step does not ask about. The
            // comparison is strict, so on equal distance the earlier candidate wins, and in enemy
            // lists players come before monsters.
            if (Living(candidate) is not null && (nearest is null || SquaredDistance(candidate, point) < SquaredDistance(nearest, point)))
            {
                nearest = candidate;
            }
        }

        return nearest;
    }

    /// <summary>
    /// Skips the square root, which does not change the order; compare the result only with other
    /// squares.
    /// </summary>
    private static float SquaredDistance(Entity entity, Vector3 point) => (entity.Transform.Position - point).Flat.LengthSquared();
}
