/*
 * Follows tables, wave files and the application settings from the source files of a small package
 * to the typed getters. Stores builds and serves the package, the manager loads from its archives,
 * and MetaDataManager parses the texts and answers lookups. Several tests delete or spoil an
 * installed file midway, to show what is already held in memory or how a failure is reported.
 */
using System.Text;
using Client.Resources;
using Engine.Content;
using Protocol;

namespace Client.Tests.Resources;

public sealed class TableTests : IDisposable
{
    /// <summary>
    /// The columns cover the cell forms: a quoted comma, a translation under name@language, a list
    /// split by semicolons and a map of key=value pairs. Waves are looked up by CopyID and ID
    /// together, and the rows of GlobalParam become members of one object.
    /// </summary>
    private readonly Stores _stores = new(
        ("tables/RoleMetaData.csv", "ID,jobName,jobName@Chinese,skill,csAttribute\n3,\"Fighter, broad\",斗士,7;8,1=250.5;8=6"),
        ("tables/SkillMetaData.csv", "skillID\n7\n8"),
        ("tables/WaveMetaData.csv", "CopyID,ID,isManXue\n0,2,true"),
        ("tables/PromptCodeMetaData.csv", "ID,Prompt\n23,Somebody bears that name."),
        ("tables/GlobalParamMetaData.csv", "name,value\nlevelMax,60\nxiaoJian,1;2"),
        ("waves/1101_2.json", """{"common":{}}"""),
        ("builtin/AppConfig.json", """{"language":"English#Chinese","platform":"a platform"}"""));

    private static MetaDataManager Tables => MetaDataManager.Instance;

    public void Dispose() => _stores.Dispose();

    [Theory]
    [InlineData("English", "Fighter, broad")]
    [InlineData("Chinese", "斗士")]
    public void Tables_arrive_typed_and_in_the_players_language_and_their_archive_is_read_once(string language, string job)
    {
        AppConst.CurLanguage = language;
        RoleMetaData? seenByCallback = null;
        // The row is read inside the callback, which proves that the table is filled before the
        // callback runs.
        _stores.Manager.LoadMetaData(MetaDataConst.ROLE, () => seenByCallback = Tables.GetRoleMetaData(3));
        // With the archive gone, the three tables loaded next can come from memory alone.
        File.Delete(DataFolder.Installed("MetaData_1"));
        Assert.All([MetaDataConst.WAVE, MetaDataConst.PROMPT_CODE, MetaDataConst.GLOBAL_PARAM], name => Assert.True(Load(name)));

        Assert.Equal(job, seenByCallback?.jobName);
        Assert.Equal([7, 8], seenByCallback?.skill);
        Assert.Equal(250.5f, seenByCallback?.csAttribute?[1]);
        Assert.True(Tables.GetWaveMetaData(0, 2)?.isManXue);
        Assert.Equal("Somebody bears that name.", Tables.GetPromptData(23));
        Assert.Equal(60, Tables.GetGlobalParamMetaData()?.levelMax);
        Assert.Empty(_stores.Client.Host.Problems);
    }

    [Fact]
    public void Wave_files_come_from_their_archive_and_then_from_memory()
    {
        List<string> texts = [];
        _stores.Manager.LoadWaveData("1101_2", texts.Add);
        // This wave does not exist: the request is logged and adds no text, so three requests
        // yield two texts.
        _stores.Manager.LoadWaveData("1101_3", texts.Add);
        File.Delete(DataFolder.Installed("WaveData"));
        _stores.Manager.LoadWaveData("1101_2", texts.Add);

        Assert.Equal(["""{"common":{}}""", """{"common":{}}"""], texts);
        Faults.AssertSingle("The file is not existed. fileNameTemp:1101_3.json");
    }

    [Fact]
    public void An_unknown_table_or_a_damaged_archive_is_logged_and_calls_nobody()
    {
        Faults.Expect("Cannot find central directory");
        Assert.False(Load("NoSuchMetaData"));
        _stores.Client.AssertLogged("The metaDataClassifyingIndex is not existed. fileName:NoSuchMetaData");

        // The archive is spoiled before its first successful use; once read, it would be served
        // from memory and the damage would not show.
        File.WriteAllText(DataFolder.Installed("MetaData_1"), "rubbish");
        Assert.False(Load(MetaDataConst.ROLE));
        Assert.Equal(2, _stores.Client.Host.Problems.Count());
    }

    [Fact]
    public void The_package_shows_no_table_or_configuration_and_opens_with_its_own_key_only()
    {
        // One wrong key in 256 leaves a sound padding, and then it is no JSON.
        Faults.Expect("Padding is invalid and cannot be removed.", nameof(System.Text.Json.JsonException));
        string[] packed = [Path.Combine(_stores.Package.Data, BuiltIn.FileName), .. Directory.GetFiles(_stores.Package.Streaming)];
        // Latin-1 maps each byte to one character, so the pattern can search binary files for
        // plain ASCII text.
        Assert.All(packed, file => Assert.DoesNotMatch("Somebody|a platform|common", Encoding.Latin1.GetString(File.ReadAllBytes(file))));

        string path = Path.Combine(_stores.Package.Data, BuildSettings.FileName);
        string key = BuildKeys.Current.TableKey;
        // Changing one character keeps the key's length, so the settings still load but nothing
        // opens with them.
        File.WriteAllText(path, File.ReadAllText(path).Replace(key, "!" + key[1..]));
        Services.Set(BuildSettings.Load(path));
        AppConfigReader.InitAppConfig();

        // The packaged value is "a platform"; since the configuration cannot be opened, the
        // platform reads as this one instead.
        Assert.Equal("telvan", AppConst.Platform);
        _stores.Client.AssertLogged("Load appConfig failed.");
        Assert.False(Load(MetaDataConst.ROLE));
        // The right and the changed key share everything after the first character, so this search
        // covers both.
        Assert.DoesNotContain(_stores.Client.Log, line => line.Contains(key[1..]));
    }

    [Fact]
    public void A_new_text_replaces_all_rows_and_a_faulty_one_none()
    {
        Tables.ParseMetaData(MetaDataConst.COPY, """{"1":{"name":"old"}}""");
        // Row 1 disappears because a text replaces the whole table, and the undeclared member is
        // ignored. The next text has a number where a string belongs, so it fails and row 2 stays.
        Tables.ParseMetaData(MetaDataConst.COPY, """{"2":{"name":"new","undeclared":1}}""");
        Tables.ParseMetaData(MetaDataConst.COPY, """{"3":{"name":5}}""");
        // No table has this name, so the text is not parsed; otherwise it would add a second error
        // to the single one expected below.
        Tables.ParseMetaData("OnlyForScripts", "not even JSON");

        Faults.AssertSingle("‘CopyMetaData’ 反序列化失败");
        Assert.Equal("new", Tables.GetCopyMetaData(2)?.name);
        Assert.Null(Tables.GetCopyMetaData(1));
        _stores.Client.AssertLogged("copyMetaData is null. copyMetaID:1");
    }

    [Fact]
    public void Tables_that_were_never_loaded_answer_with_nothing()
    {
        Assert.Null(Tables.GetCopyMetaData(1));
        Assert.Equal(0, Tables.GetXiaoTieShiCount());
        Assert.Equal("", Tables.GetVersionCommonPrompt(1));
        // This check has to come before the two lookups below, which do leave messages in the log.
        Assert.Empty(_stores.Client.Host.Problems);

        Assert.Null(Tables.GetItemMetaData(1));
        Assert.Null(Tables.GetMonsterDongTaiData(4, 20));
        Assert.All(["_itemMetaDataDict is null.", "Invalid dongtaiID: 4#20"], _stores.Client.AssertLogged);
    }

    [Fact]
    public void A_key_stands_in_for_a_text_that_is_empty_or_missing_and_an_unknown_language_reads_Chinese()
    {
        Faults.Expect("value is null. key:missing", "invalid CurLanguage:Japanese default lang: zh_CN");
        AppConst.CurLanguage = "Japanese";
        Tables.SetLocale("zh_CN", new() { ["full"] = "满", ["empty"] = "" });

        // The empty text falls back to its key silently and the missing one with an error. The
        // unknown language is reported once for the three lookups.
        Assert.Equal(["满", "empty", "missing"], new[] { "full", "empty", "missing" }.Select(Tables.LanguageFormat));
        Assert.Collection(
            _stores.Client.Host.Problems,
            line => Assert.Contains("invalid CurLanguage:Japanese default lang: zh_CN", line),
            line => Assert.Contains("value is null. key:missing", line));
    }

    /// <summary>
    /// Tells whether the callback ran before LoadMetaData returned. No frame is run in between, so
    /// a late callback counts as a failure.
    /// </summary>
    private bool Load(string table)
    {
        bool called = false;
        _stores.Manager.LoadMetaData(table, () => called = true);
        return called;
    }
}
