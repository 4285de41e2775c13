namespace Server;

/// <summary>
/// A cart on its way over several maps. It stands in a room only while its owner is there, and waits where it was left.
/// Its road can have several legs, each a quest of its own, and fights between them: then it stands where the last leg ended.
/// It can't be lost: after a logout or a restart it is back where its present leg starts.
/// </summary>
internal sealed class Escorts
{
    private const int Arrived = 1;

    // The cart halts short of a teleport, and reports come late.
    private const float Slack = 4;
    private const float OwnersRange = 25;

    private const float MetresBetweenCarts = 3.5f;

    // By then clients show the one that goes home, which stands in the same place.
    private const float SecondsToTurnRound = 0.5f;

    private readonly World _world;
    private readonly Dictionary<Player, Escort> _running = [];

    public Escorts(World world)
    {
        _world = world;
        world.Requests.On<C2S_EscortData>((player, _) => player.Send(new S2C_EscortData { questId = QuestOf(player)?.ID ?? 0 }));
        world.Requests.WhenPresent<C2S_StartEscort>((player, _) => Start(player));
        world.Requests.WhenPresent<C2S_EscortPosition>((player, _) => SendPosition(player));
        world.Requests.WhenPresent<C2S_EndEscort>((player, _) => End(player));
        world.Travel.Gates.Teleporting += CarryOver;
        world.Events.Arrived += OnArrived;
        world.Events.Leaving += player => _running.GetValueOrDefault(player)?.Pack();
        world.Events.Killed += (victim, _) => Batter(victim as Player);
        world.Events.Quit += player => _running.Remove(player);
    }

    public Cart? CartOf(Player player) => _running.GetValueOrDefault(player)?.Cart;

    private QuestMetaData? QuestOf(Player player) => _world.Quests.Open(player, QuestGoal.Escort);

    private void OnArrived(Player player)
    {
        if (!_running.ContainsKey(player) && _world.Quests.AtWork(player) is { goal: (int)QuestGoal.Kill } fight && LegAfter(fight) is { } leg)
        {
            _running[player] = SetOut(leg);
        }

        _running.GetValueOrDefault(player)?.Unpack(player);
    }

    // The cart goes on once the fights for it are over.
    private QuestMetaData? LegAfter(QuestMetaData quest)
    {
        var next = _world.Quests.Next(quest);
        while (next is { goal: (int)QuestGoal.Kill, foes: not null })
        {
            next = _world.Quests.Next(next);
        }

        return next is { goal: (int)QuestGoal.Escort, start: not null } ? next : null;
    }

    private Escort SetOut(QuestMetaData quest)
    {
        int[] route = [.. _world.Content.Global.yaBiaoLuJling![quest.route - 1].Split('#').Select(int.Parse)];
        var start = _world.Content.Ground(route[0])!.Nearest(Quests.PointOf(quest.start), 30)!.Value;
        return new Escort(quest, route) { Waiting = new(route[0], new(start, 360)) };
    }

    private void Start(Player player)
    {
        if (QuestOf(player) is not { } quest)
        {
            player.Send(new S2C_StartEscort { error = ErrorId.NoSuchQuest.ToRecord() });
            return;
        }

        var escort = _running.GetValueOrDefault(player);
        bool goesOn = escort is { Cart: not null } && escort.Quest != quest;
        if (escort is null || escort.Quest != quest)
        {
            _running[player] = escort = SetOut(quest) is var fresh && goesOn ? fresh.TakeOver(escort!) : fresh;
        }

        escort.Unpack(player);
        player.Send(new S2C_StartEscort { escortId = escort.Cart?.Id ?? 0 });
        if (goesOn)
        {
            // Its graph has ended. A client starts it anew when it hears that the cart is not at its end yet.
            escort.Cart?.Mend();
            player.Send(new S2C_EndEscort { error = ErrorId.NotNow.ToRecord() });
        }

        PkRules.SetFlags(player, player.PkFlags == PKFlag.NONE ? PKFlag.ESCORT : player.PkFlags);
    }

    private void SendPosition(Player player)
    {
        if (!_running.TryGetValue(player, out var escort))
        {
            Start(player);
            return;
        }

        var answer = new S2C_EscortPosition
        {
            escortId = escort.Cart?.Id ?? 0,
            mapId = escort.Cart?.Room.MapId ?? Room.MapIdOf(escort.Waiting.CopyId, line: 1),
        };
        (answer.posX, answer.posY, answer.posZ, answer.heading) = escort.Cart?.Pose ?? escort.Waiting.Pose;
        player.Send(answer);
    }

    // Who has fallen on the way goes on with a battered cart, and is no longer fair game for the faction's enemies.
    private void Batter(Player? owner)
    {
        if (owner is not null && _running.ContainsKey(owner))
        {
            PkRules.SetFlags(owner, PKFlag.ESCORT_PROTECT);
        }
    }

    private void CarryOver(Player player, Teleport teleport)
    {
        if (_running.GetValueOrDefault(player) is { Cart: { } cart } escort && escort.MapAfter(player.Room.Copy.ID) == teleport.Target
            && cart.DistanceTo(teleport) <= teleport.Radius + escort.Quest.radius + Slack)
        {
            escort.FollowsTo = teleport.Target;
        }
    }

    private void End(Player player)
    {
        if (_running.GetValueOrDefault(player) is { Quest: var leg } && leg != QuestOf(player))
        {
            // It stands where the fight for it is.
            return;
        }

        if (_running.GetValueOrDefault(player) is not { Cart: { } cart, Quest: var quest } escort || cart.Room.Copy.ID != quest.copy
            || cart.Position.DistanceTo(Quests.PointOf(quest.at)) > quest.radius + Slack || player.DistanceTo(cart) > OwnersRange)
        {
            player.Send(new S2C_EndEscort { error = ErrorId.TooFarAway.ToRecord() });
            return;
        }

        player.Send(new S2C_EndEscort { result = Arrived });
        if (LegAfter(quest) is null)
        {
            _running.Remove(player);
            PkRules.SetFlags(player, PKFlag.NONE);
            GoHome(cart);
        }

        _world.Quests.Count(player, QuestGoal.Escort, quest.target);
    }

    private static void GoHome(Cart cart)
    {
        if (Landing.Coming(cart.Room, CopyIds.Town) is { } gate)
        {
            cart.Room.Add(new HomewardCart(cart.Row, cart.Owner.Hero.Name, gate.Position) { Pose = cart.Pose });
        }

        cart.Room.After(SecondsToTurnRound, () => cart.Room.Remove(cart));
    }

    // Several heroes can set out from one place.
    private static Pose BesideOthers(Room room, Pose pose)
    {
        return pose with { Position = Landing.Places(room, pose.Position).FirstOrDefault(IsFree, pose.Position) };

        bool IsFree(Vector3 place) => !room.Objects.Any(thing => thing is Cart && thing.Position.DistanceTo(place) < MetresBetweenCarts);
    }

    private sealed class Escort(QuestMetaData quest, int[] route)
    {
        public QuestMetaData Quest => quest;

        /// <summary>Where the cart is while no room holds it.</summary>
        public required Location Waiting { get; set; }

        /// <summary>The map to which its owner takes it along.</summary>
        public int FollowsTo { get; set; }

        public Cart? Cart { get; private set; }

        public int MapAfter(int copyId) => route.SkipWhile(id => id != copyId).Skip(1).FirstOrDefault();

        public void Unpack(Player owner)
        {
            var room = owner.Room;
            if (FollowsTo == room.Copy.ID)
            {
                room.Ground.Raycast(owner.Position, owner.Position + (owner.Pose.Forward * 3), out var ahead);
                Waiting = new(FollowsTo, owner.Pose with { Position = ahead });
            }

            FollowsTo = 0;
            if (Cart is null && Waiting.CopyId == room.Copy.ID)
            {
                Cart = room.Add(new Cart(owner.World.Content.Row<MonsterMetaData>(quest.target), owner) { Pose = BesideOthers(room, Waiting.Pose) });
            }
        }

        public Escort TakeOver(Escort before)
        {
            (Cart, before.Cart) = (before.Cart, null);
            return this;
        }

        public void Pack()
        {
            if (Cart is { } cart)
            {
                (Waiting, Cart) = (new(cart.Room.Copy.ID, cart.Pose), null);
                cart.Room.Remove(cart);
            }
        }
    }
}
