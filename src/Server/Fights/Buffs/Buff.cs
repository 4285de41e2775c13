namespace Server;

/// <summary>The values of the buff table's <c>buffEffectType</c> that the server gives a meaning.</summary>
internal enum BuffEffect
{
    Experience = 1,
    Stun = 2,
    Silence = 3,
    Vampire = 4,
    Attribute = 5,
    BloodPool = 9,
    Root = 11,
    SkillDamage = 51,
    SkillCooldown = 52,
    SkillBuffTime = 53,
}

/// <summary>A buff on its carrier.</summary>
internal sealed class Buff(BuffMetaData row, double beganAt)
{
    public BuffMetaData Row => row;

    public BuffEffect Effect => (BuffEffect)row.buffEffectType;

    public double BeganAt => beganAt;

    public required Creature Giver { get; set; }

    public double EndsAt { get; set; }

    public double NextPulse { get; set; } = row.interval > 0 ? beganAt + row.interval : double.PositiveInfinity;

    /// <summary>The health that is left in a blood pool.</summary>
    public float Pool { get; set; }

    public bool ChangesSkill => Effect is >= BuffEffect.SkillDamage and <= BuffEffect.SkillBuffTime;

    public bool ChangesHealth => Effect == BuffEffect.Attribute && row.quZhiAttribute == (int)AttributeType.CUR_HP;

    public bool ChangesAttribute => Effect == BuffEffect.Attribute && !ChangesHealth;

    /// <summary>A client takes these for its own hero's, whoever carries them.</summary>
    public bool IsPrivate => ChangesSkill || Effect == BuffEffect.BloodPool;

    /// <summary>By others. A monster's bar shows every buff that it is told of, also those that are meant to be hidden.</summary>
    public bool IsSeenOn(Creature carrier) => !IsPrivate && (carrier is not Monster || row.isShow == 1);

    /// <summary>What one pulse adds to the carrier's health.</summary>
    public float HealthChange(Creature carrier) =>
        row.buffEffectParam1 + (row.BuffEffectParam2 * (row.quZhiYuan == 1 ? Giver.Attributes[AttributeType.ATTACK] : carrier.MaxHealth));

    public XBuffInfo ToRecord(World world)
    {
        var info = new XBuffInfo { buffId = row.ID, endTime = double.IsFinite(EndsAt) ? (ulong)world.ToClientTime(EndsAt) : 0 };
        return Effect == BuffEffect.BloodPool ? info.With(info => info.currAttributes, [new XAttributeInfo { attrValue = Pool }]) : info;
    }
}
