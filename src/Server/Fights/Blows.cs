namespace Server;

/// <summary>How a victim is seen to take a blow.</summary>
internal enum Reaction
{
    None,
    Lift,
    Flinch,
}

/// <summary>One hit whose dice have been rolled.</summary>
internal readonly record struct Blow(Creature Attacker, Creature Victim, DamageMetaData Damage, SkillMetaData Skill)
{
    public float Amount { get; init; }

    public bool IsMiss { get; init; }

    public bool IsCritical { get; init; }

    public Reaction Reaction { get; init; }

    /// <summary>From the victim towards the attacker, as the reporter saw them.</summary>
    public Vector3 Facing { get; init; }
}

/// <summary>All that follows from a hit: the wound, the knock-back, buffs, rage, and the companion's answer.</summary>
internal sealed class Blows(World world)
{
    private const float FarthestKnockBack = 6;

    /// <summary>For blows that no client would report: those of and on the server's own heroes.</summary>
    public void Roll(Creature attacker, Creature victim, SkillMetaData skill)
    {
        var (chance, skills) = (attacker.Room.Chance, world.Fights.Skills);
        int level = attacker is Player { Hero: var hero } ? skills.LevelOf(hero.Class, hero.Level, skill) : 1;
        foreach (var damage in skills.DamageOf(skill).Where(damage => damage.actionObject != (int)Aim.Teammates))
        {
            if (attacker.IsDead || victim.IsDead || !world.Fights.Pk.MayHurt(attacker, victim))
            {
                return;
            }

            var formula = new DamageFormula(damage, skill, world.Content.Global, attacker.Id, attacker.Attributes, victim.Id, victim.Attributes, level);
            var blow = new Blow(attacker, victim, damage, skill);
            bool isCritical = formula.Crits(Die());
            Land(damage.DamagePercent == 0 ? blow
                : !formula.Hits(Die()) ? blow with { IsMiss = true }
                : blow with { Amount = formula.Amount(((2 * chance.NextSingle()) - 1) * formula.WidestSpread, isCritical), IsCritical = isCritical });
        }

        float Die() => float.Lerp(1, DamageFormula.Whole, chance.NextSingle());
    }

    public void Land(Blow blow)
    {
        var (attacker, victim, damage, skill) = blow;
        bool isHostile = damage.actionObject != (int)Aim.Teammates;
        if (isHostile)
        {
            attacker.Combat.FoughtAt = victim.Combat.FoughtAt = world.Now;
            (victim as Monster)?.Provoke(attacker, blow.IsMiss ? Reaction.None : blow.Reaction);
        }

        // Only a player's miss is news to its victim; any other the reporter has shown already.
        if (isHostile && (blow.Amount > 0 || (blow.IsMiss && attacker is Player && victim is Player)))
        {
            Wounds.Change(victim, -blow.Amount, attacker, new() { skillOrBuff = true, skillOrBuffID = skill.skillID, miss = blow.IsMiss, crit = blow.IsCritical });
        }

        if (blow.IsMiss)
        {
            return;
        }

        if (isHostile)
        {
            TellResult(blow, KnockBack(blow));
            Repay(blow);
        }

        if (victim.IsDead)
        {
            world.Fights.Wounds.Bury(victim, attacker);
        }
        else if (world.Content.Find<BuffMetaData>(damage.buffID) is { } buff && victim.Room.Chance.Happens(damage.buffRate))
        {
            world.Fights.Buffs.Give(victim, buff, attacker);
        }
    }

    // Followers learn from it what their leader fights.
    private static void TellResult(Blow blow, bool isKnockedBack)
    {
        if (isKnockedBack || (blow.Attacker is Player player && Ties.LeadsTeam(player)))
        {
            var target = new XSkillTargetInfo
            {
                targetId = (uint)blow.Victim.Id,
                damage = blow.Amount,
                damageId = blow.Damage.damageID!,
                hitBack = (uint)(!isKnockedBack ? Reaction.None : blow.Damage.isFly != 0 ? Reaction.Lift : Reaction.Flinch),
            };
            (target.backToX, target.backToY, target.backToZ, target.backToHeading) = blow.Victim.Pose;
            blow.Victim.Broadcast(new S2C_SkillDamageInfoResult { attackerId = blow.Attacker.Id, skillId = blow.Skill.skillID, targetInfos = { target } });
        }
    }

    private static void CallBack(Creature victim)
    {
        if (victim is { IsDead: false, Legs.AreMoving: false })
        {
            Walking.ShowStop(victim);
        }
    }

    private bool KnockBack(Blow blow)
    {
        var (attacker, victim, damage, _) = blow;
        float metres = Math.Min(Math.Abs(damage.RepelDis), FarthestKnockBack);
        if (metres == 0 || victim.IsDead || !(victim is Monster { CanBePushed: true } || (victim is Player && attacker is not Player)))
        {
            return false;
        }

        // In a single copy only the client knows where a monster or a mirror strikes from.
        bool isSeen = attacker is Player || !victim.Room.Copy.IsSingleCopy;
        var away = isSeen && (victim.Position - attacker.Position).Flat.Normalized is var line && line != default ? line : -blow.Facing;
        victim.Room.Ground.Raycast(victim.Position, victim.Position + (away * metres), out var end);
        if (victim is Player player)
        {
            if (!world.Walking.IsAdmitted(player, end))
            {
                return false;
            }

            // Steps that are under way still start from the old place.
            player.SpeedCheck.Grant(2 * metres, world.Now, seconds: 2);
        }

        if (victim.Legs.AreMoving)
        {
            // A client's figure walks on to the end of its leg, and must be called back.
            victim.Room.After(0.2f, () => CallBack(victim));
        }

        victim.Legs.Halt();
        victim.Pose = Pose.Facing(end, -away);
        return true;
    }

    private void Repay(Blow blow)
    {
        var (attacker, victim, _, skill) = blow;
        float drained = blow.Amount * attacker.Combat.Buffs.Sum(buff => buff.Effect == BuffEffect.Vampire ? buff.Row.buffEffectParam1 : 0);
        Wounds.Heal(attacker, drained);
        if (blow.Amount > 0 && victim is Player { IsDead: false } struck)
        {
            Rage.Add(struck, 1);
        }

        if (blow.Amount > 0 && attacker is Player hero)
        {
            Rage.Add(hero, Math.Max(1, skill.addPower));
            if (!victim.IsDead)
            {
                world.Fights.Casts.CallCompanion(hero);
            }
        }
    }
}
