namespace Server;

/// <summary>Judges what heroes say they cast. The client has played the skill already; a refusal only takes its hits away.</summary>
internal sealed class Casts
{
    // The cutscene, the form's five seconds, and what it has thrown by then.
    private const float SecondsTransformed = 12;
    private const float FastestComboMove = 0.2f;
    private const float ShortestDash = 8;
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

    /// <summary>For a cast that has been found in order: lets its hits count, and gives its buff.</summary>
    public void Begin(Creature caster, SkillMetaData skill, Creature? target)
    {
        caster.Combat.Casts.Add(_world.Fights.Skills.RootOf(skill), caster.Position, _world.Now);
        if (_world.Content.Find<BuffMetaData>(skill.buffID) is { } buff && caster.Room.Chance.Happens(skill.buffRate / 100f))
        {
            foreach (var carrier in Receivers(caster, skill, buff, target).ToArray())
            {
                _world.Fights.Buffs.Give(carrier, buff, caster);
            }
        }
    }

    /// <summary>For a hit whose cast may have been lost with a link: the cast is paid for now, if it could have been made.</summary>
    public void MakeUpForLost(Player player, SkillMetaData skill, SkillSource source)
    {
        var (log, root, now) = (player.Combat.Casts, _world.Fights.Skills.RootOf(skill), _world.Now);
        source = source == SkillSource.Form ? SkillSource.Transformation : source;
        bool isLost = log.MayHaveGaps(now) && (source == SkillSource.Transformation ? now >= log.TransformedUntil : log.Find(root, now) is null);
        if (isLost && source != SkillSource.Companion && TryPay(player, skill, source))
        {
            log.Add(root, player.Position, now);
        }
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
            log.CompanionCalledUntil = _world.Now + 3;
            player.Send(new S2C_TriggerSkill { skillId = skill.skillID });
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
                player.Combat.Casts.Add(_world.Fights.Skills.RootOf(skill), player.Position, _world.Now);
            }

            return;
        }

        if (player.IsDead || IsHindered(player, source) || !TryPay(player, skill, source))
        {
            player.Send(new S2C_CastSkillResult { error = ErrorId.NotNow.ToRecord(), skillId = skill.skillID });
            return;
        }

        player.Pose = player.Pose with { Heading = Maths.Repeat(aim.Heading, 360) };
        Begin(player, skill, player.Room.Find<Creature>(request.targetId));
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

    private bool IsHindered(Player player, SkillSource source) =>
        source != SkillSource.Companion && (player.Combat.IsBoundBy(BuffEffect.Stun, _world.Now)
            || (source != SkillSource.Combo && player.Combat.IsBoundBy(BuffEffect.Silence, _world.Now)));

    private bool TryPay(Player player, SkillMetaData skill, SkillSource source)
    {
        var (log, now) = (player.Combat.Casts, _world.Now);
        switch (source)
        {
            case SkillSource.Combo:
                return log.TryStartCooldown(_world.Fights.Skills.RootOf(skill), FastestComboMove, now);
            case SkillSource.Class:
                var root = _world.Fights.Skills.RootOf(skill);
                float factor = 1 + player.Combat.RecentStrengths(now).Min(strength => strength.BonusOn(root.skillID, BuffEffect.SkillCooldown));
                return log.TryStartCooldown(root, Math.Max(FastestComboMove, factor * root.CD / 1000), now);
            case SkillSource.Companion when now < log.CompanionCalledUntil:
                log.CompanionCalledUntil = 0;
                return true;
            case SkillSource.Transformation when Rage.TrySpend(player):
                log.TransformedUntil = now + SecondsTransformed;
                player.SpeedCheck.Grant(FormsRoaming, now, SecondsTransformed);
                return true;
            default:
                return false;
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
