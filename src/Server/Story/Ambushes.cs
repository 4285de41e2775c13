namespace Server;

/// <summary>
/// Foes that come for one hero, because a quest of the story says so. They lie in wait at the place of a fight, or come once
/// the hero has found the first of what it gathers: a few at a time, and the next as soon as one has fallen. Where the
/// hero's cart stands, they are after that. They leave with their hero, and when the quest is done.
/// </summary>
internal sealed class Ambushes
{
    private const int AtATime = 3;
    private const float Range = 15;
    private const float Scatter = 6;
    private const double SecondsBetweenLooks = 0.5;
    private const double SecondsOfRespite = 6;

    private readonly World _world;
    private readonly Dictionary<Player, Ambush> _ambushes = [];
    private double _nextLook;

    public Ambushes(World world)
    {
        _world = world;
        world.Events.Ticked += _ => Look();
        world.Events.Leaving += player =>
        {
            if (_ambushes.Remove(player, out var ambush))
            {
                ambush.Disband();
            }
        };
    }

    private void Look()
    {
        if (_world.Now < _nextLook)
        {
            return;
        }

        _nextLook = _world.Now + SecondsBetweenLooks;
        foreach (var player in _world.Players)
        {
            var quest = _world.Quests.AtWork(player);
            var ambush = _ambushes.GetValueOrDefault(player);
            if (ambush is null)
            {
                if (quest is { foes: not null } && IsDue(player, quest))
                {
                    _ambushes[player] = new(player, quest, _world.Escorts.CartOf(player));
                }
            }
            else if (ambush.Quest != quest)
            {
                if (ambush.Withdraw())
                {
                    _ambushes.Remove(player);
                }
            }
            else if (ambush.Cart is { IsPresent: true, Health: 0 } cart)
            {
                ambush.Disband();
                _ambushes[player] = new(player, quest, cart) { NextAt = _world.Now + SecondsOfRespite };
                cart.Mend();
                _world.Quests.StartOver(player);
            }
            else if (_world.Now >= ambush.NextAt)
            {
                ambush.SendMore();
            }
        }
    }

    private static bool IsDue(Player player, QuestMetaData quest) =>
        player is { IsPresent: true, IsDead: false } && player.Room.Copy.ID == quest.copy && player.Position.DistanceTo(Quests.PointOf(quest.at)) <= Range
        && (IsFight(quest) || player.Hero.Quest.Progress > 0);

    private static bool IsFight(QuestMetaData quest) => quest.goal == (int)QuestGoal.Kill;

    private sealed class Ambush(Player player, QuestMetaData quest, Cart? cart)
    {
        private readonly Room _room = player.Room;
        private readonly List<Monster> _foes = [];
        private readonly Queue<int> _waiting = new();
        private bool _hasBegun;

        public QuestMetaData Quest => quest;

        public Cart? Cart => cart;

        public double NextAt { get; init; }

        public void SendMore()
        {
            _foes.RemoveAll(foe => foe.IsDead);
            if (_foes.Count == 0 && _waiting.Count == 0 && (!_hasBegun || IsFight(quest)))
            {
                CallAll();
            }

            while (_foes.Count < AtATime && _waiting.TryDequeue(out int rowId))
            {
                var middle = _room.OnGround(Quests.PointOf(quest.at), radius: 10) ?? player.Position;
                var place = _room.Around(middle, Scatter);
                var foe = Spawner.Spawn(_room, _room.World.Content.Row<MonsterMetaData>(rowId), Pose.Facing(place, player.Position - place));
                _foes.Add(foe);
                if (cart is null)
                {
                    foe.Provoke(player, Reaction.None);
                }
                else
                {
                    foe.Mind?.Booty = cart;
                }
            }
        }

        /// <summary>Calls off those who are still after the hero. Who has been taken on by a friend at the same quest fights on. True when nobody is left.</summary>
        public bool Withdraw()
        {
            _waiting.Clear();
            _foes.RemoveAll(foe => foe.IsDead);
            _foes.Where(foe => foe.Mind is not { } mind || mind.IsAtRest).ToList().ForEach(SendAway);
            foreach (var mind in _foes.Select(foe => foe.Mind!).Where(mind => mind.Target is { } target && _room.World.Quests.AtWork(target) != quest))
            {
                mind.GiveUp();
            }

            return _foes.Count == 0;
        }

        public void Disband() => _foes.ToList().ForEach(SendAway);

        // In a fight those that have fallen do not come again, unless that did not count for the hero.
        private void CallAll()
        {
            _hasBegun = true;
            foreach (int rowId in quest.foes!.SelectMany(foe => Enumerable.Repeat(foe.Key, foe.Value)).Skip(IsFight(quest) ? player.Hero.Quest.Progress : 0))
            {
                _waiting.Enqueue(rowId);
            }
        }

        private void SendAway(Monster foe)
        {
            _room.Remove(foe);
            _foes.Remove(foe);
        }
    }
}
