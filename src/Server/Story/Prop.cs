namespace Server;

/// <summary>What clients know as a monster, although it does not fight: a gatherable or a cart.</summary>
internal class Prop(MonsterMetaData row) : WorldObject(EntityType.MONSTER)
{
    public MonsterMetaData Row => row;

    public override float Speed => row.speed;

    public float MaxHealth => Math.Max(row.cs_hp, 1);

    public float Health { get; protected set; } = Math.Max(row.cs_hp, 1);

    protected virtual (ulong Guid, string Name) Master => (0, "");

    public override void AnnounceTo(Player viewer)
    {
        var attributes = new Attributes
        {
            [AttributeType.CUR_HP] = Health,
            [AttributeType.MAX_HP] = MaxHealth,
            [AttributeType.MOVE_SPEED] = Speed,
        };
        var info = new XMonsterInfo
        {
            objectId = (uint)Id,
            monsterMetaId = row.ID,
            level = row.level,
            race = row.race,
            masterId = Master.Guid,
            masterName = Master.Name,
        }.With(info => info.attrInfo, attributes.ToRecords(AttributeType.CUR_HP, AttributeType.MAX_HP, AttributeType.MOVE_SPEED));
        (info.posX, info.posY, info.posZ, info.heading) = Pose;
        viewer.Send(new S2C_AddMonster { monsterID = (uint)Id, monsterInfo = info });
    }
}

internal sealed class Gatherable(MonsterMetaData row) : Prop(row)
{
    /// <summary>Null until it is taken. What grows again is another one.</summary>
    public Hero? TakenBy { get; set; }

    public static bool IsOfType(MonsterMetaData row) => row.Type is 4 or 6 or 7;

    /// <summary>The story's own things are there while it asks for them.</summary>
    public override bool IsThereFor(Player viewer) =>
        Row.Type != (int)MonsterType.QUEST_GATHER || viewer.World.Quests.Open(viewer, QuestGoal.Gather)?.target == Row.ID;
}

/// <summary>Its owner's client drives it.</summary>
internal sealed class Cart(MonsterMetaData row, Player owner) : Prop(row)
{
    public Player Owner => owner;

    /// <summary>No message puts a cart back, so it must be able to catch up with any stall. It is no sooner at its goal for that.</summary>
    public SpeedCheck SpeedCheck { get; } = new(owner.World.Now, secondsSaved: float.PositiveInfinity);

    protected override (ulong Guid, string Name) Master => (owner.Hero.Guid, owner.Hero.Name);

    /// <summary>Robbers take it apart, and nobody can kill it: whoever sent them looks after what is left.</summary>
    public void Suffer(Monster robber, int skillId)
    {
        float before = Health;
        Health = Math.Max(0, Health - robber.Attributes[AttributeType.ATTACK]);
        Tell(robber, Health - before, skillId);
    }

    public void Mend()
    {
        if (Health < MaxHealth)
        {
            Health = MaxHealth;
            Tell(this, 0, skillId: 0);
        }
    }

    private void Tell(WorldObject source, float change, int skillId) => Broadcast(new S2C_RoleHPChange
    {
        objectId = source.Id,
        targetId = Id,
        blood = change,
        curHp = Health,
        skillOrBuff = change < 0,
        skillOrBuffID = skillId,
    });
}

/// <summary>A cart that has been delivered. The ox takes it to the gate by which it came, and nobody drives it.</summary>
internal sealed class HomewardCart(MonsterMetaData row, string ownersName, Vector3 gate) : Prop(row)
{
    private const float Near = 1;

    // A client would drive its own player's cart, and takes one without a master for a monster.
    private const ulong Nobody = 1;

    private Legs? _legs;

    protected override (ulong Guid, string Name) Master => (Nobody, ownersName);

    public override void Tick(float seconds)
    {
        _legs ??= new(this);
        _legs.Tick(seconds);
        if (!_legs.AreMoving && !_legs.Towards(gate, Near))
        {
            Room.Remove(this);
        }
    }
}
