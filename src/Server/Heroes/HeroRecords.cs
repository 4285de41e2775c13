namespace Server;

/// <summary>The ways in which a hero appears on the wire.</summary>
internal static class HeroRecords
{
    public static XCharacterInfo Listed(Hero hero) => new XCharacterInfo
    {
        characterGUID = hero.Guid,
        account = hero.Account?.Name ?? "",
        characterName = hero.Name,
        characterType = hero.Class,
        level = hero.Level,
        mapID = Room.MapIdOf(hero.Home.CopyId, line: 1),
        loginTime = (ulong)hero.LastLogin.ToUnixTimeMilliseconds(),
    }.With(info => info.equipInfo, Worn(hero));

    public static XPlayerBasicInfo Own(Player player)
    {
        var hero = player.Hero;
        var info = new XPlayerBasicInfo
        {
            characterGUID = hero.Guid,
            account = hero.Account?.Name ?? "",
            characterName = hero.Name,
            objectID = player.Id,
            characterType = hero.Class,
            level = hero.Level,
            resExperience = hero.Experience,
            mapID = player.Room.MapId,
            curTitleId = hero.Title,
            pkState = (int)hero.PkState,
            resPkValue = hero.PkValue,
            createTime = (ulong)hero.CreatedAt.ToUnixTimeMilliseconds(),
        };
        (info.posX, info.posY, info.posZ, info.heading) = player.Pose;
        return info;
    }

    /// <summary>As others see it, also as a statue or a mirror: without the account's name, which is half of a login.</summary>
    public static XPlayerVisibleInfo Visible(Hero hero, Item? ridden = null) => new XPlayerVisibleInfo
    {
        characterGUID = hero.Guid,
        account = "",
        characterName = hero.Name,
        characterType = hero.Class,
        level = hero.Level,
        curTitleId = hero.Title,
        pkState = (int)hero.PkState,
        pkValue = hero.PkValue,
        serverId = (int)(hero.Guid >> Hero.NumberBits),
    }.With(info => info.equipInfo, Worn(hero, ridden));

    /// <summary>Here <c>equipType</c> only says whether it is worn. A mount is shown while it is ridden, all else while it is worn.</summary>
    public static XItemInfo Of(Item item, Item? ridden) => new()
    {
        itemGUID = (ulong)item.Id,
        metaItemID = item.Id,
        itemCount = item.Count,
        equipType = item.IsWorn ? 1 : 0,
        show = item.IsWorn && (!item.IsMount || item == ridden) ? 1 : 0,
        curAppearance = item.Id,
    };

    public static IEnumerable<XItemInfo> Worn(Hero hero, Item? ridden = null) =>
        hero.Items.Where(item => item.IsWorn).Select(item => Of(item, ridden));
}
