using message;
using Server;

namespace Play.Tests.Servers;

/// <summary>The real server and tables, with scripted clients that fight as the real one reports it.</summary>
public abstract class FightFixture : IDisposable
{
    protected const int Valley = 2;
    protected const int NightValley = 3;
    protected const int Frog = 101;
    protected const int Fox = 103;
    protected const int Chief = 109;

    /// <summary>Open ground in both valleys, out of every monster's sight.</summary>
    protected static readonly (float X, float Z) Meadow = (-203, 136);

    protected FightFixture(int travellers = 0) => Server = new(options => options with { NoteRefusal = Refusals.Add, Travellers = travellers });

    protected List<string> Refusals { get; } = [];

    private protected LockstepServer Server { get; }

    private protected Server.World World => Server.World;

    public void Dispose()
    {
        Server.Dispose();
        GC.SuppressFinalize(this);
    }

    private protected Bot Join(string name = "Mei", int heroClass = 1, int copy = Valley, int level = 6, Dictionary<int, int>? items = null) =>
        Server.Join(new() { Name = name, Class = heroClass, Copy = copy, Level = level, At = copy is Valley or NightValley ? Meadow : null, Items = items });

    /// <summary>Beside the bot, and never coming back.</summary>
    private protected Monster Spawn(Bot near, int rowId, float metres = 2)
    {
        var room = near.Player.Room;
        var place = room.OnGround(near.Player.Position + new Vector3(0, 0, metres), radius: 2)!.Value;
        var monster = Spawner.Spawn(room, World.Content.Row<MonsterMetaData>(rowId), new(place, 0));
        Server.Exchange();
        return monster;
    }

    private protected static void Cast(Bot bot, int skillId, Creature? target = null) =>
        bot.Tell(new C2S_CastSkill { skillId = skillId, targetId = target?.Id ?? 0 });

    /// <summary>An honest report of a plain hit, with the figure that the client would show.</summary>
    private protected C2S_SkillDamageInfo Report(Creature attacker, Creature victim, string damageId)
    {
        var damage = World.Content.Find<DamageMetaData>(damageId)!;
        var skill = World.Content.Row<SkillMetaData>(damage.correspondSkill);
        int level = attacker is Player { Hero: var hero } ? World.Fights.Skills.LevelOf(hero.Class, hero.Level, skill) : 1;
        var formula = new DamageFormula(damage, skill, World.Content.Global, attacker.Id, attacker.Attributes, victim.Id, victim.Attributes, level);
        var claim = new XSkillTargetInfo { targetId = (uint)victim.Id, damageId = damageId, damage = formula.Amount(0, critical: false) };
        (claim.backToX, claim.backToY, claim.backToZ, _) = victim.Pose;
        return new() { attackerId = attacker.Id, skillId = skill.skillID, targetInfos = { claim } };
    }

    /// <summary>Those of the class's skills that strike, each with its blows in their order: the damage row and the seconds.</summary>
    private protected (int Id, (string Row, float Seconds)[] Blows)[] SkillsOf(int heroClass) =>
    [
        .. from id in World.Content.Row<RoleMetaData>(heroClass).skill
           let blows = World.Content.TimingOf(id)!.Blows.SelectMany(row => row.Value.Select(seconds => (row.Key, seconds))).OrderBy(blow => blow.seconds)
           where blows.Any()
           select (id, blows.Take(World.Content.Row<SkillMetaData>(id).damageTimes).ToArray()),
    ];

    /// <summary>The first move of the bot's combo, and the time that it takes.</summary>
    private protected void Strike(Bot bot, Creature victim)
    {
        int skill = (bot.Hero.Class * 1000) + 1;
        Cast(bot, skill, victim);
        bot.Tell(Report(bot.Player, victim, $"{skill}"));
        Server.Run(0.5f);
    }

    private protected void Fell(Bot bot, Creature victim)
    {
        victim.Health = 1;
        Strike(bot, victim);
        Assert.True(victim.IsDead);
    }
}
