/*
 * Handles the requests to put on, take off, ride and choose a title, and makes the same changes
 * unasked for other code. Wear is the one path by which equipment changes here, and Ride the one
 * by which the ridden mount does. Each sets the state first and then sends messages, because the
 * item records are built from IsWorn and Ridden as they stand at that moment. Arriving in a copy
 * and being killed both end a ride.
 */
namespace Server;

/// <summary>What heroes wear, ride and are called, and how others come to see it.</summary>
internal sealed class Wardrobe
{
    public Wardrobe(World world)
    {
        // Wear runs before the answer is built, so the client hears of the changed items first and
        // of the success afterwards.
        world.Requests.On<C2S_TakeOnEquip>((player, request) =>
            player.Send(new S2C_TakeOnEquip { error = Wear(player, request.itemGUID, true).ToRecord(), itemGUID = request.itemGUID }));
        world.Requests.On<C2S_TakeOffEquip>((player, request) =>
            player.Send(new S2C_TakeOffEquip { error = Wear(player, request.itemGUID, false).ToRecord(), itemGUID = request.itemGUID }));
        world.Requests.On<C2S_MountRide>(OnRide);
        world.Requests.On<C2S_ChangeTitle>(OnChangeTitle);
        world.Events.Arriving += DismountInCopies;
        world.Events.Killed += (victim, _) => Dismount(victim as Player);
    }

    /// <summary>Titles that a hero holds without an item for them.</summary>
    public List<Func<Hero, int, bool>> FurtherTitles { get; } = [];

    /// <summary>
    /// An item that brings a title is never worn, even if its row names a slot; it works through
    /// SetTitle instead.
    /// </summary>
    public static bool IsWearable(Item item) => item.Slot != 0 && item.Row.connectChenHao == 0;

    /// <summary>Puts on an item, or shows its title, unasked.</summary>
    public void ShowOff(Player player, Item item)
    {
        if (item.Row.connectChenHao != 0)
        {
            SetTitle(player, item.Row.connectChenHao);
        }
        else if (IsWearable(item) && Wear(player, (ulong)item.Id, true) == ErrorId.None)
        {
            player.Send(new S2C_TakeOnEquip { itemGUID = (ulong)item.Id });
        }
    }

    /// <summary>
    /// Does not check that the hero holds the title; that is up to the caller, as in OnChangeTitle.
    /// </summary>
    public static void SetTitle(Player player, int title)
    {
        player.Hero.Title = title;
        player.Save();
        player.Send(new S2C_ChangeTitle { titleId = title });
        player.BroadcastToOthers(new S2C_SyncVisibleTitle { objectId = player.Id, curTitleId = title });
    }

    /// <summary>Unasked, and only if the player rides.</summary>
    public static void Dismount(Player? player)
    {
        if (player?.Ridden is not null)
        {
            Ride(player, null);
        }
    }

    // Watchers must know the new speed before they hear of the mount.
    private static void Ride(Player player, Item? mount)
    {
        // The item to show is the new mount or, on dismounting, the old one, which must be read
        // before Ridden is overwritten.
        var changed = mount ?? player.Ridden;
        bool isNews = mount != player.Ridden;
        player.Ridden = mount;
        // Sent even if nothing changes, since this is also the answer to a request to ride.
        player.Send(new S2C_MountRide { ride = mount is null ? 0 : 1 });
        if (isNews)
        {
            player.RefreshAttributes();
            ShowToOthers(player, changed!);
        }
    }

    private static void ShowToOthers(Player player, Item item) =>
        player.BroadcastToOthers(new S2C_SyncVisibleItems { objectId = player.Id, equipInfo = { HeroRecords.Of(item, player.Ridden) } });

    private static void DismountInCopies(Player player) => Dismount(player.Room.Copy.MapKind == MapType.COPY ? player : null);

    private static ErrorId Wear(Player player, ulong guid, bool isWorn)
    {
        var item = Inventory.Find(player, guid);
        if (item is null || !IsWearable(item) || (item.Row.zhiYe != 0 && item.Row.zhiYe != player.Hero.Class))
        {
            return ErrorId.NoSuchItem;
        }

        // Asking for what is already so counts as success and changes, saves and announces
        // nothing.
        if (item.IsWorn == isWorn)
        {
            return ErrorId.None;
        }

        if (item.IsMount)
        {
            // The ride ends before the worn mount changes, so Ridden never points to a mount that
            // has been taken off or replaced.
            Dismount(player);
        }

        // Keeps one worn item to a slot. The search must come before the new item is marked as
        // worn, or it could find that one.
        if (isWorn && player.Hero.WornIn(item.Slot) is { } replaced)
        {
            replaced.IsWorn = false;
            Inventory.SendChange(player, replaced);
        }

        item.IsWorn = isWorn;
        player.Save();
        Inventory.SendChange(player, item);
        player.RefreshAttributes();

        // No message takes a companion or a dragon away from somebody else's figure.
        if (!isWorn && item.Slot is Slots.Companion or Slots.Dragon)
        {
            // Applies only to taking off; a companion or dragon that is put on is shown like any
            // other item.
            player.Room.Reannounce(player);
        }
        else
        {
            ShowToOthers(player, item);
        }

        return ErrorId.None;
    }

    private static void OnRide(Player player, C2S_MountRide request)
    {
        var mount = player.Hero.WornIn(Slots.Mount);
        // The first case that fits decides, so a request to dismount is never refused, not even
        // for the dead or in a copy.
        var refusal = request.ride == 0 ? ErrorId.None
            : mount is null ? ErrorId.NoSuchItem
            : player.IsDead ? ErrorId.NotNow
            : player.Room.Copy.MapKind == MapType.COPY ? ErrorId.CannotRideHere
            : ErrorId.None;
        if (refusal == ErrorId.None)
        {
            Ride(player, request.ride == 0 ? null : mount);
        }
        else
        {
            // A refusal carries the actual state, so a player who is already riding is told 1 and
            // not 0.
            player.Send(new S2C_MountRide { error = refusal.ToRecord(), ride = player.Ridden is null ? 0 : 1 });
        }
    }

    private void OnChangeTitle(Player player, C2S_ChangeTitle request)
    {
        var (hero, title) = (player.Hero, request.titleId);
        // Title 0 shows none and needs no proof; any other must come from an item or be vouched
        // for by one of FurtherTitles.
        if (title == 0 || hero.Items.Exists(item => item.Row.connectChenHao == title) || FurtherTitles.Exists(holds => holds(hero, title)))
        {
            SetTitle(player, title);
        }
        else
        {
            player.Send(new S2C_ChangeTitle { error = ErrorId.NoSuchItem.ToRecord(), titleId = hero.Title });
        }
    }
}
