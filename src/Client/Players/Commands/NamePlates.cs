/*
 * Builds the texts and the health bar record that stand over a player's head from PlayerBasicInfo
 * and the metadata tables. Text typed by players passes through Plain before it is put into a
 * pattern or sent on, and Format looks the pattern itself up in the language table. Describe
 * gathers the pieces into one HealthBarInfo.
 */
using System.Globalization;

namespace Client.Players;

/// <summary>Puts together what a player's name plate shows.</summary>
internal static class NamePlates
{
    /// <summary>What other people have typed, unable to open a rich-text mark or to end a field.</summary>
    public static string Plain(string? text) => (text ?? "").Replace('<', '‹').Replace('>', '›').Replace('|', '¦');

    /// <summary>
    /// Names go in as values and not as part of the key, so braces in a name are not read as
    /// placeholders.
    /// </summary>
    public static string Format(string key, params object?[] values) => string.Format(CultureInfo.InvariantCulture, MetaDataManager.Instance.LanguageFormat(key), values);

    public static bool IsRed(PlayerBasicInfo player) => RedNames.IsRed(player.PkValue, player.PkFlag, player.GUID, player.FactionGuid, player.RaceType);

    /// <summary>
    /// Title 0 means no title and gives an empty string, as does a title without metadata or
    /// without a resource.
    /// </summary>
    public static string TitleResource(int titleID) => titleID == 0 ? "" : MetaDataManager.Instance.GetTitleMetaData(titleID)?.titleResource ?? "";

    /// <summary>Only the marriage's title is a text; the others are pictures.</summary>
    public static string TitleText(PlayerBasicInfo player) =>
        player.TitleID == MetaDataManager.Instance.GetGlobalParamMetaData()?.marryTitleId && !string.IsNullOrEmpty(player.SpouseName)
            ? MarriageTitle(player)
            : "";

    // The text travels between bars, and is drawn as rich text.
    public static string MarriageTitle(PlayerBasicInfo player) => TitleUtil.GetMarriageTitleText(player.Job, Plain(player.SpouseName));

    /// <summary>
    /// In the ice and fire war copy the name carries its server in front, by alias, or by the plain
    /// ServerId when the lookup gives null.
    /// </summary>
    public static string NameOf(PlayerBasicInfo player) => ProxyUtil.MapProxy?.IsIceFireWarCopy == true
        ? Format("[{0}服]{1}", ProxyUtil.GameMainProxy?.GetServerAliasId(player.ServerId) ?? player.ServerId, Plain(player.Name))
        : Plain(player.Name);

    public static void ShowFaction(PlayerBasicInfo player) =>
        AppFacade.Instance.SendNotification("UpdatePlayerFactionName", new object[] { player.ObjID, Plain(player.FactionName), player.FactionPermission });

    public static HealthBarInfo Describe(Entity entity, PlayerBasicInfo player) => new()
    {
        entityType = EntityUtil.IsPlayer(entity.ObjID) ? EntityType.PLAYER : EntityType.MIRROR_PLAYER,
        entity = entity,
        targetName = NameOf(player),
        targetTitleName = player.TitleText,
        targetTitleResource = TitleResource(player.TitleID),
        targetPkValue = player.PkValue,
        isTargetRedName = IsRed(player),
        targetPkFactionFlag = player.PkFactionFlag,
        raceType = Sides.Of(player.RaceType),
        factionName = FactionLine(player),
    };

    public static string? FactionLine(PlayerBasicInfo player) => FactionLine(player.FactionName, player.FactionPermission);

    /// <summary>The faction's name and the player's office in it.</summary>
    public static string? FactionLine(string? faction, int officer)
    {
        // Without a faction the value goes back as it came, null or empty, so no office is shown
        // on its own.
        if (string.IsNullOrEmpty(faction))
        {
            return faction;
        }

        var tables = MetaDataManager.Instance;
        // Ranks start at 1. For rank 0, or a rank whose data has no name, the office stays null
        // and the common member's word is used below.
        string? office = officer >= 1 ? tables.GetFactionOperationData(officer)?.gangPositionName : null;
        return Format("{0}的{1}", Plain(faction), office ?? tables.LanguageFormat("帮众"));
    }
}
