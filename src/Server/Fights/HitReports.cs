/*
 * Takes a client's report of a hit through a chain of checks and hands what passes to Blows.
 * OnReport finds the two creatures, and Judge tests the claim against the tables, then who may
 * touch whom, then cast, rate and reach. Believe settles the dice and the damage at once, but the
 * blow lands only when its time in the cast has come. Casts, hit rate and luck live in the
 * CombatState of the creatures, so each accepted hit influences how later ones are judged.
 */
namespace Server;

/// <summary>
/// Judges the hits that clients report: their own, and those of monsters and mirrors on themselves. Only the dice are taken from
/// a report. Right, rate and range are checked, and the damage is worked out again. What is refused is dropped in silence,
/// since honest clients hit the newly dead all the time.
/// </summary>
internal sealed class HitReports
{
    /// <summary>Metres for places that are a report old, and for steps within a skill, which nobody reports.</summary>
    public const float Slack = 4;

    /// <summary>
    /// Further metres of reach for the skills of a form.
    /// </summary>
    private const float FormsRoaming = 25;
    /// <summary>
    /// An absolute margin for the spread, but a relative one for damage: 1 in 1000.
    /// </summary>
    private const float Rounding = 0.001f;

    private readonly World _world;

    public HitReports(World world)
    {
        _world = world;
        world.Requests.WhenPresent<C2S_SkillDamageInfo>(OnReport);
    }

    private SkillBook Skills => _world.Fights.Skills;

    /// <summary>
    /// Only the reporter and creatures of the same room that the reporter has in sight can be
    /// named. Any other id gives null and ends the report.
    /// </summary>
    private static Creature? Known(Player reporter, int id) =>
        id == reporter.Id ? reporter : reporter.Room.Find<Creature>(id) is { } other && reporter.InSight.Contains(other) ? other : null;

    private void OnReport(Player reporter, C2S_SkillDamageInfo report)
    {
        // A report with no target or with several is dropped here, without even a note.
        if (report.targetInfos is not [var claim] || reporter.IsDead
            || Known(reporter, report.attackerId) is not { IsDead: false } attacker
            || Known(reporter, (int)claim.targetId) is not { IsDead: false } victim)
        {
            return;
        }

        if (Judge(reporter, attacker, victim, report.skillId, claim) is { } refusal)
        {
            _world.Options.NoteRefusal?.Invoke($"{reporter.Hero.Name}: the hit \"{claim.damageId}\" {refusal}.");
        }
    }

    /// <summary>
    /// Gives null for a hit that is accepted, else the end of a sentence for the note. An accepted
    /// hit has already been counted and scheduled by then.
    /// </summary>
    private string? Judge(Player reporter, Creature attacker, Creature victim, int skillId, XSkillTargetInfo claim)
    {
        var seenAt = new Pose(claim.backToX, claim.backToY, claim.backToZ, claim.backToHeading);
        // The comparison of attackFixed is negated so that NaN, which compares false with
        // everything, is refused too.
        if (_world.Content.Find<DamageMetaData>(claim.damageId) is not { } damage || damage.correspondSkill != skillId
            || _world.Content.Find<SkillMetaData>(skillId) is not { } skill
            || !seenAt.IsPossible || !(MathF.Abs(claim.attackFixed) <= (_world.Content.Global.damCoefficient / 100) + Rounding))
        {
            return "is malformed";
        }

        // In a single copy the client moves all but the hero, and a hit is the only word of where they stand.
        bool isClientDriven = reporter.Room.Copy.IsSingleCopy && victim != reporter;
        var place = isClientDriven ? seenAt.Position : victim.Position;
        double landsAt = _world.Now;
        // The right to touch is tested first, because the other two judges count the hit against a
        // cast or a rate.
        string? refusal = !MayTouch(reporter, attacker, victim, damage) ? "is not allowed on that victim"
            : attacker == reporter ? JudgeOwn(reporter, victim, skill, claim.damageId, place, ref landsAt)
            : JudgeSuffered(attacker, victim, skill);
        if (refusal is null)
        {
            // The victim is moved only where there is ground at the claimed place; otherwise it
            // keeps its position.
            victim.Pose = isClientDriven && victim.Room.OnGround(place) is { } ground ? victim.Pose with { Position = ground } : victim.Pose;
            var (room, blow) = (victim.Room, Believe(reporter, new Blow(attacker, victim, damage, skill) { Facing = seenAt.Forward }, claim));
            // The damage has been fixed with the strengths of this moment, but both creatures may
            // change before the blow lands. So life, presence and room are looked at again.
            room.At(landsAt, () =>
            {
                if (victim is { IsDead: false, IsPresent: true } && victim.Room == room && attacker.Room == room)
                {
                    _world.Fights.Blows.Land(blow);
                }
            });
        }

        return refusal;
    }

    /// <summary>
    /// For another attacker the victim must be the reporter, and no player's hits can be reported
    /// by someone else. A skill for teammates also works on oneself; the rest is up to the PK
    /// rules.
    /// </summary>
    private bool MayTouch(Player reporter, Creature attacker, Creature victim, DamageMetaData damage) =>
        attacker != reporter ? attacker is not Player && victim == reporter
        : damage.actionObject == (int)Aim.Teammates ? victim == reporter || (victim is Player other && Ties.AreTeammates(reporter, other))
        : _world.Fights.Pk.MayHurt(attacker, victim);

    private string? JudgeOwn(Player hero, Creature victim, SkillMetaData skill, string damageId, Vector3 place, ref double landsAt)
    {
        var (source, root, log) = (Skills.SourceOf(hero, skill), Skills.RootOf(skill), hero.Combat.Casts);
        if (source == SkillSource.None)
        {
            return "is of a skill that the hero has not";
        }

        // The tutorial reports no casts.
        if (hero.IsInTutorial)
        {
            return hero.Combat.HitRate.TryHit(skill, victim.Id, _world.Now) ? null : "comes too often";
        }

        // The first cast that still has this hit to give on this victim is taken. Without one,
        // Casts may make up a cast whose report was lost, or give null.
        var cast = log.Find(cast => cast.NextHit(damageId, victim.Id, skill.damageTimes) is not null, _world.Now)
            ?? _world.Fights.Casts.MakeUpForLost(hero, skill, source, damageId);
        if (cast?.NextHit(damageId, victim.Id, skill.damageTimes) is not { } offset)
        {
            // Tells a cast that never had this row from one whose hits on the victim are used up.
            return log.Find(cast => cast.HasRow(damageId), _world.Now) is null ? "follows no cast" : "is one too many for its cast";
        }

        // A companion's skill comes down on the nearest foe, however far. The first hit says where that was.
        if (source == SkillSource.Companion && !cast.HasHit && hero.Position.DistanceTo(place) <= Sight.Range + Slack)
        {
            cast.From = place;
        }

        // With reaches of 3 and 5 and a radius of 1 this allows 10 metres, and 35 in a form.
        float reach = Math.Max(SkillBook.ReachOf(skill), SkillBook.ReachOf(root)) + victim.Radius + Slack + (source == SkillSource.Form ? FormsRoaming : 0);
        // The hero may have moved since the cast, so the nearer of the two places counts.
        float distance = Math.Min(hero.Position.DistanceTo(place), cast.From.DistanceTo(place));
        if (distance > reach)
        {
            return $"is {distance - reach:0.0} m out of reach";
        }

        // Entered in the log only now, so a hit out of reach uses up nothing. The log turns the
        // offset into the time of landing.
        landsAt = log.Hit(cast, damageId, victim.Id, offset, _world.Now);
        return null;
    }

    /// <summary>
    /// Monsters need a known cast only where the copy is shared; in a single copy, and for mirrors,
    /// the hit rate is the limit.
    /// </summary>
    private string? JudgeSuffered(Creature attacker, Creature victim, SkillMetaData skill) => attacker switch
    {
        Mirror mirror when Skills.OfClass(mirror.Hero.Class, skill) == SkillSource.None => "is of a skill that the attacker has not",
        Monster monster when !Skills.Owns(monster.Row, skill) => "is of a skill that the attacker has not",
        Monster { Room.Copy.IsSingleCopy: false } when attacker.Combat.Casts.Find(cast => cast.Root == Skills.RootOf(skill), _world.Now) is null => "follows no cast",
        _ => attacker.Combat.HitRate.TryHit(skill, victim.Id, _world.Now) ? null : "comes too often",
    };

    private Blow Believe(Player reporter, Blow blow, XSkillTargetInfo claim)
    {
        // Numbers beyond the last reaction become Flinch.
        blow = blow with { Reaction = (Reaction)Math.Min(claim.hitBack, (uint)Reaction.Flinch) };
        // Without damage there is nothing to roll, and the tallies of luck stay as they are.
        if (blow.Damage.DamagePercent == 0)
        {
            return blow;
        }

        var formulas = Formulas(reporter, blow);
        var (present, luck) = (formulas.First(), reporter.Combat.Luck);
        var (lands, isCritical, spread) = (claim.miss == 0, claim.crit != 0, claim.attackFixed);

        // Bad luck for one's foes needs no watching: a client could as well keep silent about their hits.
        if (blow.Attacker == reporter && (lands = luck.Landing.Believe(lands, present.HitChance)))
        {
            isCritical = luck.Critical.Believe(isCritical, present.CritChance);
            // Scaled to -1 to 1 for the tally: 0.1 of at most 0.2 is a roll of 0.5. A disbelieved
            // roll comes back as -1 and gets the lowest spread. The first test avoids a division
            // by zero.
            spread = present.WidestSpread > 0 && luck.Spread.Believe(spread / present.WidestSpread) > -1 ? spread : -present.WidestSpread;
        }

        if (!lands)
        {
            return blow with { IsMiss = true };
        }

        // Takes the first figure that fits the claim. With 1000 at present and 900 from before, a
        // claim of 900.5 gives 900, while a claim of 2000 fits neither and gives 1000. The claimed
        // number itself is never used.
        float amount = formulas.Select(formula => formula.Amount(spread, isCritical))
            .FirstOrDefault(figure => MathF.Abs(figure - claim.damage) <= figure * Rounding, present.Amount(spread, isCritical));
        if (!(MathF.Abs(amount - claim.damage) <= amount * Rounding))
        {
            _world.Options.NoteRefusal?.Invoke($"{reporter.Hero.Name}: the hit \"{claim.damageId}\" does {amount}, not {claim.damage}.");
        }

        return blow with { Amount = amount, IsCritical = isCritical };
    }

    // By the present figures first, then by those that the client may have held when it struck.
    private IEnumerable<DamageFormula> Formulas(Player reporter, Blow blow) =>
        from own in reporter.Combat.RecentStrengths(_world.Now)
        from other in (blow.Attacker == reporter ? blow.Victim : blow.Attacker).Combat.RecentStrengths(_world.Now)
        let ownValues = reporter.IsInTutorial ? Attributes.InTutorial(reporter.Hero, _world.Content) : own.Attributes
        select new DamageFormula(
            blow.Damage, blow.Skill, _world.Content.Global,
            blow.Attacker.Id, blow.Attacker == reporter ? ownValues : other.Attributes,
            blow.Victim.Id, blow.Victim == reporter ? ownValues : other.Attributes,
            Skills.LevelOf(reporter.Hero.Class, own.Level, blow.Skill), own.BonusOn(blow.Skill.skillID, BuffEffect.SkillDamage));
}
