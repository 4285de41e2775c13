namespace Server;

/// <summary>What travellers and their factions are called. A name is the same for every client, so a server has one language for them.</summary>
public sealed class TravellerNames
{
    public static readonly TravellerNames English = new(
        ["Lin", "Shen", "Gu", "Bai", "Tang", "Ye", "Mo", "Su", "Han", "Luo", "Xie"],
        " ",
        ["Qiao", "Yanshu", "Tieniu", "Ruoshui", "Changfeng", "Ying", "Dashan", "Wanqing", "He", "Xiaoman", "Kun", "Zhi", "Lan"],
        ["Reed Herons", "Night Ferry"],
        "Reedbank");

    // No given name is among those of the creation screen's dice, which would otherwise offer names that are taken.
    public static readonly TravellerNames Chinese = new(
        ["林", "沈", "顾", "白", "唐", "叶", "莫", "苏", "韩", "罗", "谢"],
        "",
        ["樵", "砚书", "铁牛", "若水", "长锋", "莺", "大山", "晚晴", "鹤", "小满", "昆", "芷", "岚"],
        ["芦鹭盟", "夜渡帮"],
        "芦岸帮");

    public static readonly TravellerNames ChineseTraditional = new(
        ["林", "沈", "顧", "白", "唐", "葉", "莫", "蘇", "韓", "羅", "謝"],
        "",
        ["樵", "硯書", "鐵牛", "若水", "長鋒", "鶯", "大山", "晚晴", "鶴", "小滿", "昆", "芷", "嵐"],
        ["蘆鷺盟", "夜渡幫"],
        "蘆岸幫");

    private static readonly TravellerNames[] Languages = [English, Chinese, ChineseTraditional];

    private readonly string[] _all;

    // The two counts have no common divisor, so going round both lists at once meets every pair.
    private TravellerNames(string[] families, string gap, string[] given, string[] factions, string rivals)
    {
        _all = [.. Enumerable.Range(0, families.Length * given.Length).Select(i => families[i % families.Length] + gap + given[i % given.Length])];
        (Factions, Rivals) = (factions, rivals);
    }

    public IReadOnlyList<string> Factions { get; }

    /// <summary>The faction against which members fight in a battle of theirs.</summary>
    public string Rivals { get; }

    /// <summary>In any language, since a server may be started with another one tomorrow.</summary>
    public static bool IsReserved(string name) =>
        Languages.SelectMany(names => names._all).Contains(name, Names.Comparer);

    /// <exception cref="FormatException">There are no names in that language.</exception>
    public static TravellerNames In(string language) => language switch
    {
        nameof(English) => English,
        nameof(Chinese) => Chinese,
        nameof(ChineseTraditional) => ChineseTraditional,
        _ => throw new FormatException($"There are no names in \"{language}\"."),
    };

    /// <summary>What a faction of theirs, founded in any language, is called in this one. Other names stay.</summary>
    public string Translate(string faction) =>
        Languages.SelectMany(names => names.Factions.Zip(Factions)).Where(pair => pair.First == faction).Select(pair => pair.Second).FirstOrDefault(faction);

    public string Of(int number) => _all[number % _all.Length];
}
