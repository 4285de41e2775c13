namespace Server;

/// <summary>What lasts of a character from one stay in the game to the next. While it is in the game it has a <see cref="Player"/>.</summary>
internal sealed class Hero : IStored
{
    /// <summary>A GUID is the server's id above this many bits of a running number.</summary>
    public const int NumberBits = 50;

    public required ulong Guid { get; init; }

    /// <summary>Null for a hero of the server's own, which is never stored.</summary>
    public Account? Account { get; init; }

    public required string Name { get; init; }

    /// <summary>Its row in the table of roles.</summary>
    public required int Class { get; init; }

    public DateTimeOffset CreatedAt { get; init; } = DateTimeOffset.UnixEpoch;

    public DateTimeOffset LastLogin { get; set; } = DateTimeOffset.UnixEpoch;

    public int Level { get; set; } = 1;

    /// <summary>Earned since the last level.</summary>
    public int Experience { get; set; }

    /// <summary>Where it enters the game, and where it returns to from a copy.</summary>
    public Location Home { get; set; } = new(CopyIds.Town);

    public QuestStep Quest { get; set; }

    public List<Item> Items { get; } = [];

    /// <summary>The one that is shown, or 0.</summary>
    public int Title { get; set; }

    public PKState PkState { get; set; }

    public int PkValue { get; set; }

    /// <summary>The client's own affair: it goes back as it came.</summary>
    public byte[]? ClientData { get; set; }

    public bool IsDeleted { get; set; }

    public Item? FindItem(int itemId) => Items.Find(item => item.Id == itemId);

    public Item? WornIn(int slot) => Items.Find(item => item.IsWorn && item.Slot == slot);

    public IEnumerable<Statement> Snapshot() => HeroRows.Of(this);
}

/// <summary>A hero's stack of one kind of item. There is never a second, so the kind's id also serves as its GUID.</summary>
internal sealed class Item(ItemMetaData row)
{
    public ItemMetaData Row => row;

    public int Id => row.ID;

    /// <summary>Where it is worn; 0 for what can't be.</summary>
    public int Slot => row.equipType;

    public bool IsMount => Slot == Slots.Mount;

    public int Count { get; set; }

    public bool IsWorn { get; set; }
}

/// <summary>The slots that have rules of their own.</summary>
internal static class Slots
{
    public const int Companion = 201;
    public const int Mount = 301;
    public const int Dragon = 1201;
    public const int Wings = 1301;
    public const int Festive = 1601;
}

/// <summary>The story is one chain of quests, and this is a hero's place in it. Quest 0 lies behind its end.</summary>
internal readonly record struct QuestStep(int Id, bool IsAccepted, int Progress = 0);
