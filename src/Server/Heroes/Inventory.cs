namespace Server;

/// <summary>What heroes own: getting it, losing it and using it.</summary>
internal sealed class Inventory
{
    private const int LargestStack = 999;

    private readonly World _world;

    public Inventory(World world)
    {
        _world = world;
        world.Requests.On<C2S_ItemUse>(OnUse);
        world.Events.Briefing += SendAll;
    }

    /// <summary>
    /// What using an item does. Each is asked in turn, and answers null if the item is not its affair,
    /// <see cref="ErrorId.None"/> when it has taken effect, or else why not. One of the stack is then used up.
    /// </summary>
    public List<Func<Player, ItemMetaData, C2S_ItemUse, ErrorId?>> Uses { get; } = [];

    /// <summary>Without a word to anybody.</summary>
    public static Item Stack(Hero hero, ItemMetaData row, int count)
    {
        if (hero.FindItem(row.ID) is not { } item)
        {
            hero.Items.Add(item = new Item(row));
        }

        bool isUnique = Wardrobe.IsWearable(item) || row.connectChenHao != 0;
        item.Count = (int)Math.Min((long)item.Count + count, isUnique ? 1 : LargestStack);
        return item;
    }

    /// <summary>Those of the items that are for any class or for the hero's.</summary>
    public IEnumerable<(ItemMetaData Row, int Count)> Fitting(Hero hero, Dictionary<int, int>? items) => (items ?? [])
        .Select(entry => (Row: _world.Content.Row<ItemMetaData>(entry.Key), Count: entry.Value))
        .Where(entry => entry.Row.zhiYe == 0 || entry.Row.zhiYe == hero.Class);

    public Item Give(Player player, ItemMetaData row, int count)
    {
        bool isNew = player.Hero.FindItem(row.ID) is null;
        var item = Stack(player.Hero, row, count);
        player.Save();
        if (isNew)
        {
            player.Send(new S2C_AddItem { itemInfo = { HeroRecords.Of(item, player.Ridden) } });
        }
        else
        {
            SendChange(player, item);
        }

        if (isNew && row.connectChenHao != 0)
        {
            player.Send(new S2C_AddTitle { titleId = row.connectChenHao });
        }

        return item;
    }

    /// <summary>A reward is seen at once: what is new and can be worn is put on.</summary>
    /// <param name="replaces">Also in the place of what the player wears already.</param>
    public void Reward(Player player, Dictionary<int, int>? items, bool replaces = true)
    {
        foreach (var (row, count) in Fitting(player.Hero, items))
        {
            bool isNew = player.Hero.FindItem(row.ID) is null;
            var item = Give(player, row, count);
            if (isNew && (replaces || player.Hero.WornIn(item.Slot) is null))
            {
                _world.Wardrobe.ShowOff(player, item);
            }
        }
    }

    public static void Take(Player player, Item item, int count)
    {
        item.Count -= count;
        player.Save();
        if (item.Count > 0)
        {
            SendChange(player, item);
            return;
        }

        player.Hero.Items.Remove(item);
        player.Send(new S2C_RemoveItem { itemGUID = { (ulong)item.Id } });
    }

    public static void SendChange(Player player, Item item) =>
        player.Send(new S2C_ItemChanged { itemInfo = { HeroRecords.Of(item, player.Ridden) } });

    public static Item? Find(Player player, ulong guid) => guid <= int.MaxValue ? player.Hero.FindItem((int)guid) : null;

    private static void SendAll(Player player)
    {
        var hero = player.Hero;
        player.Send(new S2C_CharacterEquipInfo { curTitleId = hero.Title }
            .With(news => news.equipInfo, HeroRecords.Worn(hero, player.Ridden))
            .With(news => news.titleIds, hero.Items.Select(item => item.Row.connectChenHao).Where(title => title != 0)));
        player.Send(new S2C_CharacterBagInfo()
            .With(news => news.itemInfo, hero.Items.Where(item => !item.IsWorn).Select(item => HeroRecords.Of(item, ridden: null))));
    }

    private void OnUse(Player player, C2S_ItemUse request)
    {
        var item = Find(player, request.itemGUID);
        var result = item is null ? ErrorId.NoSuchItem
            : player.IsDead || !player.IsPresent || Wardrobe.IsWearable(item) ? ErrorId.NotNow
            : Uses.Select(use => use(player, item.Row, request)).FirstOrDefault(answer => answer is not null) ?? ErrorId.NotNow;
        if (result == ErrorId.None)
        {
            Take(player, item!, 1);
        }

        player.Send(new S2C_ItemUse { error = result.ToRecord(), itemGUID = request.itemGUID, metaItemID = item?.Id ?? 0 });
    }
}
