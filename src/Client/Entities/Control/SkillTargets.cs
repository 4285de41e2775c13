namespace Client.Entities;

/// <summary>What a search has found. One that does not measure says distance 0.</summary>
internal readonly record struct Candidate(Entity? Target, float DistanceSquared = 0);

/// <summary>Whom a skill goes for when the local player has locked on to nobody. Distances are level.</summary>
internal static class SkillTargets
{
    public static float DistanceSquared(Entity a, Entity b) => (a.Transform.Position - b.Transform.Position).Flat.LengthSquared();

    public static Candidate NearestEnemy(Player master)
    {
        if (ProxyUtil.MonsterProxy is not { } monsters || ProxyUtil.MapProxy is not { } map || ProxyUtil.PlayerProxy is not { } players)
        {
            return default;
        }

        IEnumerable<Entity> enemies = monsters.GetAllMonster()?.Where(IsPrey) ?? [];
        if (map.IsSingleCopy)
        {
            // The only other player in such a copy is the opponent of a duel.
            return players.GetAnyPlayer().Alive() is { } opponent
                ? new(opponent)
                : Nearest(master, enemies.Where(monster => monster.Collider is { Enabled: true }));
        }

        if (ProxyUtil.WaveProxy is not { } waves)
        {
            return default;
        }

        if (waves.CheckCanReleaseSkill(master.Transform.Position))
        {
            enemies = enemies.Concat(players.GetAllPlayers().Where(player => player.IsAlive()
                && waves.CheckCanReleaseSkill(player.Transform.Position)
                && player.EntityBasicInfo is PlayerBasicInfo { IsDead: false } record && SkillUtil.CanPK(record)));
        }

        return Nearest(master, enemies);
    }

    /// <summary>Without a teammate in sight it is the local player.</summary>
    public static Candidate NearestTeammate(Player master) =>
        ProxyUtil.PlayerProxy is not { } players || ProxyUtil.TeamProxy is not { } team ? default
        : Nearest(master, players.GetAllPlayers().Where(player => player.IsAlive() && team.IsTeammate(player.GUID))) is { Target: not null } mate ? mate
        : new(master);

    // A monster with a master is an escort cart.
    private static bool IsPrey(Monster? monster) =>
        monster.IsAlive() && MonsterUtil.GetMonsterBasicInfo(monster.ObjID) is { MasterGUID: 0, IsDead: false };

    // Of two at one distance the earlier wins; but distance 0 stands for "none yet".
    private static Candidate Nearest(Entity master, IEnumerable<Entity> candidates)
    {
        Candidate best = default;
        foreach (var candidate in candidates)
        {
            float distance = DistanceSquared(master, candidate);
            if (best.DistanceSquared == 0 || distance < best.DistanceSquared)
            {
                best = new(candidate, distance);
            }
        }

        return best;
    }
}
