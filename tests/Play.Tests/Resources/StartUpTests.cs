/*
 * Covers the start of the client from a shipped package: the first unpacking, later starts,
 * repair, changes of version, language and the prompts at which a broken start ends. Each test
 * prepares package and home through Installation, then drives one or more runs and reads their
 * reports and the files left behind. Whether a start wrote anything is seen from file times:
 * Backdate sets them all to the epoch, and Touched lists the entries that have since moved. A test
 * that expects a prompt calls Run, because Finish fails on one that stays open.
 */
using Client.Resources;
using Engine.Platform;
using static Client.Resources.VersionCommonConst;

namespace Play.Tests.Resources;

public sealed class StartUpTests : IDisposable
{
    /// <summary>
    /// Each test case gets its own instance of the class and so an installation of its own, which
    /// it may damage freely.
    /// </summary>
    private readonly Installation _game = new();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The package holds twelve files, each with a report of its own: the first shows 1 / 0.12 =
    /// 8.3 % and a progress of 1 / 12, the last 100.0 %. The platforms differ only in the progress
    /// reported once the copying is done.
    /// </summary>
    [Theory]
    [InlineData(PlatformKind.Desktop, 0.99f)]
    [InlineData(PlatformKind.Android, 1f)]
    public void A_first_start_copies_five_files_a_frame_and_reports_each_stage(PlatformKind platform, float afterCopying)
    {
        using var run = _game.Start(platform).Finish();

        (string, float)[] expected =
        [
            (StartUpScreen.Text(data_loading_first_time, 1), 0.03f),
            .. Enumerable.Range(1, 12).Select(k => (StartUpScreen.Text(data_loading_first_time, $"{k / 0.12:N1}"), k / 12f)),
            (StartUpScreen.Text(Resource_loading_completed_initializing), afterCopying),
            (StartUpScreen.Text(init_done), 1),
            .. new[] { 0.2f, 0.5f, 0.6f, 0.8f, 0.9f }.Select(progress => (StartUpScreen.Text(start_download_movie), progress)),
        ];
        Assert.Equal(expected, run.Shown.Select(shown => (shown.Text, shown.Progress)));
        // The expected texts come from the same function as the shown ones, so one is spelled out
        // here.
        Assert.Equal("Unpacking… 8.3%", run.Shown[1].Text);
        // Reports 1 to 12 are those of the copying; grouped by frame they give five, five and two.
        Assert.Equal([5, 5, 2], run.Shown[1..13].CountBy(shown => shown.Frame).Select(frame => frame.Value));
        // The installed list has scripts and tables at the end. The sort is stable and puts false
        // before true, so within both groups the package's order must be kept.
        Assert.Equal(
            File.ReadAllLines(_game.Packaged("files.txt")).OrderBy(line => line.StartsWith("lua/") || line.StartsWith("MetaData")),
            File.ReadAllLines(_game.Installed("files.txt")));
        Assert.Equal(File.ReadAllText(_game.Packaged("DataVersion")), AppConst.DataVersion);
        Assert.NotNull(ProxyUtil.ShaderProxy!.GetShader("Plain"));
        Assert.NotNull(ProxyUtil.MaterialProxy!.GetMaterial(MaterialConst.DEFAULT_UI_GRAY));
        Assert.Empty(run.Host.Problems);
    }

    [Fact]
    public void A_second_start_touches_no_file_and_needs_no_sources()
    {
        _game.StartAndQuit();
        // With the sources gone, the start can only live on the package and the home.
        Directory.Delete(_game.Source.Content, recursive: true);
        Backdate();

        using var run = _game.Start().Finish();

        Assert.Empty(Touched());
        // The progress goes from 0.03 straight to 1, with no copying reported in between.
        Assert.Equal([0.03f, 1, 0.2f], run.Shown[..3].Select(shown => shown.Progress));
        Assert.Equal("shipped", run.LoadNote());
    }

    [Fact]
    public void While_another_game_unpacks_a_first_start_waits_and_then_finds_all_in_place()
    {
        _game.StartAndQuit();
        string folder = Path.GetDirectoryName(_game.Installed("files.txt"))!;
        // Moving the unpacked folder aside makes the home look like that of a first start.
        Directory.Move(folder, folder + "-unpacked");

        using var run = _game.Start();
        // Holding the lock plays the other game. The folder must be back and backdated before the
        // lock is let go, or the waiting start would unpack for itself.
        using (FileTurn.TryTake(folder + ".lock"))
        {
            run.Host.Run(30, frame: 0.5f);
            Assert.Empty(run.Shown);
            Directory.Move(folder + "-unpacked", folder);
            Backdate();
        }

        run.Finish();

        Assert.Empty(Touched());
    }

    [Theory]
    [InlineData(PlatformKind.Desktop)]
    [InlineData(PlatformKind.Android)]
    public void Verification_restores_what_has_changed_or_vanished_and_nothing_else(PlatformKind platform)
    {
        _game.StartAndQuit(platform);
        _game.Source.Write("tables/XiaoTieShiMetaData.csv", "ID\n1\n2").Write("bundles/UI/Note/Note.txt", "changed");
        _game.Ship();
        // With equal versions on both sides, only the comparison of the files can reveal the
        // changes.
        File.Copy(_game.Installed("DataVersion"), _game.Packaged("DataVersion"), overwrite: true);
        File.Delete(_game.Installed("lua/lua_logic.upk"));
        Backdate();

        using var run = _game.Start(platform).Finish();

        var written = Touched().Where(File.Exists).Select(Path.GetFileName).Except(["DataVersion"]);
        // The changed note isn't among the written files, yet its new text is loaded below: its
        // bundle is read from the package and not copied.
        Assert.Equal(["MetaData_1", "files.txt", "lua_logic.upk"], written);
        string[] lines = File.ReadAllLines(_game.Installed("files.txt"));
        // A changed file gains a second line in the installed list, while one that is merely
        // restored keeps its single line.
        Assert.Equal(2, lines.Count(line => line.StartsWith("MetaData_1|")));
        Assert.Single(lines, line => line.StartsWith("lua/lua_logic.upk|"));
        Assert.Equal("changed", run.LoadNote());
    }

    [Fact]
    public void Packages_of_other_builds_with_their_own_keys_and_lower_versions_take_turns_in_one_home()
    {
        using var other = new Installation();
        other.Source.Write("tables/XiaoTieShiMetaData.csv", "ID\n1\n2").Write("bundles/UI/Note/Note.txt", "other");
        other.WriteScripts("other");
        other.Ship();
        File.WriteAllText(other.Packaged("DataVersion"), "1.0.40");

        (Installation, string, int)[] turns = [(other, "other", 2), (_game, "shipped", 1)];
        // Going through the turns twice lets each package also start over what the other has left.
        foreach (var (package, word, tips) in turns.Concat(turns))
        {
            using var run = new PipelineRun(package.Data, _game.Home).Finish();
            ManagerUtil.ResourceManager!.LoadMetaData(MetaDataConst.LOADING_TIP, action: null);

            // Scripts, bundles and tables must all come from the same package; the number of tips
            // equals the rows of its table.
            Assert.Equal((word, word, tips), (run.Reached, run.LoadNote(), MetaDataManager.Instance.GetXiaoTieShiCount()));
            Assert.Empty(run.Host.Problems);
        }
    }

    [Fact]
    public void Scripts_that_break_before_they_can_load_the_tables_end_at_a_prompt()
    {
        Faults.Expect("Logic/Game.lua", "There is no script function 'Game.LoadMetaData'.");
        // The error strikes before Game is defined, so the function that start-up calls next
        // doesn't exist.
        _game.Source.Write("scripts/Logic/Game.lua", "error('a slip')");
        _game.Ship();

        using var run = _game.Start().Run();

        run.AssertStoppedAt(failed_to_load_resource, "");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Scripts_have_a_minute_to_end_the_loading_screen(bool ended)
    {
        Faults.Expect("The scripts have not ended the loading screen.");
        using var run = _game.Start().Finish();
        // One second short of the limit nothing may happen yet; the three seconds below go past
        // it.
        run.Host.Run(59, frame: 1);
        Assert.Null(run.Prompt);

        if (ended)
        {
            Node.Find("LoadingPanel")!.Destroy();
        }

        run.Host.Run(3, frame: 0.5f);
        Assert.Equal(ended ? null : StartUpScreen.Text(failed_to_load_resource), run.Prompt);
    }

    /// <summary>
    /// The places are compared one by one, and one higher number in the package is enough. Packaged
    /// 1.0.5 wipes installed 1.1.0 because 5 exceeds 0, although 1.1.0 is the later version as a
    /// whole; 1.1.0 against 1.2.0 is higher nowhere and wipes nothing.
    /// </summary>
    [Theory]
    [InlineData("1.2.3", "1.2.3", false)]
    [InlineData("1.1.0", "1.2.0", false)]
    [InlineData("1.0.5", "1.1.0", true)]
    [InlineData("1.0.1", "2.0.0", true)]
    public void A_higher_number_in_any_place_wipes_the_folder_but_follows_no_link(string packaged, string installed, bool wipes)
    {
        _game.StartAndQuit();
        File.WriteAllText(_game.Packaged("DataVersion"), packaged);
        File.WriteAllText(_game.Installed("DataVersion"), installed);
        // The link serves twice: it vanishes only if the folder is wiped, and its target shows
        // whether the wiping went through it.
        Directory.CreateSymbolicLink(_game.Installed("link"), _game.Source.Content);

        _game.StartAndQuit();

        Assert.Equal(wipes, !Directory.Exists(_game.Installed("link")));
        Assert.NotEmpty(Directory.GetDirectories(_game.Source.Content));
        // The settings lie beside the wiped folder, so they outlast it.
        Assert.True(File.Exists(Path.Combine(_game.Home, "Settings")));
    }

    /// <summary>
    /// The code is the tail of the prompt's text. The same missing table gives a different code on
    /// each platform, as the two read the package in different ways. The entry StreamingAssets is a
    /// file within the folder of that name.
    /// </summary>
    [Theory]
    [InlineData("files.txt", PlatformKind.Desktop, files_not_existed, "")]
    [InlineData("files.txt", PlatformKind.Android, files_not_existed, "")]
    [InlineData("DataVersion", PlatformKind.Desktop, data_version_not_existed, "0")]
    [InlineData("DataVersion", PlatformKind.Android, data_version_not_existed, "0")]
    [InlineData("MetaData_1", PlatformKind.Desktop, disk_full_error, " 71")]
    [InlineData("MetaData_1", PlatformKind.Android, disk_full_error, " 61")]
    [InlineData("StreamingAssets", PlatformKind.Desktop, failed_to_load_resource, "")]
    [InlineData("shader/shader.upk", PlatformKind.Desktop, failed_to_load_resource, "")]
    [InlineData("material/material.upk", PlatformKind.Desktop, failed_to_load_resource, "")]
    public void An_incomplete_package_ends_at_a_prompt_that_quits(string missing, PlatformKind platform, int text, string code)
    {
        Faults.Expect(
            "Failed to load ab", "material/material.upk", "Load material failed", "OnExtractRes", "OnLoadFileForAndroid",
            "The bundle manifest could not be loaded", "The file is not existed", "assetBundle is null", "load shaders failed.");
        File.Delete(_game.Packaged(missing));

        using var run = _game.Start(platform).Run();

        run.AssertStoppedAt(text, code);
    }

    [Theory]
    [InlineData("1.0", "1.0.0")]
    [InlineData("1.0.x", "1.0.0")]
    [InlineData("1.0.0", "")]
    public void A_malformed_version_ends_at_a_prompt(string packaged, string installed)
    {
        Faults.Expect("internalVersionArgs.Length != 3", "persistentVersion is null or empty.");
        // A complete first start is needed, so that there is an installed version to compare with.
        _game.StartAndQuit();
        File.WriteAllText(_game.Packaged("DataVersion"), packaged);
        File.WriteAllText(_game.Installed("DataVersion"), installed);

        using var run = _game.Start().Run();

        run.AssertStoppedAt(cache_data_error, "");
    }

    [Fact]
    public void A_full_disk_is_told_apart_from_other_storage_errors()
    {
        Faults.Expect("OnVerifyRes");
        _game.StartAndQuit();
        File.Delete(_game.Installed("MetaData_1"));
        // Replacements are first written under a name ending in .new. The link leads those writes
        // to a device that reports a full disk each time, and the deleted table forces such a
        // write.
        File.CreateSymbolicLink(_game.Installed("MetaData_1.new"), "/dev/full");

        using var run = _game.Start().Run();

        run.AssertStoppedAt(disk_full_error, " 1 0");
    }

    [Fact]
    public void A_listed_name_that_would_leave_the_folder_is_passed_over()
    {
        Faults.Expect("../MetaData_Escaped|0|1", "fileArgs.Length != 3");
        File.WriteAllText(_game.Packaged("../MetaData_Escaped"), "x");
        // A path that climbs out, an absolute path and a size that is no number: each is refused
        // with the same message, hence the count of three below.
        File.AppendAllLines(
            _game.Packaged("files.txt"), ["../MetaData_Escaped|0|1", $"{_game.Packaged("MetaData_1")}|0|1", "lua/x|0|many"]);

        using var run = _game.Start().Finish();

        Assert.False(File.Exists(_game.Installed("../MetaData_Escaped")));
        Assert.Equal(3, run.Host.Problems.Count(line => line.Contains("fileArgs.Length != 3")));
    }

    [Theory]
    [InlineData("zh-CN", "Chinese", "准备就绪。")]
    [InlineData("zh-TW", "ChineseTraditional", "準備就緒。")]
    [InlineData("de-DE", "English", "Ready to set out.")]
    public void The_first_start_takes_the_systems_language_and_later_ones_keep_it(string system, string language, string text)
    {
        // The later starts meet other system languages, which must not displace the one first
        // chosen.
        foreach (string tag in new[] { system, "zh-CN", "en-US" })
        {
            using var run = _game.Start();
            // Set after the constructor, which puts en-GB in place, and before the first frame
            // reads it.
            Device.Current.Language = tag;
            run.Finish();

            Assert.Equal(language, AppConst.CurLanguage);
            Assert.Contains(run.Shown, shown => shown.Text == text);
        }
    }

    /// <summary>
    /// Folders are included, and the ordinal order makes the result independent of the machine's
    /// culture.
    /// </summary>
    private IEnumerable<string> Entries() =>
        Directory.GetFileSystemEntries(_game.Home, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal);

    // A folder's time changes also when a file comes and goes again.
    private IEnumerable<string> Touched() => Entries().Where(entry => File.GetLastWriteTimeUtc(entry) != DateTime.UnixEpoch);

    /// <summary>
    /// Must come after the last change the test itself makes, or Touched would count that too.
    /// Setting the time of an entry leaves that of its folder alone, so any order will do.
    /// </summary>
    private void Backdate()
    {
        foreach (string entry in Entries())
        {
            File.SetLastWriteTimeUtc(entry, DateTime.UnixEpoch);
        }
    }
}
