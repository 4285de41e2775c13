/*
 * Holds the typed tables and fills them from JSON text. ParseMetaData finds the parser for a
 * table's name, and that parser replaces the matching field, which the row getters then read.
 * InitVersionCommonMetaData feeds the start-up texts in from a built-in asset, for compiled code
 * and for the scripts. Fields stay null until their first good parse, so readers must allow for
 * that.
 */
using System.Text.Json;
using Engine.Content;

namespace Client.Resources;

/// <summary>The tables that compiled code reads, and the locales. A table is absent until its text has been parsed.</summary>
[Exported]
public sealed partial class MetaDataManager : Singleton<MetaDataManager>
{
    /// <summary>
    /// From a table's name to the action that parses its text into the right field. The row types
    /// differ, so the actions hide them behind one signature.
    /// </summary>
    private readonly Dictionary<string, Action<string>> _parsers;

    /// <summary>
    /// Null means not yet parsed, which is not the same as an empty table. JSON names are text, so
    /// a table with int keys needs names that read as whole numbers.
    /// </summary>
    private Dictionary<int, CopyMetaData>? _copyMetaDataDict;
    /// <summary>
    /// The keys join two ids, as in "12#3".
    /// </summary>
    private Dictionary<string, WaveMetaData>? _waveMetaDataDict;
    private Dictionary<int, MapResMetaData>? _mapResMetaDataDict;
    private Dictionary<int, MonsterMetaData>? _monsterMetaDataDict;
    private Dictionary<int, SkillMetaData>? _skillMetaDataDict;
    private Dictionary<int, RoleMetaData>? _roleMetaDataDict;
    private Dictionary<string, DamageMetaData>? _damageMetaDataDict;
    private Dictionary<int, ItemMetaData>? _itemMetaDataDict;
    private Dictionary<int, NpcMetaData>? _npcMetaDataDict;
    /// <summary>
    /// The rows are plain strings here, not objects.
    /// </summary>
    private Dictionary<int, string>? _promptCodeDataDict;
    private Dictionary<int, BuffMetaData>? _buffMetaDataDict;
    private Dictionary<int, ChenhaoMetaData>? _titleMetaDataDict;
    private Dictionary<string, GlobalParamMetaData>? _globalParamDataDict;
    private Dictionary<string, DongTaiMetaData>? _dongTaiMetaDataDict;
    private Dictionary<int, XiaoTieShiMetaData>? _xiaoTieShiMetaDataDict;
    private Dictionary<int, FactionOperationMetaData>? _factionOperationMetaDataDict;
    private Dictionary<int, TuiSongMetaData>? _tuiSongMetaDataDict;
    private Dictionary<int, WeatherMetaData>? _weatherMetaDataDict;
    private Dictionary<int, VersionCommonMetaData>? _versionCommonMetaDataDict;

    /// <summary>
    /// The type of the field passed by ref decides how the text is read. A new table needs a name
    /// in MetaDataConst, a field and an entry here. The entries are made in the constructor because
    /// a field initializer may not use other instance fields.
    /// </summary>
    public MetaDataManager() => _parsers = new()
    {
        [MetaDataConst.COPY] = text => ParseMetaData(ref _copyMetaDataDict, text),
        [MetaDataConst.WAVE] = text => ParseMetaData(ref _waveMetaDataDict, text),
        [MetaDataConst.MAP_RES] = text => ParseMetaData(ref _mapResMetaDataDict, text),
        [MetaDataConst.MONSTER] = text => ParseMetaData(ref _monsterMetaDataDict, text),
        [MetaDataConst.SKILL] = text => ParseMetaData(ref _skillMetaDataDict, text),
        [MetaDataConst.ROLE] = text => ParseMetaData(ref _roleMetaDataDict, text),
        [MetaDataConst.DAMAGE] = text => ParseMetaData(ref _damageMetaDataDict, text),
        [MetaDataConst.ITEM] = text => ParseMetaData(ref _itemMetaDataDict, text),
        [MetaDataConst.NPC] = text => ParseMetaData(ref _npcMetaDataDict, text),
        [MetaDataConst.PROMPT_CODE] = text => ParseMetaData(ref _promptCodeDataDict, text),
        [MetaDataConst.BUFF] = text => ParseMetaData(ref _buffMetaDataDict, text),
        [MetaDataConst.TITLE] = text => ParseMetaData(ref _titleMetaDataDict, text),
        [MetaDataConst.GLOBAL_PARAM] = text => ParseMetaData(ref _globalParamDataDict, text),
        [MetaDataConst.MONSTER_DONGTAI] = text => ParseMetaData(ref _dongTaiMetaDataDict, text),
        [MetaDataConst.LOADING_TIP] = text => ParseMetaData(ref _xiaoTieShiMetaDataDict, text),
        [MetaDataConst.FACTION_OPERATION] = text => ParseMetaData(ref _factionOperationMetaDataDict, text),
        [MetaDataConst.TUI_SONG] = text => ParseMetaData(ref _tuiSongMetaDataDict, text),
        [MetaDataConst.WEATHER] = text => ParseMetaData(ref _weatherMetaDataDict, text),
        [MetaDataConst.VERSION_COMMON] = text => ParseMetaData(ref _versionCommonMetaDataDict, text),
    };

    /// <summary>Replaces all rows of a table. One whose text is faulty keeps the rows that it had.</summary>
    public void ParseMetaData(string? name, string text)
    {
        // A null name is looked up as an empty one, since the dictionary would throw. An unknown
        // name is no error, because scripts may have tables of their own.
        if (!_parsers.TryGetValue(name ?? "", out var parse))
        {
            LogManager.LogAlertNoharmDebug($"Invalid metaData {name}. Only scripts may need it", "MetaDataManager:ParseMetaData");
            return;
        }

        try
        {
            parse(text);
        }
        catch (JsonException exception)
        {
            // Wrapped so that the log names the table. Only JSON errors are caught; anything else
            // reaches the caller.
            LogManager.LogExcept(new InvalidDataException($"‘{name}’ 反序列化失败，可能是Json文件格式有误，与类原型不匹配：{exception.Message}"));
        }
    }

    /// <summary>The start-up texts are built in: they are needed before there is any archive. Running scripts get them too.</summary>
    public void InitVersionCommonMetaData()
    {
        const string Table = MetaDataConst.VERSION_COMMON;
        // The translated asset is tried first: with English as the language that is
        // "VersionCommonMetaData@English", and then the name without a suffix.
        if ((BuiltIn.Load<TextAsset>(Languages.Translated(Table)) ?? BuiltIn.Load<TextAsset>(Table)) is not { } asset)
        {
            LogManager.LogError("InitVersionCommonMetaData failed. textAsset is null. fileName: " + Table);
            return;
        }

        // Done on each call once Lua is up, even if compiled code has had its table for long. A
        // call before that serves compiled code alone.
        if (ManagerUtil.LuaManager is { Inited: true })
        {
            Util.CallLuaMethod("MetaDataUtil", "ParseMetaData", Table, asset.Text);
        }

        // A table that is already there is kept, so a second call does not parse the text again
        // for compiled code.
        if (_versionCommonMetaDataDict is null)
        {
            ParseMetaData(Table, asset.Text);
        }
    }

    /// <summary>
    /// The assignment comes after the read, so an exception leaves the old rows in place. A null
    /// result is made an exception too, so parsing cannot turn a filled table back into null.
    /// </summary>
    private static void ParseMetaData<K, V>(ref Dictionary<K, V>? dict, string textSrc) where K : notnull =>
        dict = Json.Read<Dictionary<K, V>>(textSrc) ?? throw new JsonException("The table is no JSON object.");
}
