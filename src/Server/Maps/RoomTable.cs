namespace Server;

/// <summary>Opens and closes rooms as players come and go.</summary>
internal sealed class RoomTable(World world)
{
    private const int MostPlayersInALine = 50;
    private const int FewestLines = 2;

    private readonly Dictionary<int, Room> _rooms = [];
    private readonly List<Room> _ticking = [];
    private int _lastPrivateLine;

    public IReadOnlyCollection<Room> All => _rooms.Values;

    public static int Seats(CopyMetaData copy) => copy.playerNumLimit > 0 ? copy.playerNumLimit : MostPlayersInALine;

    public Room? Find(int copyId, int line) => _rooms.GetValueOrDefault(Room.MapIdOf(copyId, line));

    public Room? FindOwned(int copyId, ulong owner) => All.FirstOrDefault(room => room.Copy.ID == copyId && room.Owner == owner);

    /// <summary>How many lines of a public map one may choose from.</summary>
    public int LineCount(CopyMetaData copy) =>
        All.Where(room => room.Copy == copy).Select(room => room.Line).Append(FewestLines).Max();

    public bool IsFull(CopyMetaData copy, int line) => Find(copy.ID, line)?.Players.Count >= Seats(copy);

    /// <summary>The line that is wished for if it is on offer and has a seat, else the first that has one.</summary>
    public Room Public(CopyMetaData copy, int wish = 0)
    {
        int line = wish >= 1 && wish <= LineCount(copy) && !IsFull(copy, wish)
            ? wish
            : Enumerable.Range(1, ushort.MaxValue).First(line => !IsFull(copy, line));
        return Find(copy.ID, line) ?? Open(copy, line, owner: 0);
    }

    /// <summary>A new room. Each has a line number of its own, since a client loads nothing when the map id stays the same.</summary>
    public Room OpenPrivate(CopyMetaData copy, ulong owner)
    {
        do
        {
            _lastPrivateLine = (_lastPrivateLine % ushort.MaxValue) + 1;
        }
        while (Find(copy.ID, _lastPrivateLine) is not null);

        return Open(copy, _lastPrivateLine, owner);
    }

    /// <summary>The room that takes the place of one that has ended.</summary>
    public Room Reopen(Room ended) =>
        ended.Owner == 0 ? Public(ended.Copy, ended.Line) : FindOwned(ended.Copy.ID, ended.Owner) ?? OpenPrivate(ended.Copy, ended.Owner);

    public void Tick(float seconds)
    {
        _ticking.Clear();
        _ticking.AddRange(All);
        foreach (var room in _ticking)
        {
            try
            {
                TickOrClose(room, seconds);
            }
            catch (Exception fault)
            {
                world.Options.Report($"A tick of map {room.MapId} has failed: {fault}");
            }
        }
    }

    private void TickOrClose(Room room, float seconds)
    {
        if (room.Players.Count > 0)
        {
            room.Tick(seconds);
            return;
        }

        room.IsOpen = false;
        _rooms.Remove(room.MapId);
    }

    private Room Open(CopyMetaData copy, int line, ulong owner)
    {
        var room = new Room(world, copy, line, owner);
        _rooms.Add(room.MapId, room);
        world.Events.RaiseRoomOpened(room);
        return room;
    }
}
