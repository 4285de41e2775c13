namespace Client.Ai;

/// <summary>What the fighting actions keep asking about characters and skills.</summary>
internal static class Fighters
{
    /// <summary>The entity, if it exists, has a record and is not dead.</summary>
    public static Entity? Living(Entity? entity) => entity.Alive() is { EntityBasicInfo.IsDead: false } living ? living : null;

    /// <summary>The living entity, if a blow can hurt it: no cart, and no player whom a safe area or the fight mode protects. A duel knows neither.</summary>
    public static Entity? Vulnerable(Entity? entity) => Living(entity) switch
    {
        Monster { IsCart: true } => null,
        Player player when ProxyUtil.MapProxy is not { IsSingleCopy: true } =>
            !player.IsSheltered && player.PlayerBasicInfo is { } record && SkillUtil.CanPK(record) ? player : null,
        var living => living,
    };

    /// <summary>Whether the fighter stands in a safe area, from which no blow hurts its target, another player.</summary>
    public static bool MustComeOut(Entity fighter) => fighter is Player { IsSheltered: true, AttackTargetEntity: Player };

    /// <summary>Where a monster has appeared; null, with an error, for any other entity.</summary>
    public static Vector3? BirthPlaceOf(Entity entity)
    {
        if (EntityUtil.IsMonster(entity.ObjID))
        {
            return ProxyUtil.MonsterProxy?.GetMonsterBasicInfo(entity.ObjID, false)?.BirthPosition;
        }

        LogManager.LogError("Failed to get the spawn postion. The entity is not monster. _entity:" + entity.Name);
        return null;
    }

    /// <summary>Whole metres; null for a skill without a row.</summary>
    public static int? RangeOf(int skillID) => MetaDataManager.Instance.GetSkillMetaData(skillID)?.attackDis;

    /// <summary>Whether a player is still busy with a skill, or with a move of the combo.</summary>
    public static bool IsBusy(SkillInfo skills, NormalAttack combo) => skills.IsDoingSkill || combo.IsInComboState(true);

    /// <summary>Turns a player to the target and plays the combo's next move or casts the skill. False for any other id.</summary>
    public static bool Strike(int skillID, SkillInfo skills, NormalAttack combo, Transform target)
    {
        bool isMove = combo.IsNormalAttack(skillID);
        if (!isMove && !skills.IsCombatSkill(skillID))
        {
            return false;
        }

        if (IsHindered(skills.GetComponent<Entity>(), isMove))
        {
            return true;
        }

        // On the ground plane: a fighter does not tilt towards a target up a slope.
        BehaviorFunc.LookAlong(skills.Transform, target.Position - skills.Transform.Position);
        if (isMove)
        {
            combo.UpdateAttack();
        }
        else
        {
            skills.DoSkill(new SkillPreset(SkillType.SKILL, skills.GetCombatSkillSlotIndexByID(skillID), skillID));
        }

        return true;
    }

    /// <summary>Auto-play is held as the buttons are: the server would refuse the cast, and its numbers would take no health.</summary>
    private static bool IsHindered(Entity? fighter, bool isMove) => fighter?.EntityBasicInfo is { } record && EntityUtil.IsMaster(fighter.ObjID)
        && (record.ContainsBuffEffectType(BuffEffectType.GIDDINESS) || (!isMove && record.ContainsBuffEffectType(BuffEffectType.SILENCE)));
}
