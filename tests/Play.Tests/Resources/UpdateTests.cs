/*
 * Runs the client's start-up update against a local centre and checks what is requested, asked of
 * the player, stored and finally loaded. Each test gets a fresh Installation, changes its source
 * or scripts, calls Publish so that the server offers the change, and then starts the game; a
 * second start in the same test sees what the first one left on the device. Tests that need held
 * or wrong answers point the installation at an UnreliableCentre before starting. The last two
 * tests leave the start-up flow and try the download worker and the size texts directly.
 */
using Client.Resources;
using Engine.Platform;
using static Client.Resources.VersionCommonConst;

namespace Play.Tests.Resources;

public sealed class UpdateTests : IDisposable
{
    private const string VersionRequest = "/apiv1/game/req/versionInfo/local/1.0.0";

    private readonly Installation _game = new(updates: true);

    /// <summary>
    /// Shortens "/res/files.txt" to "files.txt"; the version request has no such prefix and stays
    /// whole.
    /// </summary>
    private string[] Requests => [.. _game.Centre!.Requests!.Select(path => path.Replace("/res/", ""))];

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_same_content_on_the_server_costs_three_requests_and_no_question()
    {
        using var run = _game.Start().Run();

        Assert.Equal("shipped", run.Reached);
        Assert.Equal([VersionRequest, "files.txt", "DataVersion"], Requests);
        // With nothing to download, no record of downloaded files may be created.
        Assert.False(File.Exists(_game.Installed("updateFiles.txt")));
        Assert.Empty(run.Host.Problems);
    }

    [Fact]
    public void One_changed_bundle_is_downloaded_with_the_manifest_and_hides_the_packaged_one_until_it_is_withdrawn()
    {
        _game.Source.Write("bundles/UI/Note/Note.txt", "updated");
        _game.Publish();
        // The run is disposed at the end of this block, before the next start uses the same
        // installation.
        using (var first = _game.Start().Run())
        {
            Assert.Equal(StartUpScreen.Text(check_update, "1KB"), first.Prompt);
            first.Answer(yes: true).Run();
            // The slice drops the version request and files.txt at the front and DataVersion at
            // the end. The rest is sorted, so the test does not depend on the order of the
            // downloads; ordinal order puts the capital S first.
            Assert.Equal(["StreamingAssets", "ui/note.upk"], Requests[2..^1].Order(StringComparer.Ordinal));
            Assert.Equal("updated", first.LoadNote());
            Assert.Equal(File.ReadAllText(_game.Served("DataVersion")), AppConst.DataVersion);
            Assert.Contains(first.Shown, shown => shown is { Text: "Downloading 1KB of 1KB at 1KB/s", Progress: 1 });
        }

        // Nothing was published in between, so this start shows that the download outlives the run
        // that fetched it.
        using (var second = _game.Start().Run())
        {
            Assert.Equal("updated", second.LoadNote());
        }

        // The server now offers the packaged text again, and the bundle downloaded earlier must no
        // longer hide it.
        _game.Source.Write("bundles/UI/Note/Note.txt", "shipped");
        _game.Publish();
        using var third = _game.Start().Run();
        Assert.Equal("shipped", third.LoadNote());
    }

    [Fact]
    public void A_downloaded_script_gives_way_when_the_server_returns_to_the_packaged_one()
    {
        // The order matters: "updated" first puts a download in place, which the return to
        // "shipped" then has to displace.
        foreach (string word in new[] { "updated", "shipped" })
        {
            _game.WriteScripts(word);
            _game.Publish();
            using var run = _game.Start().Finish();

            Assert.Equal(word, run.Reached);
        }
    }

    [Fact]
    public void Downloaded_scripts_come_back_after_a_start_without_updates_has_restored_the_packaged_ones()
    {
        _game.WriteScripts("updated");
        _game.Publish();
        _game.StartAndQuit();

        // What verification leaves behind.
        File.Copy(_game.Packaged("lua/lua_logic.upk"), _game.Installed("lua/lua_logic.upk"), overwrite: true);
        // The server still offers the updated scripts, so the packaged copy laid over the download
        // has to be noticed and replaced.
        using var run = _game.Start().Finish();

        Assert.Equal("updated", run.Reached);
    }

    [Fact]
    public void A_corrupt_download_is_fetched_again_alone_without_asking_the_centre_or_the_player()
    {
        _game.WriteScripts("updated");
        _game.Publish();
        _game.Centre!.CorruptOnce("lua/lua_logic.upk");

        using var run = _game.Start().Run().Answer(yes: true).Run();

        Assert.Equal("updated", run.Reached);
        // Keeps just the paths requested more than once. Had the retry begun from the start, the
        // version request would be counted twice as well.
        var repeated = Requests.CountBy(path => path).Where(pair => pair.Value > 1);
        Assert.Equal([new("files.txt", 2), new("lua/lua_logic.upk", 2)], repeated);
        // The retry fetches the file list, then the one bad file, and DataVersion comes last,
        // after all files are in place.
        Assert.Equal(["files.txt", "lua/lua_logic.upk", "DataVersion"], Requests[^3..]);
        Faults.AssertSingle("download file failed.");
    }

    [Fact]
    public void No_more_than_five_files_are_on_their_way_at_once()
    {
        using var server = new UnreliableCentre(_game);
        _game.Configure(server.Url);
        _game.WriteScripts("updated");
        _game.Publish();
        using var run = _game.Start().Run().Answer(yes: true);
        LogManager.IsDebug = true;

        // The gate is still closed, so no bundle can finish and make room for another. The count
        // therefore equals the files on their way, and a sixth entry would show that the limit is
        // broken.
        run.Host.Run(5);
        Assert.Equal(5, run.Host.Logged.Count(entry => entry.Text.Contains("OnDownloadFile. fileName:")));

        server.LetFilesThrough();
        Assert.Equal("updated", run.Run().Reached);
    }

    [Fact]
    public void A_file_that_is_on_the_device_already_is_not_downloaded()
    {
        _game.StartAndQuit();
        _game.WriteScripts("updated");
        _game.Publish();
        // Puts the new file in place before the start, so its content already matches what the
        // server lists.
        File.Copy(_game.Served("lua/lua_logic.upk"), _game.Installed("lua/lua_logic.upk"), overwrite: true);

        using var run = _game.Start(PlatformKind.Android).Run();

        Assert.Equal("updated", run.Reached);
        Assert.DoesNotContain("lua/lua_logic.upk", Requests);
        // The file must still be entered in the record of updated files, although it was never
        // requested.
        Assert.Contains("lua/lua_logic.upk|", File.ReadAllText(_game.Installed("updateFiles.txt")));
    }

    [Fact]
    public void A_server_that_is_behind_is_asked_for_nothing_more_and_earlier_downloads_stay_in_use()
    {
        _game.Source.Write("bundles/UI/Note/Note.txt", "updated");
        _game.Publish();
        _game.StartAndQuit();
        _game.Centre!.ClientVersion = "1.9.0";

        using var run = _game.Start().Run();

        // The earlier start downloaded a bundle, yet one entry is expected, so the test counts on
        // Requests covering the latest start alone.
        Assert.Equal([VersionRequest], Requests);
        Assert.Equal("updated", run.LoadNote());
    }

    /// <summary>
    /// A web address is opened, a file address is refused without quitting, and an empty address
    /// quits the game.
    /// </summary>
    [Theory]
    [InlineData("https://example.org/download", true, false)]
    [InlineData("file:///bin/sh", false, false)]
    [InlineData("", false, true)]
    public void A_higher_first_number_leads_to_the_download_page(string address, bool opens, bool quits)
    {
        Faults.Expect("DownApp failed", "Only http and https addresses are opened");
        (_game.Centre!.ClientVersion, _game.Centre.DownloadAppUrl) = ("2.0.0", address);
        List<string> opened = [];
        using var run = _game.Start().Run();
        // Has to be in place before the prompt is answered, since the answer is what opens the
        // address.
        Device.Current.Browser = opened.Add;

        Assert.Equal(StartUpScreen.Text(hard_update), run.Prompt);
        run.Answer(yes: true);
        Assert.Equal(opens ? [address] : [], opened);
        Assert.Equal(quits, Application.QuitRequested);
    }

    /// <summary>
    /// A null answer is sent as status 404. The code depends on the step that fails: all bad file
    /// lists end in 5, and so does a well-formed version answer whose clientPath is no web address,
    /// while a bad DataVersion ends in 6.
    /// </summary>
    [Theory]
    [InlineData("version", null, " 492")]
    [InlineData("version", "null", " 493")]
    [InlineData("version", "<html>", " 502")]
    [InlineData("version", "{}", " 1")]
    [InlineData("version", """{"clientVersion":"1.0"}""", " 3")]
    [InlineData("version", """{"clientVersion":"1.0.99","clientPath":"file:///etc"}""", " 5")]
    [InlineData("files.txt", null, " 5")]
    [InlineData("files.txt", "<html>Please log in</html>", " 5")]
    [InlineData("files.txt", "../outside|0|1", " 5")]
    [InlineData("DataVersion", "<html>Please log in</html>", " 6")]
    public void A_wrong_answer_ends_at_a_prompt_and_leaves_the_installed_version_alone(string request, string? answer, string code)
    {
        // One list covers all rows; a single row causes only some of these messages.
        Faults.Expect(
            "_clientVersion is null or empty.", "fileArgs.Length != 3. tempFile", "<html>Please log in</html>", "gameVersion",
            "remoteVersionArgs.Length != 3", "更新失败!>404 Not Found http", "更新失败!>Only http and https addresses are opened",
            "更新失败!>The answer is no file list", "更新失败!>The answer is no version");
        // The gate is never opened here. Nothing new is published, so no bundle is needed and
        // nothing waits on it.
        using var server = new UnreliableCentre(_game) { Wrong = (request, answer) };
        _game.Configure(server.Url);

        using var run = _game.Start().Run();

        run.AssertStoppedAt(download_file_failed, code);
        // DataVersion must still be the packaged one, or the next start would take the failed
        // update for a finished one.
        Assert.Equal(File.ReadAllText(_game.Packaged("DataVersion")), File.ReadAllText(_game.Installed("DataVersion")));
    }

    [Fact]
    public void The_workers_downloads_overlap_and_report_their_own_files_on_the_main_thread()
    {
        Faults.Expect("Index was out of range");
        string[] names = ["ui/note.upk", "lua/lua_spare0.upk"];
        List<(NotiData Report, int Thread)> reports = [];
        using var run = _game.Start().Finish();
        foreach (string name in names)
        {
            var job = new ThreadEvent { Key = "UpdateDownload", evParams = [$"{_game.Centre!.Url}/res/{name}", Target(name)] };
            // This event has no parameters and causes the expected index error. Placed ahead of
            // each real job, it shows that a failing job does not keep the worker from the next
            // one.
            ManagerUtil.ThreadManager!.AddEvent(new ThreadEvent { Key = "UpdateDownload" }, null);
            ManagerUtil.ThreadManager.AddEvent(job, report => reports.Add((report, Environment.CurrentManagedThreadId)));
        }

        // Reports arrive while the host runs, so the wait has to drive it until both files are
        // reported.
        Assert.True(run.Host.Await(() => Finished().Count() == 2));
        Assert.Equal(names.Select(Target).Order(), Finished().Order());
        Assert.All(names, name => Assert.Equal(File.ReadAllBytes(_game.Served(name)), File.ReadAllBytes(Target(name))));
        Assert.Contains(reports, entry => entry.Report is { evName: "UpdateProgress", evParam: string speed } && speed.EndsWith("B/s"));
        // The callbacks must run on the thread of the test; the plain list they fill has no lock.
        Assert.All(reports, entry => Assert.Equal(Environment.CurrentManagedThreadId, entry.Thread));

        // Only the file name is kept, so "ui/note.upk" is stored as "note.upk", apart from the
        // installed bundles.
        string Target(string name) => _game.Installed(Path.GetFileName(name));

        IEnumerable<string> Finished() =>
            reports.Where(entry => entry.Report.evName == "UpdateDownload").Select(entry => $"{entry.Report.evParam}");
    }

    /// <summary>
    /// Sizes in KB are cut to whole numbers but never below 1: 800 / 1024 = 0.78 gives 1KB, and
    /// 5000 / 1024 = 4.88 gives 4KB. Speeds keep two decimals, and 2000 MB in one second is held at
    /// the given limit of 100.
    /// </summary>
    [Theory]
    [InlineData(800, "1KB", "0.78 KB/s")]
    [InlineData(5000, "4KB", "4.88 KB/s")]
    [InlineData(3_000_000, "2.86MB", "2.86 MB/s")]
    [InlineData(2000 * 1024 * 1024d, "2,000.00MB", "100.00 MB/s")]
    public void Sizes_and_speeds_are_put_into_words(double bytes, string size, string speed)
    {
        using var host = new HeadlessHost();

        Assert.Equal((size, speed), (DownloadMeter.SizeText(bytes), DownloadMeter.SpeedText(bytes, 1, mostMegabytes: 100)));
    }
}
