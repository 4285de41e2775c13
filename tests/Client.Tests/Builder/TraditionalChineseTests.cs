/*
 * Checks how Traditional Chinese texts are derived from the Simplified ones, both in the locales
 * and in a table, using a small map of words and characters. It also checks that a character the
 * map does not cover is reported as a fault.
 */
using Engine.Content;
using Engine.Platform;

namespace Client.Tests.Builder;

public sealed class TraditionalChineseTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    private readonly FixturePackage _package = new(
        ("Traditional.json", """{"Characters":["发發头頭灯燈"],"Words":{"头发":"頭髮","“":"「","”":"」"}}"""),
        ("locales/zh_CN.json", """{"发灯":"“发灯”{0}头发"}"""),
        ("locales/en_US.json", """{"发灯":"Lamps"}"""),
        ("builtin/RoleMetaData.csv", "ID,jobName,jobName@Chinese,description,description@Chinese,description@ChineseTraditional\n1,Seer,头灯,a,发,own"));

    public void Dispose()
    {
        _host.Dispose();
        _package.Dispose();
    }

    [Fact]
    public void The_traditional_texts_are_made_from_the_simplified_ones_by_words_first_and_then_by_characters()
    {
        _package.Install();

        // The word 头发 becomes 頭髮, while the lone 发 becomes 發; going by characters first would give
        // 頭發. The key and the placeholder {0} stay as they are.
        Assert.Equal("""{"发灯":"「發燈」{0}頭髮"}""", Bundle.Open($"{Folders.Streaming}/locales.upk")!.Load<TextAsset>("zh_TW")!.Text);
        var role = Json.Read<Dictionary<string, RoleMetaData>>(BuiltIn.Load<TextAsset>("RoleMetaData@ChineseTraditional")!.Text)!["1"];
        // jobName has no Traditional column and is converted, while the description's own text
        // wins over a conversion.
        Assert.Equal(("頭燈", "own"), (role.jobName, role.description));
    }

    [Fact]
    public void A_character_that_Taiwan_does_not_write_is_a_fault() => Assert.Contains(
        "How does Taiwan write the 这 of \"这盏灯\"?",
        _package.Write("locales/zh_CN.json", """{"发灯":"这盏灯"}""").Build().Problems.First().Message);
}
