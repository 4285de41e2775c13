namespace LuaLayer;

[Exported]
public static class TitleUtil
{
    /// <summary>Also the word between the two is the language's own.</summary>
    public static string GetMarriageTitleText(int job, string? spouseName) =>
        NamePlates.Format("spouse.title", spouseName, MetaDataManager.Instance.LanguageFormat((PlayerJob)job is PlayerJob.YU_LONG or PlayerJob.HU_SHA ? "夫君" : "娘子"));
}
