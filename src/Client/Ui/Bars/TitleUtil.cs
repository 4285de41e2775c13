namespace LuaLayer;

[Exported]
public static class TitleUtil
{
    public static string GetMarriageTitleText(int job, string? spouseName) =>
        $"{spouseName}的{MetaDataManager.Instance.LanguageFormat((PlayerJob)job is PlayerJob.YU_LONG or PlayerJob.HU_SHA ? "夫君" : "娘子")}";
}
