namespace Server;

/// <summary>
/// The server's own heroes. They are players without a link, so clients hear of them through the same messages as of people,
/// and one person alone sees everything happen that takes several.
/// </summary>
internal sealed class Travellers
{
    // The upper half of the running numbers, which no stored hero reaches.
    private const ulong FirstNumber = 1UL << (Hero.NumberBits - 1);

    private readonly World _world;
    private readonly List<Traveller> _all = [];
    private readonly List<Player> _residents = [];
    private int _made;

    public Travellers(World world)
    {
        _world = world;
        world.Events.Ticked += Tick;
    }

    /// <summary>Those who are always in the game, as many as the server's option says.</summary>
    public IReadOnlyList<Player> Residents => _residents;

    /// <summary>Once all rules stand.</summary>
    public void Settle()
    {
        for (int i = 0; i < _world.Options.Travellers; i++)
        {
            var hero = MakeHero(level: 4 + (i * 5 % 7));

            // One of them has a past, so that a red name can be seen.
            hero.PkValue = i == 6 ? 2 : 0;
            var traveller = Admit(_world.Enter(hero), haunt: i % 8);
            _residents.Add(traveller.Player);
        }
    }

    /// <summary>The next in a round of classes and outfits; for a mirror or a statue it need not enter the game.</summary>
    public Hero MakeHero(int level)
    {
        int number = _made++;
        var roles = _world.Content.Rows<RoleMetaData>();
        var hero = new Hero
        {
            Guid = ((ulong)_world.Options.ServerId << Hero.NumberBits) + FirstNumber + (ulong)number,
            Name = _world.Options.TravellerNames.Of(number),
            Class = roles[number % roles.Count].ID,
            PkState = PKState.ALL,
        };
        _world.Nursery.Outfit(hero);
        _world.Nursery.Raise(hero, questId: 0);
        (hero.Level, hero.Home) = (Math.Clamp(level, 1, _world.Levels.Highest), new(CopyIds.Town));
        Outfits.Dress(hero, _world.Chance);
        return hero;
    }

    /// <summary>One more for a battle, who fights whoever it may and leaves the game when it leaves the room or no person is left in it.</summary>
    public Player Recruit(Room room, Pose pose, int level, int camp = 0)
    {
        var player = _world.Enter(MakeHero(level), (room, pose));
        (player.Camp, player.Hero.PkState) = (camp, (PKState)(room.Copy.PkModel?.FirstOrDefault() ?? 0));
        Admit(player, haunt: null);
        return player;
    }

    public void Dismiss(Player recruit)
    {
        if (_all.RemoveAll(traveller => traveller.Player == recruit) > 0)
        {
            _world.Quit(recruit);
        }
    }

    private Traveller Admit(Player player, int? haunt)
    {
        var traveller = new Traveller(player, haunt);
        _all.Add(traveller);
        return traveller;
    }

    private void Tick(float seconds)
    {
        for (int i = _all.Count - 1; i >= 0; i = Math.Min(i, _all.Count) - 1)
        {
            var (traveller, room) = (_all[i], _all[i].Player.Room);
            if (traveller.IsRecruit && (room.Copy.MapKind != MapType.COPY || room.Players.TrueForAll(static player => player.IsServersOwn)))
            {
                Dismiss(traveller.Player);
            }
            else
            {
                traveller.Tick(seconds);
            }
        }
    }
}
