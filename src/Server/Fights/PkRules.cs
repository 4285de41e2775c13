/*
 * Decides whether one creature may hurt another, and keeps each player's PK mode, flags and
 * PkValue known to the clients. MayHurt tests presence, room and shelter and leaves two players to
 * MayFight, where the attacker's mode decides, so the answer can differ between the two
 * directions. A kill goes through Blame, which raises PkValue, and the tick lowers it again
 * through Atone. Both end in SetValue, which saves, tells the clients and stops the clock at zero.
 */
namespace Server;

/// <summary>Who may hurt whom: PK modes, safe areas, and the red name that killing the innocent brings.</summary>
internal sealed class PkRules
{
    /// <summary>
    /// For one point of PkValue, so a value of 3 takes six minutes.
    /// </summary>
    private const float SecondsToAtone = 120;

    private readonly World _world;
    /// <summary>
    /// When each player with a PkValue above 0 last killed an innocent, lost a point or began to be
    /// timed.
    /// </summary>
    private readonly Dictionary<Player, double> _atonedAt = [];

    public PkRules(World world)
    {
        _world = world;
        world.Requests.On<C2S_PkStateChange>(OnChange);
        world.Events.Briefing += TellOwner;
        world.Events.Arrived += OnArrived;
        world.Events.Describing += (player, info) => (info.pkState, info.pkInfo) = ((int)ModeOf(player), InfoOf(player));
        world.Events.Killed += (victim, killer) => Blame(killer as Player, victim as Player);
        world.Events.Quit += player => _atonedAt.Remove(player);
        world.Events.Ticked += _ => Atone();
    }

    /// <summary>The hero's own choice where the map allows it, else the map's first.</summary>
    public static PKState ModeOf(Player player) =>
        player.Room.Copy.PkModel is [var first, ..] allowed && !allowed.Contains((int)player.Hero.PkState) ? (PKState)first : player.Hero.PkState;

    /// <summary>
    /// Goes by the room's present wave; one without safe areas shelters nobody.
    /// </summary>
    public static bool IsSheltered(Creature creature) =>
        Array.Exists(creature.Room.Wave.safeAreas ?? [], area => area.Contains(creature.Position));

    public static void SetFlags(Player player, PKFlag flags)
    {
        if (flags != player.PkFlags)
        {
            player.PkFlags = flags;
            Tell(player);
        }
    }

    /// <summary>
    /// Where no player takes part, as between two monsters, the answer is no. Between players,
    /// shelter protects in both directions: nobody can strike out of a safe area either.
    /// </summary>
    public bool MayHurt(Creature attacker, Creature victim) =>
        attacker != victim && attacker.Room == victim.Room && attacker.IsPresent && victim.IsPresent && (attacker, victim) switch
        {
            (Player hero, Player other) => MayFight(hero, other) && !IsSheltered(hero) && !IsSheltered(other),
            _ => attacker is Player || victim is Player,
        };

    /// <summary>By modes and ties alone, wherever the two stand. The client judges its own blows by the same rule.</summary>
    public bool MayFight(Player hero, Player other) => hero.Room.Copy.PkModel is [_, ..] && (IsFeud(hero, other) || ModeOf(hero) switch
    {
        PKState.GOODEVIL => other.Hero.PkValue > 0,
        PKState.TEAM => !Ties.AreTeammates(hero, other),
        PKState.FACTION => !Ties.ShareFaction(hero, other) && (hero.Camp == 0 || hero.Camp != other.Camp),
        PKState.CAMP => hero.Room.Copy.CopyKind is CopyType.COUNTRY_WAR or CopyType.ICE_FIRE_WAR && hero.Camp != other.Camp,
        PKState.ALL => true,
        _ => false,
    });

    /// <summary>
    /// Only in the wild. War counts for both sides, but an escort only makes the other a target: it
    /// gives the escort no right to strike first.
    /// </summary>
    private static bool IsFeud(Player hero, Player other) => hero.Room.Copy.MapKind == MapType.WILD
        && (Ties.AreAtWar(hero, other) || (other.PkFlags.HasFlag(PKFlag.ESCORT) && Ties.CountsAsEnemy(hero, other)));

    private static XPkInfo InfoOf(Player player) => new() { pkFlag = (int)player.PkFlags, factionFlag = "" };

    private static void TellOwner(Player player) =>
        player.Send(new S2C_PkStateUpdate { pkValue = player.Hero.PkValue, pkState = (int)ModeOf(player), pkInfo = InfoOf(player) });

    private static void Tell(Player player)
    {
        TellOwner(player);
        player.BroadcastToOthers(new S2C_SyncVisiblePk
        {
            objectId = player.Id,
            pkValue = player.Hero.PkValue,
            pkState = (int)ModeOf(player),
            pkInfo = InfoOf(player),
        });
    }

    private static void OnChange(Player player, C2S_PkStateChange request)
    {
        var mode = (PKState)request.pkState;
        // A map without a list of modes accepts any defined one. The refusal carries the mode in
        // force, so that the client can go back to it.
        if (!Enum.IsDefined(mode) || (player.Room.Copy.PkModel is [_, ..] allowed && !allowed.Contains(request.pkState)))
        {
            player.Send(new S2C_PkStateChange { error = ErrorId.NotNow.ToRecord(), pkState = (int)ModeOf(player) });
            return;
        }

        // Answered even when nothing changes; only a real change is saved and told to others.
        player.Send(new S2C_PkStateChange { pkState = request.pkState });
        if (mode != player.Hero.PkState)
        {
            player.Hero.PkState = mode;
            player.Save();
            Tell(player);
        }
    }

    private void OnArrived(Player player)
    {
        TellOwner(player);
        if (player.Hero.PkValue > 0)
        {
            // Arriving on another map does not restart a running clock. Quitting drops it, so
            // after a new login the current point takes its full time again.
            _atonedAt.TryAdd(player, _world.Now);
        }
    }

    private void Blame(Player? killer, Player? victim)
    {
        // No blame falls on a monster, on one who dies by their own hand, in a feud, for a victim
        // with a PkValue, or where the map does not count kills.
        if (killer is not null && victim is { Hero.PkValue: 0, Room.Copy.isAddPk: true } && killer != victim && !IsFeud(killer, victim))
        {
            // Another kill restarts the wait: after 110 seconds of atonement it is 120 again.
            _atonedAt[killer] = _world.Now;
            // At least one point, even if the table says 0.
            SetValue(killer, killer.Hero.PkValue + Math.Max(1, _world.Content.Global.killAddPkZhi));
        }
    }

    private void Atone()
    {
        // Copied to an array, since the loop changes the dictionary.
        foreach (var (player, _) in _atonedAt.Count == 0 ? [] : _atonedAt.Where(entry => _world.Now - entry.Value >= SecondsToAtone).ToArray())
        {
            // Must come before SetValue, which removes the entry at zero; the other way round it
            // would be put back.
            _atonedAt[player] = _world.Now;
            SetValue(player, player.Hero.PkValue - 1);
        }
    }

    private void SetValue(Player player, int value)
    {
        player.Hero.PkValue = value;
        player.Save();
        Tell(player);
        if (value <= 0)
        {
            _atonedAt.Remove(player);
        }
    }
}
