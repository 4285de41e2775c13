/*
 * Runs a Lua script that asks the resource manager for prefabs, sprites, textures, atlases,
 * tables, waves and locales, and checks the answers it receives. The callbacks send what they got
 * as a Said notification, which the client records and the test compares as a whole.
 */
using Client.Resources;
using ContentBuilder;

namespace Client.Tests.Resources;

public sealed class ScriptLoadTests
{
    /// <summary>
    /// Requests for missing things have callbacks that speak too, so a wrong call would show up as
    /// an extra line in the comparison. Extra arguments after a callback must come back to it
    /// behind the loaded values.
    /// </summary>
    private const string Script = """
        function Main() end
        local function say(...) Util.SendNotification("Said", table.concat({ ... }, " ")) end
        function Loads(res)
          res:LoadPrefab("UI", "Bag", "Bag", function(template, extra) say(template.Name, extra) end, "extra")
          res:LoadPrefab("UI", "Bag", "Missing", function() say "called for a missing template" end)
          res:LoadSprite("UI", "Bag", "Icon", function(sprite) say("one", sprite.Name) end)
          res:LoadSprite("UI", "Bag", "Icon|Icon", function(sprites) say("two", tostring(sprites ~= nil)) end)
          res:LoadSprite("UI", "Bag", "Missing", function() say "called for a missing sprite" end)
          res:LoadSprite("UI", "Nowhere", "Icon|Icon", function() say "called for a missing bundle" end)
          res:LoadTexture("UI", "Bag", "Icon", function(texture) say("texture", texture.Name) end)
          res:LoadAtlas("UI", "Bag", "Any", function(_, extra) say("atlas", extra) end, "extra")
          res:LoadMetaData("XiaoTieShiMetaData", function(name, text, a, b) say(name, text, a, b) end, 1, 2)
          res:LoadWaveData("7_1", function(name, text, a, b) say(name, text, a, b) end, 3, 4)
          res:LoadLocales("zh_CN", say)
        end
        """;

    [Fact]
    public void A_script_gets_each_answer_once_and_none_for_what_is_missing()
    {
        using var stores = new Stores(
            ("scripts/Main.lua", Script),
            ("bundles/UI/Bag/Bag.template", "tag: Bag"),
            ("tables/XiaoTieShiMetaData.csv", "ID\n1"),
            ("waves/7_1.json", "{}"),
            ("locales/zh_CN.json", """{"hello":"你好"}"""));
        // Stores accepts text files only, so the picture is copied in after its constructor has
        // run, and before Install and the script.
        File.Copy(
            Path.Combine(Repository.Content, "art/interface/png/icons/class_husha.png"),
            Path.Combine(stores.Package.Content, "bundles/UI/Bag/Icon.png"));
        stores.Package.Install();

        Faults.Expect("ui/nowhere.upk");
        stores.RunScript("Loads");

        string[] expected =
        [
            "7_1 {} 3 4", "Bag extra", """XiaoTieShiMetaData {"1":{"ID":1}} 1 2""", "atlas extra",
            "one Icon", "texture Icon", "two true", """zh_CN {"hello":"你好"}""",
        ];
        var said = stores.Client.Notifications.Where(sent => sent.Name == "Said").Select(sent => $"{sent.Body}");
        // Answers may arrive in any order, so they are sorted ordinally: digits, capitals, then
        // small letters. An answer given twice would lengthen the list.
        Assert.Equal(expected, said.Order(StringComparer.Ordinal));
        // Loading for a script also fills the tables that C# code reads.
        Assert.Equal(1, MetaDataManager.Instance.GetXiaoTieShiCount());
        Assert.Equal("你好", MetaDataManager.Instance.LanguageFormat("hello"));
    }
}
