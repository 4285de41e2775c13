namespace Server;

/// <summary>
/// A cart on its way over several maps. It stands in a room only while its owner is there, and waits where it was left.
/// It can't be lost: after a logout or a restart it is back at its start.
/// </summary>
internal sealed class Escorts
{
    private const int Arrived = 1;

    // The cart halts short of a teleport, and reports come late.
    private const float Slack = 4;
    private const float OwnersRange = 25;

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
        world.Events.Arrived += player => _running.GetValueOrDefault(player)?.Unpack(player);
        world.Events.Leaving += player => _running.GetValueOrDefault(player)?.Pack();
        world.Events.Killed += (victim, _) => Batter(victim as Player);
        world.Events.Quit += player => _running.Remove(player);
    }

    private QuestMetaData? QuestOf(Player player) => _world.Quests.Open(player, QuestGoal.Escort);

    private void Start(Player player)
    {
        if (QuestOf(player) is not { } quest)
        {
            player.Send(new S2C_StartEscort { error = ErrorId.NoSuchQuest.ToRecord() });
            return;
        }

        if (!_running.TryGetValue(player, out var escort))
        {
            int[] route = [.. _world.Content.Global.yaBiaoLuJling![quest.route - 1].Split('#').Select(int.Parse)];
            var start = _world.Content.Ground(route[0])!.Nearest(Quests.PointOf(quest.start), 30)!.Value;
            _running[player] = escort = new Escort(quest, route) { Waiting = new(route[0], new(start, 360)) };
        }

        escort.Unpack(player);
        player.Send(new S2C_StartEscort { escortId = escort.Cart?.Id ?? 0 });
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
        if (_running.GetValueOrDefault(player) is not { Cart: { } cart, Quest: var quest } escort || cart.Room.Copy.ID != quest.copy
            || cart.Position.DistanceTo(Quests.PointOf(quest.at)) > quest.radius + Slack || player.DistanceTo(cart) > OwnersRange)
        {
            player.Send(new S2C_EndEscort { error = ErrorId.TooFarAway.ToRecord() });
            return;
        }

        _running.Remove(player);
        player.Send(new S2C_EndEscort { result = Arrived });
        PkRules.SetFlags(player, PKFlag.NONE);
        escort.Pack();
        _world.Quests.Count(player, QuestGoal.Escort, quest.target);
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
                Cart = room.Add(new Cart(owner.World.Content.Row<MonsterMetaData>(quest.target), owner) { Pose = Waiting.Pose });
            }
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
