using Client.Combat;
using Client.Entities;
using Engine.Interaction;
using message;

namespace Play.Tests.Combat;

/// <summary>A hero in the valley or another map, with no monsters but those made to measure, and all that the fight has shown or had refused.</summary>
internal sealed class Bout : IDisposable
{
    private const int StrawBoar = 102;

    public Bout(HeroSetup hero)
    {
        Game = new Game(hero with { Copy = hero.Copy ?? 2, Level = hero.Level ?? 5 }, server: options => options with { NoteRefusal = Refusals.Add });
        Game.OnServer.Room.Objects.OfType<Server.Monster>().ToList().ForEach(Game.OnServer.Room.Remove);
        Base.RegisterNotification(new Node("Witness").Add(new Witness(Numbers)), ["show_damage"]);
        Game.RunUntil(() => Control.IsCurState(PlayerState.IDLE));
    }

    public Game Game { get; }

    public List<string> Refusals { get; } = [];

    public List<DamageWaveConfig> Numbers { get; } = [];

    public MasterControl Control => ProxyUtil.MasterProxy!.MasterCtrl!;

    public IEnumerable<int> Casts => Game.Sent.OfType<C2S_CastSkill>().Select(cast => cast.skillId);

    public IEnumerable<XSkillTargetInfo> HitsOn(int victimId) =>
        Game.Sent.OfType<C2S_SkillDamageInfo>().Select(report => report.targetInfos.Single()).Where(hit => hit.targetId == victimId);

    public bool Plays(string state) => Game.Body.Animator!.CurrentState().Is(state);

    /// <summary>A monster that neither moves, is moved, strikes nor falls; so far to the right and ahead of the hero.</summary>
    public Server.Monster Post(float right, float ahead) => Spawn(StrawBoar, right, ahead, row =>
        (row.Type, row.speed, row.attackID, row.Skill, row.cs_hp, row.cs_dodge, row.isHuiXue) = (2, 0, 0, [], 1_000_000, 0, 0));

    public Server.Monster Spawn(int rowId, float right, float ahead, Action<MonsterMetaData>? change = null)
    {
        var row = Engine.Content.Copier.Clone(Game.Server.World.Content.Find<MonsterMetaData>(rowId)!);
        change?.Invoke(row);
        var room = Game.OnServer.Room;
        var monster = Server.Spawner.Spawn(room, row, new(room.OnGround(Game.Body.Transform.TransformPoint(new(right, 0, ahead)))!.Value, 0));
        Game.RunUntil(() => ProxyUtil.MonsterProxy!.GetAllMonster()!.Exists(body => body.ObjID == monster.Id));
        return monster;
    }

    /// <summary>By its key, and waits until the hero stands again and the last word has arrived.</summary>
    public void Cast(Key key)
    {
        Game.Press(key);
        Game.Run(0.3f);
        Game.RunUntil(() => Control.IsCurState(PlayerState.IDLE) && Plays("Idle"));
        Game.Run(0.3f + 2 * Game.Delay);
    }

    public void Dispose() => Game.Dispose();

    private sealed class Witness(List<DamageWaveConfig> numbers) : View
    {
        public override void OnNotification(INotification notification) => numbers.Add((DamageWaveConfig)notification.Body!);
    }
}
