namespace Client.Combat;

public enum DamageType
{
    NORMAL,
    BUFF,
    BUFF_EFFECT,
    FINAL_SKILL,
    COMBAT_SKILL,
}

public enum DamageDisplayType
{
    NORMAL,
    CRITICAL_HIT,
    STRESS_BUFF,
}

public enum AttackDir
{
    ATTACK_FORWARD,
    ATTACK_RADIAL,
}

public readonly struct Knockback(float strength)
{
    public readonly float knockBackStrength = Math.Abs(strength);
    public readonly AttackDir knockBackDirection = AttackDir.ATTACK_RADIAL;
}

/// <summary>What one hit comes to. Without damage and without a miss it is harmless, but still lifts, pushes and shakes.</summary>
public sealed class DamageContent
{
    public string damageID = "";
    public int correspondSkillID;
    public float damage;
    public bool lift;
    public bool miss;
    public Knockback knockBack = new(0);
    public List<object> buffList = [];
    public DamageType damageType;
    public DamageDisplayType displayType;

    /// <summary>Seconds by which the first hit keeps its hit-box open longer, and for which the camera shakes.</summary>
    public float impactPauseTime;

    public float impactCameraShake;
    public bool damageSuperArmor = true;

    /// <summary>The spread that was drawn, with which the server can work the damage out again.</summary>
    public float modifiedValue;
}

/// <summary>A hit as its victim gets it, with the hit-box that dealt it.</summary>
public sealed class DamageEvent(Node? damageGO, DamageContent? content)
{
    public Node? DamageGO { get; set; } = damageGO;

    public DamageContent? DamageContent { get; } = content;
}
