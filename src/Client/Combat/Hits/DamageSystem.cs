/*
 * Turns a damage id and two entities into a DamageContent. CalculateDamage copies the side effects
 * from the table row, then gathers both sides' attributes, the skill's level and its buffs into a
 * DamageFormula, from which Decide draws the outcome. CanHit and CanCrit make similar rolls from
 * bare rates, outside that path.
 */
namespace Client.Combat;

/// <summary>Rolls the dice of one hit, in this order: whether it lands, its spread, whether it is critical.</summary>
public sealed class DamageSystem : Singleton<DamageSystem>
{
    /// <summary>Null when a table knows too little: then there is no hit.</summary>
    public DamageContent? CalculateDamage(Entity? attacker, Entity? victim, string damageID)
    {
        var tables = MetaDataManager.Instance;
        if (tables.GetDamageMetaData(damageID) is not { } row)
        {
            return null;
        }

        var content = new DamageContent
        {
            damageID = damageID,
            correspondSkillID = row.correspondSkill,
            knockBack = new(row.RepelDis),
            lift = row.isFly != 0,
            impactPauseTime = row.shakeTime,
            impactCameraShake = row.shakeRegion,
        };
        // A row without damage, or a side that is gone or has no attributes, still yields the
        // content with its push, lift and shake. Null would drop those as well.
        if (row.DamagePercent == 0 || attacker.Alive()?.EntityAttributeInfo is not { } offence || victim.Alive()?.EntityAttributeInfo is not { } defence)
        {
            return content;
        }

        if (ProxyUtil.SkillProxy is not { } skills || tables.GetSkillMetaData(row.correspondSkill) is not { } skill
            || tables.GetGlobalParamMetaData() is not { } global)
        {
            return null;
        }

        Decide(content, new(
            row, skill, global, attacker!.ObjID, offence, victim!.ObjID, defence,
            skills.GetSkillLevel(skill.skillID), skills.SumOfBuffs(skill.skillID, BuffEffectType.SKILL_DAMAGE)));
        return content;
    }

    /// <summary>The rates are shares of 1.</summary>
    public bool CanHit(float attackerAccuracy, float victimEVADE, float attackerHitRate, float skillAddHitRate) =>
        Roll() * 0.0001f <= DamageFormula.HitShare(attackerAccuracy, victimEVADE) + attackerHitRate + skillAddHitRate;

    public bool CanCrit(float attackerCrit, float defenderTenacity, float CritRate, float skillAddCritRate) =>
        Roll() / DamageFormula.Whole <= DamageFormula.CritShare(attackerCrit, defenderTenacity) + CritRate + skillAddCritRate;

    /// <summary>
    /// Starts at 1, so a chance that sums to zero or less does not succeed.
    /// </summary>
    private static float Roll() => Rng.Range(1, DamageFormula.Whole);

    private static void Decide(DamageContent content, in DamageFormula formula)
    {
        // A miss leaves damage and modifiedValue at 0 and draws no further numbers.
        if (content.miss = !formula.Hits(Roll()))
        {
            return;
        }

        // With a damCoefficient of 5 the spread lies between -0.05 and 0.05. It is stored because
        // the same value must go into Amount.
        content.modifiedValue = Rng.Range(-formula.Global.damCoefficient, formula.Global.damCoefficient) / 100;
        bool isCritical = formula.Crits(Roll());
        content.displayType = isCritical ? DamageDisplayType.CRITICAL_HIT : DamageDisplayType.NORMAL;
        content.damage = formula.Amount(content.modifiedValue, isCritical);
    }
}
