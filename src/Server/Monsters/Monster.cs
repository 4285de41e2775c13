using static GameData.AttributeType;

namespace Server;

/// <summary>A monster that can be fought. In a single copy it has no mind here: the client drives it.</summary>
internal sealed class Monster : Creature, IQuarry
{
    private const float UsualCriticalDamage = 15000;
    private const float SecondsToBeMade = 5;
    private const float TeamsRange = 40;

    private readonly HashSet<Player> _foes = [];

    public Monster(MonsterMetaData row, Pose home, Room room) : base(EntityType.MONSTER)
    {
        (Row, Home, Pose, Room) = (row, home, home, room);
        Level = row.level + ((room.Run as WaveRun)?.LevelsOutgrown ?? 0);
        Attributes = PlainAttributes();
        room.World.Fights.Buffs.Adjust(this);
        Mind = room.Copy.IsSingleCopy ? null : new MonsterMind(this);
    }

    public MonsterMetaData Row { get; }

    public int RowId => Row.ID;

    /// <summary>Above its row's where the heroes have outgrown the copy.</summary>
    public int Level { get; }

    public Pose Home { get; }

    /// <summary>The point of the wave file that it has come from, if any.</summary>
    public MonsterPoint? Point { get; init; }

    public MonsterMind? Mind { get; }

    public bool IsBoss => Row.Type is 2 or 3;

    public override float Radius => Row.modelRadius;

    /// <summary>A client would take a corpse for a monster with one point of health.</summary>
    public override bool CanBeAnnounced => !IsDead;

    public bool CanBePushed => Row.Type == 1 && Speed > 0 && Mind is not { IsCasting: true };

    /// <summary>Those who have struck it since it was last whole.</summary>
    public IReadOnlySet<Player> Foes => _foes;

    /// <summary>Its foes that are still here, and their teammates nearby.</summary>
    public IEnumerable<Player> Hunters => Room.Players.Where(player => player.IsPresent
        && (_foes.Contains(player) || (DistanceTo(player) <= TeamsRange && _foes.Any(foe => Ties.AreTeammates(foe, player)))));

    public static bool IsOfType(MonsterMetaData row) => row.Type is not (4 or 5 or 6 or 7);

    public bool IsImmuneTo(BuffEffect effect) =>
        (IsBoss && effect is BuffEffect.Stun or BuffEffect.Silence or BuffEffect.Root) || Row.immunityType?.Contains((int)effect) == true;

    public void Provoke(Creature attacker, Reaction reaction)
    {
        if (attacker is Player player)
        {
            _foes.Add(player);
            Mind?.Provoke(player, reaction);
        }
    }

    /// <summary>As if nothing had happened.</summary>
    public void Recover()
    {
        _foes.Clear();
        Room.World.Fights.Buffs.RemoveAll(this);
        Wounds.Heal(this, MaxHealth);
    }

    public override void Tick(float seconds)
    {
        if (!IsDead)
        {
            Legs.Tick(seconds);
            Mind?.Tick();
        }
    }

    public override void AnnounceTo(Player viewer)
    {
        var info = new XMonsterInfo { objectId = (uint)Id, monsterMetaId = Row.ID, level = Level, race = Row.race, masterName = "" }
            .With(info => info.attrInfo, Attributes.ToRecords());
        (info.posX, info.posY, info.posZ, info.heading) = Pose;
        viewer.Send(new S2C_AddMonster { monsterID = (uint)Id, monsterInfo = info });
        if (Mind is not null)
        {
            var announcedAt = Position;
            Room.After(SecondsToBeMade, () => RepeatPlace(viewer, announcedAt));
        }
    }

    protected override Attributes PlainAttributes() => new Attributes
    {
        [CUR_HP] = Math.Max(1, Row.cs_hp),
        [MAX_HP] = Math.Max(1, Row.cs_hp),
        [ATTACK] = Row.cs_att,
        [DEFENCE] = Row.cs_def,
        [ACCURACY] = Row.cs_hit,
        [EVADE] = Row.cs_dodge,
        [CRIT] = Row.cs_crit,
        [TENACITY] = Row.cs_tenacity,
        [MOVE_SPEED] = Row.speed,
        [ATTACK_FREQ] = Row.pingLv,
        [HIT_RATE] = Row.base_hit_rate,
        [CRIT_RATE] = Row.base_crit_rate,
        [CRIT_DAMAGE] = Row.base_baoshang > 0 ? Row.base_baoshang : UsualCriticalDamage,
        [PIERCE] = Row.base_chuantou,
    }.Grown(Row.level, Level, Room.World.Content);

    // A client makes five monsters a second, and drops the steps of those that still wait.
    private void RepeatPlace(Player viewer, Vector3 announcedAt)
    {
        if (Watchers.Contains(viewer) && !IsDead && !Legs.AreMoving && Mind is { Target: null } && Position.DistanceTo(announcedAt) > 0.5f)
        {
            var news = new S2C_SyncMoveStop { objectID = (uint)Id };
            (news.curX, news.curY, news.curZ, news.curHeading) = Pose;
            viewer.Send(news);
        }
    }
}
