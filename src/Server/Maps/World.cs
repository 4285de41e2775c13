namespace Server;

/// <summary>Opens and closes rooms as players come and go, and gives out object ids. For the lobby's thread.</summary>
internal sealed class World(ServerOptions options) : IDisposable
{
    // Everybody in a room hears everybody, so a crowded map is split into lines.
    private const int PlayersInALine = 50;

    // An object id holds its kind above 14 bits of a running number.
    private const int PlayerKind = 4 << 14;
    private const int MostPlayers = (1 << 14) - 1;

    private readonly Dictionary<int, Room> _rooms = [];
    private readonly HashSet<int> _objectIds = [];
    private int _lastNumber;

    public Player Join(Character character)
    {
        var room = FindRoom(character.Place.CopyId);
        room.Seats++;
        do
        {
            _lastNumber = (_lastNumber % MostPlayers) + 1;
        }
        while (!_objectIds.Add(PlayerKind + _lastNumber));

        return new Player(character, PlayerKind + _lastNumber, room, options.Clock);
    }

    public void Leave(Player player)
    {
        player.Character.Place = player.Character.Place with { Pose = player.Pose };
        player.Room.Remove(player);
        _objectIds.Remove(player.ObjectId);
        if (--player.Room.Seats == 0)
        {
            _rooms.Remove(player.Room.MapId);
            player.Room.Dispose();
        }
    }

    public void Dispose()
    {
        foreach (var room in _rooms.Values)
        {
            room.Dispose();
        }
    }

    private Room FindRoom(int copyId)
    {
        for (int line = 1; ; line++)
        {
            int mapId = Room.MapIdOf(copyId, line);
            if (!_rooms.TryGetValue(mapId, out var room))
            {
                return _rooms[mapId] = new Room(mapId, options);
            }

            if (room.Seats < PlayersInALine)
            {
                return room;
            }
        }
    }
}
