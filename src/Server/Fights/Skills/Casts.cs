namespace Server;

/// <summary>Judges what heroes say they cast. The client has played the skill already; a refusal only takes its hits away.</summary>
internal sealed class Casts
{
    private const float ShortestDash = 8;
    private const float SecondsToAnswerCall = 6;
    private const float FormsRoaming = 30;

    private readonly World _world;

    public Casts(World world)
    {
        _world = world;
        world.Requests.On<C2S_CastSkill>(OnCast);
        world.Inventory.Uses.Add(UseItem);

        world.Events.Reconnected += player => player.Combat.Casts.ReconnectedAt = world.Now;

        // The body on the next map starts with all skills ready.
        world.Events.Leaving += player =>
        {
            player.Combat.Casts.Forget();
            player.Combat.Casts.ClearCooldowns();
        };
    }

    /// <summary>Of a creature that the server drives, or of an item.</summary>
    public void Begin(Creature caster, SkillMetaData skill, Creature? target)
    {
        caster.Combat.Casts.Add(new(_world.Fights.Skills.RootOf(skill), SkillSource.None, null, caster.Position, _world.Now), _world.Now);
        GiveBuff(caster, skill, target);
    }

    /// <summary>For a hit whose cast may have been lost with a link: the cast is paid for now, if it could have been made.</summary>
    /// <param name="damageId">Of the hit, which tells how long ago that was.</param>
    public Cast? MakeUpForLost(Player player, SkillMetaData skill, SkillSource source, string damageId)
    {
        (skill, source) = source == SkillSource.Form ? (_world.Fights.Skills.TransformationOf(player)!, SkillSource.Transformation) : (skill, source);
        double castAt = _world.Now - (_world.Content.TimingOf(skill.skillID)?.Blows.GetValueOrDefault(damageId)?[0] ?? 0);
        return player.Combat.Casts.MayHaveGaps(_world.Now) && source != SkillSource.Companion ? Pay(player, skill, source, castAt) : null;
    }

    /// <summary>Lets the others play a hero's skill.</summary>
    public static void Show(Player player, SkillMetaData skill, Vector3 target)
    {
        var news = new S2C_BroadcastCastSkill { objectId = player.Id, skillId = skill.skillID };
        (news.objectPosX, news.objectPosY, news.objectPosZ, news.objectHeading) = player.Pose;
        (news.targetPosX, news.targetPosY, news.targetPosZ) = (target.X, target.Y, target.Z);
        player.BroadcastToOthers(news);
    }

    /// <summary>After a hero's hit: its companion may be called to join in.</summary>
    public void CallCompanion(Player player)
    {
        var log = player.Combat.Casts;
        if (player is { Link: not null, IsInTutorial: false } && _world.Now >= log.TransformedUntil
            && _world.Fights.Skills.CompanionSkillOf(player) is { } skill
            && log.IsReady(skill, _world.Now) && player.Room.Chance.Happens(skill.skillRate / 100f))
        {
            log.TryStartCooldown(skill, skill.CD / 1000.0, _world.Now);
            log.CompanionCalledUntil = _world.Now + SecondsToAnswerCall;
            player.Send(new S2C_TriggerSkill { skillId = skill.skillID });
        }
    }

    private void GiveBuff(Creature caster, SkillMetaData skill, Creature? target)
    {
        if (_world.Content.Find<BuffMetaData>(skill.buffID) is { } buff && caster.Room.Chance.Happens(skill.buffRate / 100f))
        {
            foreach (var carrier in Receivers(caster, skill, buff, target).ToArray())
            {
                _world.Fights.Buffs.Give(carrier, buff, caster);
            }
        }
    }

    private IEnumerable<Creature> Receivers(Creature caster, SkillMetaData skill, BuffMetaData buff, Creature? target) => caster switch
    {
        Player player when buff.actionObject == (int)Aim.Teammates =>
            player.Watchers.Where(other => Ties.AreTeammates(player, other) && other.DistanceTo(player) <= buff.buffDis).Append(player),
        _ when skill.selectObject == (int)Aim.Self || buff.isIncrease => [caster],
        _ when target is not null && _world.Fights.Pk.MayHurt(caster, target)
            && caster.DistanceTo(target) <= SkillBook.ReachOf(skill) + HitReports.Slack => [target],
        _ => [],
    };

    private void OnCast(Player player, C2S_CastSkill request)
    {
        var aim = new Pose(request.targetPosX, request.targetPosY, request.targetPosZ, request.curHeading);

        // Every onlooker of a transformation reports the form's skill as its own, so what a hero has not is no offence.
        if (_world.Content.Find<SkillMetaData>(request.skillId) is not { } skill || !aim.IsPossible
            || _world.Fights.Skills.SourceOf(player, skill) is not (not (SkillSource.None or SkillSource.Form or SkillSource.Item) and var source))
        {
            return;
        }

        // A cast can overtake the client's word that its scene stands, or be left over from the last map. It costs nothing, and can hit.
        if (!player.IsPresent)
        {
            if (source is SkillSource.Combo or SkillSource.Class)
            {
                TryBegin(player, skill, source, cooldown: 0, _world.Now);
            }

            return;
        }

        if (player.IsDead || Pay(player, skill, source, _world.Now) is not { } cast)
        {
            player.Send(new S2C_CastSkillResult { error = ErrorId.NotNow.ToRecord(), skillId = skill.skillID });
            return;
        }

        player.Pose = player.Pose with { Heading = Maths.Repeat(aim.Heading, 360) };
        player.Room.At(cast.BeginsAt, () => GiveBuff(player, skill, player.Room.Find<Creature>(request.targetId)));
        if (source != SkillSource.Companion)
        {
            Show(player, skill, aim.Position.DistanceTo(player.Position) <= Sight.Range ? aim.Position : default);
        }

        // A skill may carry its user as far as it reaches, and no step of that is reported before its end.
        if (source == SkillSource.Class)
        {
            player.SpeedCheck.Grant(skill.isMove == 1 ? Math.Max(ShortestDash, SkillBook.ReachOf(skill)) : skill.attackDis, _world.Now, seconds: 3);
        }
    }

    // A client that had not heard of a stun or silence has played the skill already: it counts when the hero is free again.
    private Cast? TryBegin(Player player, SkillMetaData skill, SkillSource source, double cooldown, double now)
    {
        double freeFrom = player.Combat.FreeFrom(BuffEffect.Stun, now);
        freeFrom = source == SkillSource.Combo ? freeFrom + SecondsSkipped(player, skill) : Math.Max(freeFrom, player.Combat.FreeFrom(BuffEffect.Silence, now));
        return player.Combat.Casts.TryBegin(
            _world.Fights.Skills.RootOf(skill), source, _world.Content.TimingOf(skill.skillID), cooldown, player.Position, now, freeFrom);
    }

    /// <summary>A combo goes through its moves in their order, or begins anew. One out of turn takes as long as those before it.</summary>
    private double SecondsSkipped(Player player, SkillMetaData move)
    {
        var (log, book) = (player.Combat.Casts, _world.Fights.Skills);
        var earlier = book.FamilyOf(book.RootOf(move)).TakeWhile(other => other != move).ToList();
        bool isInTurn = earlier.Count == 0 || earlier[^1] == log.LastMove;
        log.LastMove = move;
        return isInTurn ? 0 : earlier.Sum(other => _world.Content.TimingOf(other.skillID)?.Seconds ?? 0);
    }

    /// <summary>Null for a cast that the hero cannot make.</summary>
    private Cast? Pay(Player player, SkillMetaData skill, SkillSource source, double now)
    {
        var log = player.Combat.Casts;
        switch (source)
        {
            case SkillSource.Combo:
                return TryBegin(player, skill, source, cooldown: 0, now);
            case SkillSource.Class:
                var root = _world.Fights.Skills.RootOf(skill);
                float factor = 1 + player.Combat.RecentStrengths(now).Min(strength => strength.BonusOn(root.skillID, BuffEffect.SkillCooldown));
                return TryBegin(player, skill, source, factor * root.CD / 1000, now);
            case SkillSource.Companion when now < log.CompanionCalledUntil:
                log.CompanionCalledUntil = 0;
                return log.Add(new(skill, source, _world.Content.TimingOf(skill.skillID), player.Position, now), now);
            case SkillSource.Transformation when Rage.IsFull(player) && TryBegin(player, skill, source, cooldown: 0, now) is { } cast:
                Rage.Spend(player);
                log.TransformedUntil = cast.EndsAt;
                player.SpeedCheck.Grant(FormsRoaming, now, (float)(cast.EndsAt - now));
                return cast;
            default:
                return null;
        }
    }

    private ErrorId? UseItem(Player player, ItemMetaData item, C2S_ItemUse request)
    {
        if (item.connectSkill is not [var id, ..])
        {
            return null;
        }

        var skill = _world.Content.Row<SkillMetaData>(id);
        if (!player.Combat.Casts.TryStartCooldown(skill, skill.CD / 1000.0, _world.Now))
        {
            return ErrorId.NotNow;
        }

        Begin(player, skill, player.Room.Find<Creature>((int)request.targetId));
        return ErrorId.None;
    }
}

/// <summary>The values of the columns <c>selectObject</c> and <c>actionObject</c>.</summary>
internal enum Aim
{
    Self = 1,
    Enemies = 2,
    Teammates = 3,
}
