/*
 * Checks opening, loading from and unloading bundles that are packed in memory. The town bundle
 * needs the notes bundle: its scene uses gate.template, which builds on sign.template, whose
 * Holder refers to note.txt in notes. Both must therefore be open before anything in town that
 * leads to the note can load. Asynchronous requests finish only when the host steps, so tests step
 * before they read a result.
 */
using System.Runtime.CompilerServices;
using System.Text;
using Engine.Content;
using Engine.Platform;
using static Engine.Tests.Content.TemplateTests;

namespace Engine.Tests.Content;

public sealed class BundleTests : IDisposable
{
    private static readonly byte[] Notes = Pack("notes", [], ("Note", "note.txt", "hello"), ("Other", "other.txt", "more"));

    private static readonly byte[] Town = Pack(
        "map/town",
        ["notes"],
        ("Sign", "sign.template", "Holder: { note: note.txt }"),
        ("Town", "town.scene", "Gate: { base: gate.template }"),
        ("", "gate.template", "base: sign.template"));

    private readonly HeadlessHost _host = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void Loads_end_in_a_later_frame_in_the_order_of_asking_and_a_missing_asset_gives_none()
    {
        // The space, "#", "%41" and the non-ASCII letter must all be taken literally. If "%41"
        // were decoded to "A", the file just written would not be found.
        string path = $"{Folders.Persistent}/a b#%41灯";
        File.WriteAllBytes(path, Notes);
        var opening = Bundle.OpenAsync($"file:///{path}");
        Assert.False(opening.IsDone);
        _host.Step();

        var bundle = opening.Result!;
        // Names are matched without regard to case, so "note" finds Note. The second request names
        // an existing asset but asks for the wrong type, and ends with null instead of a fault.
        var (note, missing) = (bundle.LoadAsync("note", typeof(Asset)), bundle.LoadAsync("Note", typeof(Template)));
        var all = bundle.LoadAllAsync(typeof(TextAsset));
        Assert.False(note.IsDone);
        _host.Step();

        Assert.Equal(("notes", true, null), (bundle.Name, missing.IsDone, missing.Result));
        Assert.Equal(["Note", "Other"], all.Result!.Select(asset => asset.Name));
        Assert.Same(note.Result, all.Result![0]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_loaded_outlives_the_bundle_unless_it_is_unloaded_thoroughly(bool thorough)
    {
        var (notes, town) = (Bundle.Open(Notes)!, Bundle.Open(Town)!);
        var sign = town.Load<Template>("Sign")!;
        Scenes.Load("Town");
        // The gate is part of the loaded scene, yet it cannot be asked for by this name.
        Assert.Null(town.Load<Template>("gate"));

        town.Unload(thorough);
        notes.Unload(thorough);

        // A thorough unload destroys the loaded assets, even the note that a node of the scene
        // still holds. The node itself stays in both cases, and so can still be found.
        Assert.Equal(!thorough, sign.IsAlive());
        Assert.Equal(!thorough, Node.Find("Gate")!.GetComponent<Holder>()!.Note.IsAlive());
        Assert.False(Scenes.Load("Town"));
        Assert.Empty(Bundle.Opened);
    }

    [Fact]
    public void Unloading_unused_assets_destroys_only_what_nothing_refers_to()
    {
        var (notes, town) = (Bundle.Open(Notes)!, Bundle.Open(Town)!);
        List<string> destroyed = [];
        var sign = Use(notes, town, destroyed);

        Loading.UnloadUnused();
        _host.Step();

        // The instantiated sign holds only the note, so the other text and the sign template
        // itself go. The names are sorted because the order of destruction does not matter here.
        Assert.Equal(["Other", "Sign"], destroyed.Order());
        Assert.Same(sign.GetComponent<Holder>()!.Note, notes.Load<TextAsset>("Note"));
        // A destroyed asset can be loaded afresh while its bundle is open.
        Assert.Equal("more", notes.Load<TextAsset>("Other").Alive()?.Text);
    }

    [Fact]
    public void An_asset_whose_dependency_is_not_open_is_logged_and_gives_none()
    {
        // Opening town without notes succeeds; only loading the sign fails.
        Assert.Null(Bundle.Open(Town)!.Load<Template>("Sign"));
        Faults.AssertSingle("sign.template:1: There is no file \"note.txt\"");
    }

    [Fact]
    public void A_bundle_that_is_cut_off_anywhere_does_not_open()
    {
        Faults.Expect("No bundle could be opened from memory: The bundle is damaged.");
        // Tries each length from 0 up to one byte short of the whole, so every cut must be
        // detected.
        Assert.All(Enumerable.Range(0, Notes.Length), length => Assert.Null(Bundle.Open(Notes[..length])));

        var missing = Bundle.OpenAsync($"{Folders.Persistent}/none");
        _host.Step();
        Assert.True(missing is { IsDone: true, Result: null, Error: not null });
    }

    // Not inlined, so that no local of the test keeps an asset alive.
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static Node Use(Bundle notes, Bundle town, List<string> destroyed)
    {
        foreach (var asset in notes.LoadAll(typeof(Asset)).Append(town.Load<Template>("Sign")!))
        {
            asset.Destroyed += gone => destroyed.Add(gone.Name);
        }

        return town.Load<Template>("Sign")!.Instantiate();
    }

    private static byte[] Pack(string name, string[] needs, params (string Name, string Path, string Text)[] files) =>
        new BundleArchive(name, needs, [.. files.Select(f => new BundleEntry(f.Name, new(f.Path, Encoding.UTF8.GetBytes(f.Text)), []))])
            .ToBytes();
}
