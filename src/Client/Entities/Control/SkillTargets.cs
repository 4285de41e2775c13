using Engine.Interaction;
using Engine.Physics;

namespace Client.Entities;

/// <summary>What a search has found. One that does not measure says distance 0.</summary>
internal readonly record struct Candidate(Entity? Target, float DistanceSquared = 0);

/// <summary>Whom a skill goes for when the local player has locked on to nobody. Distances are level.</summary>
internal static class SkillTargets
{
    // Who once struck the local player has given up when it is farther away by now, or has not struck for so long.
    private const float FightRange = 12;
    private const float SecondsToGiveUp = 6;

    // The only other player in a copy for one.
    private static Player? Opponent => ProxyUtil.MapProxy is { IsSingleCopy: true } ? ProxyUtil.PlayerProxy?.GetAnyPlayer().Alive() : null;

    public static float DistanceSquared(Entity a, Entity b) => (a.Transform.Position - b.Transform.Position).Flat.LengthSquared();

    public static Candidate NearestEnemy(Player master) => Opponent is { } opponent ? new(opponent) : Nearest(master, Enemies(master));

    /// <summary>Whether a key that is merely still held may go on against it: only the peaceful within reach are struck by the way.</summary>
    public static bool IsAtHand(Player master, Entity enemy, float reach) => DistanceSquared(master, enemy) is var distance
        && (distance < reach * reach || (distance < FightRange * FightRange && Fights(enemy, master)));

    public static Entity? NearestAtHand(Player master, float reach) =>
        Nearest(master, Enemies(master).Where(enemy => IsAtHand(master, enemy, reach))).Target;

    /// <summary>The nearest who has struck the local player, or their cart, and has not given up.</summary>
    public static Entity? NearestStriker(Player master) => NearestAtHand(master, reach: 0);

    /// <summary>The nearest in the picture; after one that is in it, the next farther away, round and round.</summary>
    public static Entity? NextInPicture(Player master, Entity? last)
    {
        var seen = Enemies(master).Where(enemy => DistanceSquared(master, enemy) <= MasterControl.ATTACK_ALERT_DISTANCE_SQR && IsInPicture(enemy))
            .OrderBy(enemy => DistanceSquared(master, enemy)).ToList();
        return seen.Count == 0 ? null : seen[(seen.IndexOf(last!) + 1) % seen.Count];
    }

    /// <summary>Whom the pointer is on, if that is an enemy.</summary>
    public static Entity? UnderPointer(Player master) =>
        ManagerUtil.CameraManager?.MainCamera?.ScreenPointToRay(Input.PointerPosition) is not { } ray ? null
        : ((int[])[Layers.MONSTER, Layers.PLAYER])
            .Select(layer => PhysicsWorld.Raycast(ray, InputManager.RAYCAST_MAX_DIS, 1 << layer)?.Collider.Node.GetComponent<Entity>())
            .FirstOrDefault(other => other is not null && Enemies(master).Contains(other));

    /// <summary>Without a teammate in sight it is the local player.</summary>
    public static Candidate NearestTeammate(Player master) =>
        ProxyUtil.PlayerProxy is not { } players || ProxyUtil.TeamProxy is not { } team ? default
        : Nearest(master, players.GetAllPlayers().Where(player => player.IsAlive() && team.IsTeammate(player.GUID))) is { Target: not null } mate ? mate
        : new(master);

    private static IEnumerable<Entity> Enemies(Player master)
    {
        if (ProxyUtil.MonsterProxy is not { } monsters || ProxyUtil.MapProxy is not { } map || ProxyUtil.PlayerProxy is not { } players)
        {
            return [];
        }

        IEnumerable<Entity> prey = monsters.GetAllMonster()?.Where(IsPrey) ?? [];
        if (map.IsSingleCopy)
        {
            return Opponent is { } opponent ? [opponent] : prey.Where(monster => monster.Collider is { Enabled: true });
        }

        if (ProxyUtil.WaveProxy is not { } waves)
        {
            return [];
        }

        return !waves.CheckCanReleaseSkill(master.Transform.Position) ? prey : prey.Concat(players.GetAllPlayers().Where(player => player.IsAlive()
            && waves.CheckCanReleaseSkill(player.Transform.Position)
            && player.EntityBasicInfo is PlayerBasicInfo { IsDead: false } record && SkillUtil.CanPK(record)));
    }

    // The local player, or their cart. Rivals in a battle are there for nothing else.
    private static bool Fights(Entity enemy, Player master) => enemy is not Monster monster ? ProxyUtil.MapProxy is { IsCopy: true }
        : !HasGivenUp(monster) && (monster.Victim ?? monster.AttackTargetEntity) is { } victim
            && (victim == master || (victim is Monster cart && MonsterUtil.GetMonsterBasicInfo(cart.ObjID)?.MasterGUID == master.GUID));

    // Where the client drives the monsters, none ever does.
    private static bool HasGivenUp(Monster monster) => Time.Now - monster.StruckAt > SecondsToGiveUp && ProxyUtil.MapProxy is { IsSingleCopy: false };

    private static bool IsInPicture(Entity enemy) =>
        ManagerUtil.CameraManager?.MainCamera?.WorldToScreen(enemy.Collider?.Bounds.Center ?? enemy.Transform.Position) is { Z: > 0 } seen
        && seen.X >= 0 && seen.X <= Screen.Width && seen.Y >= 0 && seen.Y <= Screen.Height;

    private static bool IsPrey(Monster? monster) =>
        monster.IsAlive() && !monster.IsCart && MonsterUtil.GetMonsterBasicInfo(monster.ObjID) is { IsDead: false };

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
