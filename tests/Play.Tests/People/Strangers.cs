using Client.Players;
using Engine.Rendering;
using message;

namespace Play.Tests.People;

/// <summary>A hero in the town, and other players who exist only as made-up messages. The tests of a class share one.</summary>
public sealed class Strangers : IDisposable
{
    internal Game Game { get; } = new(new HeroSetup { Level = 10 });

    public static PlayerProxy Players => ProxyUtil.PlayerProxy!;

    public Vector3 Here => Game.Body.Transform.Position;

    /// <summary>Well clear of the ids that the server gives.</summary>
    public static int Id(int number) => 0x10000 + 1000 + number;

    public static Player Body(int number) => Players.GetPlayer(Id(number)) ?? throw new InvalidOperationException($"{number} has no body.");

    public static void Notify(string name, string? type, object? body = null) => AppFacade.Instance.SendNotification(name, body, type);

    public static XItemInfo Item(int id, bool isWorn = true) => new() { metaItemID = id, curAppearance = id, equipType = isWorn ? 1 : 0, show = isWorn ? 1 : 0 };

    /// <summary>All of a model that a camera would draw, without shadow and rain.</summary>
    public static List<Renderer> Drawn(Node model) => model.GetComponentsInChildren<Renderer>().FindAll(part => part.Enabled && part is not Engine.Effects.Ribbon);

    public static Mesh? Clothes(Node model) => model.GetComponent<AvatarInfo>()!.body!.Mesh;

    public static Node Weapon(Node model) => model.GetComponent<EquipmentManager>()!.GetEquipment("Weapon")!.EquipmentGO!;

    /// <summary>Sends away all whom an earlier test has left.</summary>
    public Strangers Emptied()
    {
        Game.FrameRate = 30;
        Notify("Player", "ClearPlayer");
        Players.OnClear();
        Notify("Setting", "SetPlayerCount", 20.0);
        Game.Step();
        return this;
    }

    public XPlayerVisibleInfo Describe(int number, int job = 1, params int[] items)
    {
        var info = new XPlayerVisibleInfo
        {
            objectID = Id(number),
            characterGUID = (ulong)number,
            account = "",
            characterName = $"Guest {number}",
            characterType = job,
            attrInfo = { new() { attrType = 0, attrValue = 500 }, new() { attrType = 1, attrValue = 900 }, new() { attrType = 8, attrValue = 6 } },
        };
        (info.posX, info.posY, info.posZ) = (Here.X, Here.Y, Here.Z);
        info.equipInfo.AddRange(items.Select(item => Item(item)));
        return info;
    }

    public void Announce(XPlayerVisibleInfo info) => Game.Receive(new S2C_AddPlayer { playerID = (uint)info.objectID, visibleInfo = info });

    /// <summary>Returns when it stands, dressed.</summary>
    public Player Add(int number, int job = 1, params int[] items) => Add(Describe(number, job, items));

    public Player Add(XPlayerVisibleInfo info)
    {
        Announce(info);
        Game.RunUntil(() => Players.GetPlayer(info.objectID) is not null, 10);
        Settle();
        return Players.GetPlayer(info.objectID)!;
    }

    /// <summary>Past the scripts, which would share the visible places out anew.</summary>
    public static void Remove(int number) => Notify("Player", "RemovePlayer", Id(number));

    public void Change(int number, params XItemInfo[] items)
    {
        var news = new S2C_SyncVisibleItems { objectId = Id(number) };
        news.equipInfo.AddRange(items);
        Game.Receive(news);
        Settle();
    }

    public void Settle() => Game.Run(0.7f);

    public void Dispose() => Game.Dispose();
}
