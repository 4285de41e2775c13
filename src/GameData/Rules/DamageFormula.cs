using static GameData.AttributeType;

namespace GameData;

/// <summary>
/// The arithmetic of one hit, without its dice: the client rolls them, and the server works out the same figure from what was rolled.
/// The order of the operations is part of the rule, since floats round.
/// </summary>
/// <param name="SkillLevel">The reporting player's level in the skill, whoever strikes.</param>
/// <param name="BuffBonus">The sum of that player's damage buffs on the skill.</param>
public readonly record struct DamageFormula(
    DamageMetaData Damage, SkillMetaData Skill, GlobalParamMetaData Global,
    int AttackerId, IAttributes Attacker, int VictimId, IAttributes Victim, int SkillLevel = 1, float BuffBonus = 0)
{
    /// <summary>A roll lies between 1 and this, and rates are in parts of it.</summary>
    public const float Whole = 10000;

    private const float EvasionWeight = 4;
    private const float TenacityWeight = 12;

    /// <summary>Not a number when there is neither accuracy nor evasion: such a hit always misses.</summary>
    public float HitChance => Skill.addHitRate * 0.01f + (Of(Attacker, HIT_RATE) / Whole + HitShare(Of(Attacker, ACCURACY), Of(Victim, EVADE)));

    /// <summary>The skill's own share counts only in whole hundreds.</summary>
    public float CritChance => Skill.addCritRate / 100 + (Of(Attacker, CRIT_RATE) / Whole + CritShare(Of(Attacker, CRIT), Of(Victim, TENACITY)));

    /// <summary>How far the spread may lie from 0, either way.</summary>
    public float WidestSpread => Global.damCoefficient / 100;

    public static float HitShare(float accuracy, float evasion) => accuracy / (accuracy + evasion * EvasionWeight);

    public static float CritShare(float crit, float tenacity) => crit / (crit + tenacity * TenacityWeight);

    public bool Hits(float roll) => roll * 0.0001f <= HitChance;

    public bool Crits(float roll) => roll / Whole <= CritChance;

    /// <summary>What a hit that lands takes; always above 0.</summary>
    public float Amount(float spread, bool critical)
    {
        float share = BuffBonus + (Skill.upDamagePercent * (SkillLevel - 1) + Damage.DamagePercent);
        float amount = (spread + 1) * (Damage.DamageFixed + AttackAgainstDefence() * share);
        if (critical)
        {
            amount *= Of(Attacker, CRIT_DAMAGE) / Whole;
        }

        amount = amount * FactorOfKinds() + Of(Attacker, HOLY_DAMAGE);
        return amount > 0 ? amount : 1;
    }

    private static float Of(IAttributes character, AttributeType type) => character.GetAttributeFinalValueByType(type);

    private float AttackAgainstDefence()
    {
        float attack = Of(Attacker, ATTACK) + Skill.upDamageFixed * (SkillLevel - 1);
        float pierce = Of(Attacker, PIERCE) / Whole;
        float defence = MathF.Max(0, (pierce < 1 ? 1 - pierce : 0) * Of(Victim, DEFENCE));
        float divisor = attack + defence * Global.defCoefficient;
        return divisor == 0 ? 0 : attack * attack / divisor;
    }

    private float FactorOfKinds() => (ObjectIds.KindOf(AttackerId), ObjectIds.KindOf(VictimId)) switch
    {
        (EntityType.PLAYER or EntityType.MIRROR_PLAYER, EntityType.PLAYER or EntityType.MIRROR_PLAYER) =>
            Of(Attacker, PLAYER_DAMAGE_INCREASE) / Whole + 1 - Of(Victim, PLAYER_DAMAGE_REDUCTION) / Whole,
        (EntityType.PLAYER, EntityType.MONSTER) => Of(Attacker, MONSTER_DAMAGE_INCREASE) / Whole + 1,
        (EntityType.MONSTER, EntityType.PLAYER) => Of(Victim, MONSTER_DAMAGE_REDUCTION) / -Whole + 1,
        _ => 1,
    };
}
