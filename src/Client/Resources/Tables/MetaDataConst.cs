/*
 * Gives the names by which MetaDataManager picks the parser for a table's text. They must match
 * the names that callers pass in, and some differ from their constants, such as TITLE. The last
 * two are no table names: one is the path of a built-in asset.
 */
namespace Client.Resources;

/// <summary>The names of the tables that compiled code reads.</summary>
public static class MetaDataConst
{
    public const string COPY = "CopyMetaData";
    public const string WAVE = "WaveMetaData";
    public const string MAP_RES = "MapResMetaData";
    public const string MONSTER = "MonsterMetaData";
    public const string SKILL = "SkillMetaData";
    public const string ROLE = "RoleMetaData";
    public const string DAMAGE = "DamageMetaData";
    public const string ITEM = "ItemMetaData";
    public const string NPC = "NpcMetaData";
    public const string PROMPT_CODE = "PromptCodeMetaData";
    public const string BUFF = "BuffMetaData";
    public const string TITLE = "ChenhaoMetaData";
    public const string GLOBAL_PARAM = "GlobalParamMetaData";
    public const string MONSTER_DONGTAI = "DongTaiMetaData";
    public const string LOADING_TIP = "XiaoTieShiMetaData";
    public const string FACTION_OPERATION = "FactionOperationMetaData";
    public const string TUI_SONG = "TuiSongMetaData";
    public const string WEATHER = "WeatherMetaData";
    public const string VERSION_COMMON = "VersionCommonMetaData";
    public const string LANGUAGE_PATH = "Config/Language";
    /// <summary>
    /// The key of the one row that GetGlobalParamMetaData reads from the GLOBAL_PARAM table.
    /// </summary>
    public const string GLOBAL_PARAM_KEY = "__global";
}
