namespace Server;

/// <summary>By what right a hero uses a skill.</summary>
internal enum SkillSource
{
    None,
    Combo,
    Class,
    Transformation,
    Form,
    Companion,
    Item,
}

/// <summary>Who has which skill, and at which level. A class's skills grow with the hero, by one every second level.</summary>
internal sealed class SkillBook
{
    private const int CompanionSkillType = 3;

    private readonly GameContent _content;
    private readonly Dictionary<int, SkillMetaData> _parents = [];
    private readonly ILookup<int, DamageMetaData> _damage;

    public SkillBook(World world)
    {
        _content = world.Content;
        _damage = _content.Rows<DamageMetaData>().ToLookup(row => row.correspondSkill);
        foreach (var skill in _content.Rows<SkillMetaData>())
        {
            skill.subskillIDS?.ForEach(id => _parents.TryAdd(id, skill));
        }

        // The moves of a combo share their projectiles, so they count as one skill.
        foreach (var moves in _content.Rows<RoleMetaData>().Select(role => role.att ?? []))
        {
            moves.ForEach(id => _parents.TryAdd(id, _content.Row<SkillMetaData>(moves[0])));
        }

        world.Events.Briefing += SendLevels;
        world.Events.LevelRaised += SendGrowth;

        // Skills grow with their hero, and cannot be raised alone.
        world.Requests.WhenPresent<C2S_SkillLevelUp>((player, _) => player.Send(new S2C_SkillLevelUp { error = ErrorId.NotNow.ToRecord() }));
    }

    /// <summary>How far from its user a skill can hit.</summary>
    public static float ReachOf(SkillMetaData skill) => skill.attackDis + (skill.rangeValue is [_, ..] ranges ? ranges.Max() : 0);

    /// <summary>The skill that it is a part of, or itself.</summary>
    public SkillMetaData RootOf(SkillMetaData skill) => _parents.GetValueOrDefault(skill.skillID, skill);

    /// <summary>The skill and its parts.</summary>
    public IEnumerable<SkillMetaData> FamilyOf(SkillMetaData skill) =>
        (skill.subskillIDS ?? []).Prepend(skill.skillID).Distinct().Select(_content.Row<SkillMetaData>);

    public IEnumerable<DamageMetaData> DamageOf(SkillMetaData skill) => _damage[skill.skillID];

    public SkillSource SourceOf(Player player, SkillMetaData skill)
    {
        var (hero, root) = (player.Hero, RootOf(skill));
        if (OfClass(hero.Class, root) is not SkillSource.None and var source)
        {
            return hero.Level >= root.unlockLv || player.IsInTutorial ? source : SkillSource.None;
        }

        var companion = CompanionOf(player)?.connectSkill ?? [];
        return companion.Contains(root.skillID) ? root.CallID >= 1 ? SkillSource.Transformation : SkillSource.Companion
            : companion is [var morph, ..] && _content.Find<MonsterMetaData>(_content.Row<SkillMetaData>(morph).CallID) is { } form
                && Owns(form, skill) ? SkillSource.Form
            : _content.Rows<ItemMetaData>().Any(item => item.equipType == 0 && item.connectSkill?.Contains(root.skillID) == true) ? SkillSource.Item
            : SkillSource.None;
    }

    public SkillSource OfClass(int heroClass, SkillMetaData skill)
    {
        var (role, id) = (_content.Row<RoleMetaData>(heroClass), RootOf(skill).skillID);
        return role.att?.Contains(id) == true ? SkillSource.Combo : role.skill?.Contains(id) == true ? SkillSource.Class : SkillSource.None;
    }

    public bool Owns(MonsterMetaData monster, SkillMetaData skill)
    {
        int id = RootOf(skill).skillID;
        return monster.attackID == id || monster.Skill?.Contains(id) == true || monster.conditionSkill?.ContainsValue(id) == true;
    }

    /// <summary>1 for a skill that is not of the class.</summary>
    public int LevelOf(int heroClass, int heroLevel, SkillMetaData skill) =>
        OfClass(heroClass, skill) == SkillSource.None ? 1 : 1 + (Math.Max(0, heroLevel - Math.Max(1, RootOf(skill).unlockLv)) / 2);

    /// <summary>The one that the worn companion casts by itself.</summary>
    public SkillMetaData? CompanionSkillOf(Player player) =>
        CompanionOf(player)?.connectSkill?.Select(_content.Row<SkillMetaData>).FirstOrDefault(skill => skill.skillType == CompanionSkillType);

    /// <summary>What the worn companion lets its hero become.</summary>
    public SkillMetaData? TransformationOf(Player player) =>
        CompanionOf(player)?.connectSkill?.Select(_content.Row<SkillMetaData>).FirstOrDefault(skill => skill.CallID >= 1);

    // The tutorial lends one.
    private ItemMetaData? CompanionOf(Player player) => player.IsInTutorial
        ? _content.Find<ItemMetaData>(_content.Row<RoleMetaData>(player.Hero.Class).ydTreasure?.FirstOrDefault() ?? 0)
        : player.Hero.WornIn(Slots.Companion)?.Row;

    private IEnumerable<SkillMetaData> RootsOf(Hero hero)
    {
        var role = _content.Row<RoleMetaData>(hero.Class);
        return (role.att ?? []).Concat(role.skill ?? []).Select(_content.Row<SkillMetaData>);
    }

    private void SendLevels(Player player) => player.Send(new S2C_CharacterSkillInfo().With(
        news => news.skillInfos,
        RootsOf(player.Hero).SelectMany(FamilyOf)
            .Select(skill => new XSkillInfo { skillId = skill.skillID, skillLevel = LevelOf(player.Hero.Class, player.Hero.Level, skill) })));

    private void SendGrowth(Player player) => player.Send(new S2C_SkillLevelUp()
        .With(news => news.skillId, RootsOf(player.Hero).Select(skill => skill.skillID))
        .With(news => news.skillLevel, RootsOf(player.Hero).Select(skill => LevelOf(player.Hero.Class, player.Hero.Level, skill))));
}
