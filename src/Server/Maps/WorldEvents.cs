namespace Server;

/// <summary>The moments at which the rules of the game join in. Listeners run in the order in which <see cref="World"/> makes the rules.</summary>
internal sealed class WorldEvents
{
    /// <summary>The hero has entered the game, and is on its way to a room. Nothing has been sent yet.</summary>
    public event Action<Player>? Entered;

    /// <summary>Send what the client must know of its hero: on entering, and again after a reconnect.</summary>
    public event Action<Player>? Briefing;

    /// <summary>The client is back and has been briefed. Repeat the answers that it may still wait for.</summary>
    public event Action<Player>? Reconnected;

    /// <summary>The player's scene stands, also anew after a reconnect. No object has been announced yet.</summary>
    public event Action<Player>? Arriving;

    /// <summary>The same, once the objects in sight have been announced.</summary>
    public event Action<Player>? Arrived;

    /// <summary>A viewer has just been told of an object.</summary>
    public event Action<WorldObject, Player>? Announced;

    /// <summary>A step of the player has been believed; it began at that point.</summary>
    public event Action<Player, Vector3>? Moved;

    /// <summary>The player is about to leave its room, for another or for good. It is still present, unless it never arrived.</summary>
    public event Action<Player>? Leaving;

    /// <summary>The hero has left the game.</summary>
    public event Action<Player>? Quit;

    public event Action<Room>? RoomOpened;

    /// <summary>After the rooms' ticks, with its length in seconds.</summary>
    public event Action<float>? Ticked;

    /// <summary>Fill in what others are to see of the player beyond its hero.</summary>
    public event Action<Player, XPlayerVisibleInfo>? Describing;

    public event Action<Player>? LevelRaised;

    /// <summary>The victim and, if there is one, its killer. Once for each death.</summary>
    public event Action<Creature, Creature?>? Killed;

    public void RaiseEntered(Player player) => Entered?.Invoke(player);

    public void RaiseBriefing(Player player) => Briefing?.Invoke(player);

    public void RaiseReconnected(Player player) => Reconnected?.Invoke(player);

    public void RaiseArriving(Player player) => Arriving?.Invoke(player);

    public void RaiseArrived(Player player) => Arrived?.Invoke(player);

    public void RaiseAnnounced(WorldObject thing, Player viewer) => Announced?.Invoke(thing, viewer);

    public void RaiseMoved(Player player, Vector3 from) => Moved?.Invoke(player, from);

    public void RaiseLeaving(Player player) => Leaving?.Invoke(player);

    public void RaiseQuit(Player player) => Quit?.Invoke(player);

    public void RaiseRoomOpened(Room room) => RoomOpened?.Invoke(room);

    public void RaiseTicked(float seconds) => Ticked?.Invoke(seconds);

    public void RaiseDescribing(Player player, XPlayerVisibleInfo info) => Describing?.Invoke(player, info);

    public void RaiseLevelRaised(Player player) => LevelRaised?.Invoke(player);

    public void RaiseKilled(Creature victim, Creature? killer) => Killed?.Invoke(victim, killer);
}
