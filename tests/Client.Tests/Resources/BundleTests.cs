/*
 * Checks how bundles are loaded, shared, counted and released through the resource manager. The
 * fixture writes a small set of bundles with known dependencies; requests add their results to
 * _answers, and Settle runs the host until pending loads are done. Counts then shows what each
 * open bundle is held by: one for a request and one for a loaded bundle that depends on it.
 * Releases must balance the requests before a bundle and its dependencies are closed.
 */
using Client.Resources;
using Engine.Content;
using Engine.Rendering;

namespace Client.Tests.Resources;

public sealed class BundleTests : IDisposable
{
    /// <summary>
    /// Filled by the callbacks in the order in which they are answered, which need not be the order
    /// of asking. A failed request adds null.
    /// </summary>
    private readonly List<Asset?> _answers = [];

    // A needs B and C, and B needs C.
    private readonly Stores _stores = new(
        ("bundles/UI/A/A.template", "children: { B: { base: bundles/UI/B/B.template }, C: { base: bundles/UI/C/C.template } }"),
        ("bundles/UI/A/Note.txt", "a note"),
        ("bundles/UI/A/Plain.shader", "shader Plain\n---\n"),
        ("bundles/UI/B/B.template", "children: { C: { base: bundles/UI/C/C.template } }"),
        ("bundles/UI/C/C.template", "tag: Leaf"),
        ("bundles/Shadow/Spot.template", "tag: Spot"),
        ("bundles/Map/Yard/Yard.scene", "Well: { base: bundles/UI/C/C.template }"));

    private ResourceManager Manager => _stores.Manager;

    public void Dispose() => _stores.Dispose();

    [Fact]
    public void Two_requests_share_one_load_with_dependencies_first_and_two_releases_free_everything()
    {
        Load("A");
        Manager.LoadPrefab("UI", "A", "Note", _answers.Add);
        _stores.Settle();

        Assert.Equal(["A", "Note"], _answers.Select(asset => asset?.Name));
        Assert.Equal(["StreamingAssets", "ui/c.upk", "ui/b.upk", "ui/a.upk"], Bundle.Opened.Select(bundle => bundle.Name));
        // A is held by two requests, B by A alone, and C by both A and B.
        Assert.Equal(["ui/a.upk:2", "ui/b.upk:1", "ui/c.upk:2"], _stores.Counts);

        // One of two requests is given back, so all three bundles stay open. The second release,
        // spelt with its extension, brings A to zero and takes B and C along; only the manifest's
        // bundle remains.
        _stores.Release("a");
        Assert.Equal(3, _stores.Counts.Length);
        _stores.Release("A.upk");
        Assert.Empty(_stores.Counts);
        Assert.Single(Bundle.Opened);
        Assert.Empty(_stores.Client.Host.Problems);
    }

    [Fact]
    public void Bundles_that_load_side_by_side_each_hold_what_they_share()
    {
        Load("C");
        Load("B");
        Manager.LoadSceneAssetBundle("Yard", _answers.Add);
        _stores.Settle();

        // C is held by its own request, by B and by Yard. Taking away the request and Yard leaves
        // the one hold of B.
        _stores.Release("c");
        _stores.Release("yard");
        Assert.Equal(["ui/b.upk:1", "ui/c.upk:1"], _stores.Counts);
        _stores.Release("b");
        Assert.Empty(_stores.Counts);
    }

    [Fact]
    public void What_is_in_use_outlives_the_release_of_its_bundle_unless_that_is_thorough()
    {
        Load("A");
        Manager.LoadPrefab("Shadow", "", "Spot", _answers.Add);
        _stores.Settle();

        _stores.Release("UI/A");
        Manager.UnloadAssetBundle("Shadow", isThorough: true);
        Loading.UnloadUnused();
        _stores.Settle();

        // Spot was asked for second but answers first, as it has no dependencies to wait for, so
        // index 0 is Spot and index 1 is A. The thorough unload destroys Spot, while A and its
        // nested C can still be instantiated.
        Assert.False(_answers[0].IsAlive());
        Assert.Equal("Leaf", Assert.IsType<Template>(_answers[1].Alive()).Instantiate().FindChild("B/C")?.Tag);
    }

    [Fact]
    public void A_named_and_an_all_assets_request_in_one_frame_read_the_file_once_and_hold_a_dependency_once()
    {
        Load("C");
        _stores.Settle();
        Load("B");
        // The null only marks that this request was answered, for the count of three below.
        Manager.LoadShaders("UI", "B", shaders => _answers.Add(null));
        _stores.Settle();

        Assert.Equal(3, _answers.Count);
        Assert.Single(Bundle.Opened, bundle => bundle.Name == "ui/b.upk");
        // C has one hold from its own request and one from B. Had each of the two requests for B
        // taken its dependencies, it would be 3.
        Assert.Equal(["ui/b.upk:2", "ui/c.upk:2"], _stores.Counts);
        Assert.Empty(_stores.Client.Host.Problems);
    }

    [Fact]
    public void A_bundle_loaded_for_all_its_assets_holds_its_dependencies_and_stays_after_its_request_is_released()
    {
        Manager.LoadShaders("UI", "A", shaders => _answers.AddRange(shaders!));
        _stores.Settle();
        _stores.Release("a");

        Assert.IsType<Shader>(Assert.Single(_answers));
        // One release has been made and A still has a count of 1, so its dependencies stay as
        // well: B held by A, and C by A and B.
        Assert.Equal(["ui/a.upk:1", "ui/b.upk:1", "ui/c.upk:2"], _stores.Counts);
    }

    [Fact]
    public void A_failing_callback_does_not_hold_up_the_requests_behind_it_or_one_made_meanwhile()
    {
        Manager.LoadPrefab("UI", "C", "C", _ =>
        {
            // Comes before the throw, so a new request is made from inside the callback that then
            // fails. This callback adds no answer itself; the two expected ones belong to this
            // request and the one queued behind it.
            Load("C");
            throw new InvalidOperationException("a caller's fault");
        });
        Load("C");
        _stores.Settle();

        Assert.Equal(2, _answers.OfType<Template>().Count());
        Faults.AssertSingle("a caller's fault");
    }

    [Fact]
    public void A_release_while_requests_are_pending_keeps_the_bundle()
    {
        Load("C");
        _stores.Settle();
        Load("C");
        // The second request is still pending here. Two requests less one release leave the count
        // of 1.
        _stores.Release("c");
        _stores.Settle();

        Assert.Equal(["ui/c.upk:1"], _stores.Counts);
    }

    [Fact]
    public void A_damaged_dependency_fails_all_who_wait_for_it_and_a_later_request_succeeds()
    {
        Faults.Expect("Failed to load the ab");
        string file = Path.Combine(_stores.Package.Streaming, "ui/c.upk");
        byte[] whole = File.ReadAllBytes(file);
        // The good bytes are kept above, so that the file can be restored for the second half of
        // the test.
        File.WriteAllText(file, "rubbish");
        Load("C");
        Load("B");
        _stores.Settle();

        // C fails by itself and B because it depends on C; both are answered instead of being left
        // waiting.
        Assert.Equal([null, null], _answers);
        Assert.All(["assetBundle is null. abName:ui/c.upk", "Failed to load the ab. abName:ui/b.upk"], _stores.Client.AssertLogged);

        File.WriteAllBytes(file, whole);
        Load("B");
        _stores.Settle();
        Assert.IsType<Template>(_answers[^1]);
        // Counts of 1 show that the failed attempts left no holds behind.
        Assert.Equal(["ui/b.upk:1", "ui/c.upk:1"], _stores.Counts);
    }

    [Fact]
    public void A_dependency_that_was_released_once_too_often_is_loaded_again_alone()
    {
        Load("B");
        _stores.Settle();
        var dependant = Manager.Bundles.Loaded["ui/b.upk"];
        // C is held only through B, so this extra release closes it while B stays open. The next
        // request must reopen C without replacing B, which the comparison with dependant proves.
        _stores.Release("c");
        Load("B");
        _stores.Settle();

        Assert.IsType<Template>(_answers[1]);
        Assert.Same(dependant, Manager.Bundles.Loaded["ui/b.upk"]);
        Assert.Equal(["ui/b.upk:2", "ui/c.upk:1"], _stores.Counts);
    }

    [Fact]
    public void Bundles_that_wait_for_each_other_are_answered_after_the_time_limit()
    {
        Faults.Expect("Failed to load the ab");
        // Replaces the manifest with a circle: B needs C and C needs B, so neither can ever be
        // ready.
        Manager.Bundles.Manifest = new(new Dictionary<string, BundleManifest.Entry>
        {
            ["ui/b.upk"] = new("", ["ui/c.upk"]),
            ["ui/c.upk"] = new("", ["shadow.upk", "ui/b.upk"]),
        });
        Load("C");
        Load("B");

        // No answer may come until a second before the limit; both must follow within the next
        // three seconds.
        Assert.False(_stores.Client.Host.RunUntil(() => _answers.Count > 0, BundleFileLoader.TimeLimit - 1));
        Assert.True(_stores.Client.Host.RunUntil(() => _answers.Count == 2, 3));
    }

    [Fact]
    public void Unknown_bundles_and_assets_answer_with_nothing_in_their_places()
    {
        Faults.Expect("Failed to load ab", "OnLoadAssetBundle failed", "objCount == 0");
        Dictionary<int, Asset?>? map = null;
        Dictionary<string, TextAsset>? texts = null;
        Sprite[]? atlas = null;
        Manager.LoadPrefab("Nowhere", "", "X", _answers.Add);
        Manager.LoadPrefab("UI", "A", ["Note", "Missing", "A"], result => map = result);
        Manager.LoadText("UI/A", ["Missing", "Note"], result => texts = result);
        Manager.LoadAtlas("Texture", "Nowhere", "Atlas", result => atlas = result);
        // Even requests that cannot succeed are not answered inside the call, only later.
        Assert.Empty(_answers);
        _stores.Settle();

        Assert.Equal([null], _answers);
        // The map is keyed by position in the request, so the missing name keeps its place with
        // null. Texts leave a missing name out, and an atlas that is not found gives an empty
        // array.
        Assert.Equal(["Note", null, "A"], map?.OrderBy(pair => pair.Key).Select(pair => pair.Value?.Name));
        Assert.Equal("a note", Assert.Single(texts!).Value.Text);
        Assert.Equal([], atlas!);
    }

    [Fact]
    public void A_scene_bundle_answers_with_itself_and_its_scene_outlives_it()
    {
        Manager.LoadSceneAssetBundle("Yard", _answers.Add);
        _stores.Settle();
        // The bundle is already open, so this request is answered at once, without settling.
        Manager.LoadSceneAssetBundle("Yard", _answers.Add);

        Assert.Equal(2, _answers.OfType<Bundle>().Count());
        Assert.True(Scenes.Load("Yard"));
        // Two requests need two releases. The scene was loaded before them and must keep its nodes
        // once the bundle is closed.
        _stores.Release("Yard.upk");
        _stores.Release("Yard.upk");
        Assert.Empty(_stores.Counts);
        Assert.Equal("Leaf", Node.Find("Well")?.Tag);
    }

    [Theory]
    [InlineData(AppResMode.NONE, "Invalid resource mode: NONE")]
    [InlineData(AppResMode.ASSET_DATABASE, "The method can only be used in 'Editor' mode.")]
    public void Outside_bundle_mode_a_load_only_logs(AppResMode mode, string error)
    {
        // The template exists, so only the mode can keep the callback from being called.
        AppConst.RES_MODE = mode;
        ResUtil.LoadObject<Template>("UI", "C", "C", ".prefab", _answers.Add);
        _stores.Settle();

        Assert.Empty(_answers);
        _stores.Client.AssertLogged(error);
    }

    [Fact]
    public void Names_resolve_in_lower_case_and_bare_ones_through_the_manifest()
    {
        // A name with a folder is put in lower case and given its extension even if the manifest
        // does not list it. A bare name is looked up, so B becomes ui/b.upk and Unlisted gives
        // null. StreamingAssets alone keeps its spelling.
        string[] names = ["StreamingAssets", "UI/Unlisted", "B", "Yard.upk", "Shadow", "Unlisted"];

        Assert.Equal(
            ["StreamingAssets", "ui/unlisted.upk", "ui/b.upk", "map/yard.upk", "shadow.upk", null],
            names.Select(Manager.Bundles.GetRealAssetPath));
        Assert.Equal("", new BundleStore().GetRealAssetPath("B"));
    }

    /// <summary>
    /// Relies on each folder under UI holding a template of the same name, so one word is enough
    /// for folder and asset.
    /// </summary>
    private void Load(string name) => ResUtil.LoadPrefab("UI", name, name, _answers.Add);
}
