/*
 * Looks up single rows in the tables that the parsers of MetaDataManager have filled. Most getters
 * go through Required, which logs a gap as an error, or Optional, which logs it as a mere alert.
 * Nothing is loaded on demand, so a table must have been parsed before its rows can be found.
 */
namespace Client.Resources;

// Every getter answers null for a missing row, and says so in the log.
public sealed partial class MetaDataManager
{
    /// <summary>
    /// Hands out the live dictionary, not a copy, and null while there is none. A change to it
    /// shows at once in GetItemMetaData.
    /// </summary>
    public Dictionary<int, ItemMetaData>? ItemMetaDict
    {
        get => _itemMetaDataDict;
        set => _itemMetaDataDict = value;
    }

    /// <summary>
    /// Silent while the table itself is absent; only a missing row in a present table is logged.
    /// </summary>
    public CopyMetaData? GetCopyMetaData(int copyMetaID) =>
        _copyMetaDataDict is null ? null : Required(_copyMetaDataDict, copyMetaID, "copyMetaData is null. copyMetaID:");

    /// <summary>
    /// The table is keyed by both ids in one string: copy 12 and wave 3 are found under "12#3".
    /// </summary>
    public WaveMetaData? GetWaveMetaData(int copyMetaID, int waveID) =>
        Required(_waveMetaDataDict, $"{copyMetaID}#{waveID}", "waveMetaData is null. waveKey:");

    public MapResMetaData? GetMapResMetaData(int copyMetaID) =>
        Required(_mapResMetaDataDict, copyMetaID, "mapResMetaData is null. copyMetaID:");

    public MonsterMetaData? GetMonsterMetaData(int monsterMetaID) =>
        Required(_monsterMetaDataDict, monsterMetaID, "monsterMetaData is null. monsterMetaID:");

    public SkillMetaData? GetSkillMetaData(int skillID) => Required(_skillMetaDataDict, skillID, "skillMetaData is null. skillID:");

    public RoleMetaData? GetRoleMetaData(int playerJob) => Required(_roleMetaDataDict, playerJob, "roleMetaData is null. playerJob:");

    /// <summary>
    /// A Dictionary throws on a null key, so a null id is looked up as an empty one.
    /// </summary>
    public DamageMetaData? GetDamageMetaData(string? damageID) =>
        Required(_damageMetaDataDict, damageID ?? "", "'damageData' is null. Invalid damageID: ");

    public NpcMetaData? GetNpcMetaData(int npcID) => Required(_npcMetaDataDict, npcID, "npcMetaData is null. npcID:");

    public string? GetPromptData(int code) => Optional(_promptCodeDataDict, code, "'promptData' is null. Invalid code: ");

    public BuffMetaData? GetBuffMetaData(int buffID) => Required(_buffMetaDataDict, buffID, "'buffData' is null. Invalid buffID: ");

    public ChenhaoMetaData? GetTitleMetaData(int titleID) =>
        Required(_titleMetaDataDict, titleID, "'titleData' is null. Invalid titleID: ");

    /// <summary>
    /// Keyed like the waves: 7 at level 2 is "7#2".
    /// </summary>
    public DongTaiMetaData? GetMonsterDongTaiData(int dongtai, int level) =>
        Required(_dongTaiMetaDataDict, $"{dongtai}#{level}", "'dongtaiData' is null. Invalid dongtaiID: ");

    public XiaoTieShiMetaData? GetXiaoTieShiData(int id) =>
        Required(_xiaoTieShiMetaDataDict, id, "'xiaoTieShiData' is null. Invalid ID: ");

    public FactionOperationMetaData? GetFactionOperationData(int officer) =>
        Required(_factionOperationMetaDataDict, officer, "'factionOperationData' is null. Invalid ID: ");

    public TuiSongMetaData? GetTuiSongData(int id) => Required(_tuiSongMetaDataDict, id, "'TuiSongData' is null. Invalid ID: ");

    public WeatherMetaData? GetWeatherMetaData(int copyMetaID) =>
        Optional(_weatherMetaDataDict, copyMetaID, "'weatherMetaData' is null. Invalid ID: ");

    public VersionCommonMetaData? GetVersionCommonMetaData(int id) =>
        Optional(_versionCommonMetaDataDict, id, "'versionCommonMetaData' is null. id ID: ");

    /// <summary>
    /// An empty text instead of null lets StartUpScreen format and show a prompt even when its row
    /// is missing.
    /// </summary>
    public string GetVersionCommonPrompt(int id) => GetVersionCommonMetaData(id)?.Prompt ?? "";

    public int GetXiaoTieShiCount() => _xiaoTieShiMetaDataDict?.Count ?? 0;

    /// <summary>
    /// Tells an absent table from an absent row in the log, where Required alone would report both
    /// alike.
    /// </summary>
    public ItemMetaData? GetItemMetaData(int itemMetaID) => _itemMetaDataDict is null
        ? Missing<ItemMetaData>("_itemMetaDataDict is null.")
        : Required(_itemMetaDataDict, itemMetaID, "itemMetaData is null. itemMetaID:");

    public GlobalParamMetaData? GetGlobalParamMetaData() =>
        _globalParamDataDict?.GetValueOrDefault(MetaDataConst.GLOBAL_PARAM_KEY) ?? Missing<GlobalParamMetaData>("globalData is null.");

    /// <summary>
    /// An absent table, an absent key and a stored null all come out as null here. The key
    /// completes the message, as in "skillMetaData is null. skillID:7".
    /// </summary>
    private static V? Required<K, V>(Dictionary<K, V>? table, K key, string error) where K : notnull where V : class =>
        table?.GetValueOrDefault(key) ?? Missing<V>(error + key);

    private static V? Optional<K, V>(Dictionary<K, V>? table, K key, string alert) where K : notnull where V : class
    {
        var row = table?.GetValueOrDefault(key);
        if (row is null)
        {
            LogManager.LogAlertDebug(alert + key);
        }

        return row;
    }

    /// <summary>
    /// Returns null so that it can stand behind ?? and log only when the lookup has failed.
    /// LanguageFormat uses it too.
    /// </summary>
    private static V? Missing<V>(string error) where V : class
    {
        LogManager.LogError(error);
        return null;
    }
}
