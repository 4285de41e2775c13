namespace LuaLayer.Buff;

/// <summary>What a buff does: the column "buffEffectType" of the buff table. Most kinds are the server's business alone.</summary>
public enum BuffEffectType
{
    NONE,
    EXP_CORRECTION,

    /// <summary>Stunned: no steering and no skills.</summary>
    GIDDINESS,

    /// <summary>No skills but the normal attack.</summary>
    SILENCE,
    VAMPIRE,
    ATTRIBUTE_CHANGING,
    BEAT_BACK,
    BEAT_FLY,
    REVIVE,
    ATTRIBUTE_POOL,
    ATTRIBUTE_POOL_VALUE,

    /// <summary>Rooted: no steps.</summary>
    DING_SHEN,

    // These three change the skill that the row's "tlittleType" names.
    SKILL_DAMAGE = 51,
    SKILL_COOLDOWN,
    SKILL_BUFF_TIME,
}
