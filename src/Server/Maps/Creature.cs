namespace Server;

/// <summary>An object with health, which can fight: a player, a monster or a mirror.</summary>
internal abstract class Creature(EntityType kind) : WorldObject(kind)
{
    public Attributes Attributes { get; protected set; } = new();

    public float Health
    {
        get => Attributes[AttributeType.CUR_HP];
        set => Attributes[AttributeType.CUR_HP] = Math.Clamp(value, 0, MaxHealth);
    }

    public float MaxHealth => Attributes[AttributeType.MAX_HP];

    public override float Speed => Attributes[AttributeType.MOVE_SPEED];

    public bool IsDead => Health <= 0;

    public virtual float Radius => 0.5f;

    public CombatState Combat { get; } = new();

    /// <summary>They walk only a creature that the server drives.</summary>
    public Legs Legs => field ??= new(this);

    /// <summary>After a change of level, gear, mount or buffs: works the attributes out anew and tells everybody.</summary>
    public void RefreshAttributes(bool heals = false)
    {
        var before = Attributes;
        Attributes = PlainAttributes();
        Room.World.Fights.Buffs.Adjust(this);
        Health = heals ? MaxHealth : before[AttributeType.CUR_HP];
        Attributes[AttributeType.ANGRY] = before[AttributeType.ANGRY];
        (this as Player)?.SendAttributes();
        BroadcastToOthers(new S2C_SyncVisibleAttr { objectId = Id }.With(news => news.attrInfo, Attributes.ToRecords()));
    }

    /// <summary>Without buffs, and at full health.</summary>
    protected abstract Attributes PlainAttributes();
}
