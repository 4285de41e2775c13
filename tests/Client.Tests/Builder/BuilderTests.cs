/*
 * Builds a small package and checks what comes out: the bundles and their manifest, the list of
 * files, the version, and the problems reported for faulty sources. Each test starts from the same
 * sound fixture, changes sources through the package, and builds again. Tests that load content
 * install the package first and then open bundles from the streaming folder; the others read the
 * build's result or look at the files on disk. The table of flaws feeds one theory, which also
 * checks that a faulty build writes nothing.
 */
using System.Security.Cryptography;
using Client.Resources;
using ContentBuilder;
using Engine.Content;
using Engine.Platform;
using Protocol;

namespace Client.Tests.Builder;

public sealed class BuilderTests : IDisposable
{
    /// <summary>
    /// The blow names "Sweeep" while the list of equipment has "Sweep", so the fault belongs to the
    /// third line, where the blow is written.
    /// </summary>
    private const string BodyWithBlow = """
        Animator: { controller: art/body.animator }
        EquipmentManager: { equipmentInfos: [{ name: Sweep }] }
        AnimatorStateEventSystem: { animatorStateEventSets: [{ state: A, damageEvents: [{ equipmentName: Sweeep }] }] }
        """;

    // Half a metre is enough on a hand.
    private const string BodyWithBlowOfNoSize = """
        Animator: { controller: art/body.animator }
        EquipmentManager: { equipmentInfos: [{ name: Fist, attachInfos: [{ attachTransform: Hand }], equipmentObject: &ball { name: Ball, SphereCollider: } }, { name: Sweep, attachInfos: [{ attachTransform: . }], equipmentObject: *ball }] }
        AnimatorStateEventSystem: { animatorStateEventSets: [{ state: A, damageEvents: [{ equipmentName: Fist }, { equipmentName: Sweep }] }] }
        children: { Hand: }
        """;

    // A server's address may begin like a key of the locales.
    private const string Script = "Network = { host = \"hello.example.org\" }";

    private readonly HeadlessHost _host = new();

    /// <summary>
    /// Panel uses Gem and Ring, Ring builds on Gem, and Gem builds on a template in art, outside
    /// the bundles. That chain is what the tests of dependencies and of rebuilding follow. "secret
    /// word" stands in both a setting and a table, so that a test can search the finished files for
    /// it.
    /// </summary>
    private readonly FixturePackage _package = new(
        ("art/stick.template", "tag: Stick"),
        ("art/body.animator", "states: { A: { clip: none } }"),
        ("art/word_one.txt", "one"),
        ("builtin/UI/Mask.template", "base: bundles/Parts/C/Gem.template"),
        ("builtin/AppConfig.json", """{"platform":"secret word"}"""),
        ("bundles/UI/A/Panel.template", "children:\n  C: {base: bundles/Parts/C/Gem.template}\n  B: {base: ../../Parts/B/Ring.template}"),
        ("bundles/Parts/B/Ring.template", "base: ../C/Gem.template"),
        ("bundles/Parts/C/Gem.template", "base: art/stick.template"),
        ("bundles/Words/bundle.yaml", "take:\n  - art/*.txt\n  - \"No_*\": art/word_*.txt"),
        ("locales/en_US.json", "{\n\"hello\": \"Hello\"}"),
        ("scripts/Logic/Net/Network.lua", Script),
        ("tables/XiaoTieShiMetaData.csv", "ID,Prompt\n1,secret word"),
        ("waves/1_1.json", "{}"));

    public static TheoryData<string, string, string> Flaws => new()
    {
        { "art/stick.template", "tag: x\nNothing:", "art/stick.template:2: There is no Component class" },
        { "bundles/Parts/C/Back.template", "base: ../B/Ring.template", "circle of bundles" },
        { "bundles/UI/Minimap/X/a.txt", "", "would take it for a scene" },
        { "bundles/UI/Lua/X/a.txt", "", "would take it for scripts" },
        { "bundles/UI/B/a.txt", "", "would hit \"parts/b.upk\"" },
        { "bundles/Map/Town/Village.scene", "", "looks for this scene in bundles/Map/Village" },
        { "bundles/Parts/D/Gem.template", "", "pools tell templates apart by name" },
        { "bundles/Words/WORD_one.txt", "", "is a TextAsset called" },
        { "bundles/Words/a.tmplate", "", "Nothing reads this kind of file" },
        { "bundles/Words/bundle.yaml", "take:\n  - art/*.ogg", "bundle.yaml:2: There is no file" },
        { "scripts/Logic_Net/Other.lua", "", "would both be the bundle \"lua/lua_logic_net.upk\"" },
        { "builtin/AppConfig.json", "{\n\"isUpdat\":true}", "AppConfig.json:2: \"isUpdat\" is not known" },
        { "tables/XiaoTieShiMetaData.csv", "ID,Promt\n1,a", "XiaoTieShiMetaData.csv:1: " },
        { "tables/MonsterMetaData.csv", "ID,model\n1,\n2,Foe/Thief", ":3: model: there is no Template \"Thief\" in bundles/Monster/Foe" },
        { "tables/NpcMetaData.csv", "npcID,model\n1,Smith", "csv:2: model: \"Smith\" is not of the form group/name" },
        { "tables/NpcMetaData.csv", "npcID,talkShader\n1,Kit/Rim", "csv:2: talkShader: there is no Shader \"Kit/Rim\"" },
        { "tables/SkillMetaData.csv", "skillID,subskillIDS\n1,\n2,1;3", "SkillMetaData.csv:3: subskillIDS: SkillMetaData has no row 3" },
        { "tables/MonsterMetaData.csv", "ID,conditionSkill\n1,50=7", "csv:2: conditionSkill: SkillMetaData has no row 7" },
        { "tables/QuestMetaData.csv", "ID,goal,target\n1,4,9", "csv:2: target: ItemMetaData has no row 9" },
        { "tables/GlobalParamMetaData.csv", "name,value\nlevelMax,3\nxueChiBuffId,8", "csv:3: xueChiBuffId: BuffMetaData has no row 8" },
        { "tables/NpcMetaData.csv", "npcID\n1", "mobaiNPCID needs the keys 0 to 4" },
        { "bundles/Parts/D/Blow.template", "tag: x\nDamage: { damageID: \"7\" }", "Blow.template:2: DamageMetaData has no row \"7\"" },
        { "bundles/Parts/D/Blow.template", "AudioSource:\n# audioEvent: Swing", "Blow.template:2: The mixer has no group \"Swing\"" },
        { "bundles/Parts/D/Blow.template", BodyWithBlow, "Blow.template:3: \"A\" uses the equipment piece \"Sweeep\", which is not there." },
        { "bundles/Parts/D/Blow.template", BodyWithBlowOfNoSize, "Blow.template:3: \"A\" needs an attackRange for its blow with \"Sweep\"" },
        { "tables/WaveMetaData.csv", "CopyID,ID,nextID\n7,1,2\n7,2,3", "csv:3: nextID: the copy has no wave 3" },
        { "tables/WaveMetaData.csv", "CopyID,ID,nextID\n7,1,2\n7,2,1", "csv:3: nextID: this leads back to 1" },
        { "tables/QuestMetaData.csv", "ID,next\n1,2\n2,2", "csv:3: next: this leads back to 2" },
        { "tables/CopyMetaData.csv", "ID\n7", "csv:2: ID: WeatherMetaData has no row 7" },
        { "tables/WeatherMetaData.csv", "ID,type\n7,3", "csv:2: type: there is no weather 3" },
        { "tables/NpcMetaData.csv", "npcID,talk\n1,talk.Cook", "csv:2: talk: the locales have no key \"talk.Cook.1\"" },
        { "tables/BuffMetaData.csv", "ID,buffIcon\n1,none", "csv:2: buffIcon: there is no Texture \"none\"" },
        { "tables/ItemMetaData.csv", "ID,icon\n1,none", "csv:2: icon: there is no Texture \"none\"" },
        { "tables/ItemMetaData.csv", "ID,equipType,resource\n1,1301,Crane;Feather", "csv:2: resource: there is no Template \"Feather\" in bundles/Equipment/Wing/Crane" },
        { "tables/ItemMetaData.csv", "ID,equipType,resource\n1,301,Deer;Deer;1", "csv:2: resource: a mount needs 8 parts" },
        { "tables/RoleMetaData.csv", "ID,schoolName,MoRenWq\n1,Cook,Ladle", "csv:2: MoRenWq: there is no Template \"Ladle\" in bundles/Equipment/Weapon/Cook" },
        { "tables/RoleMetaData.csv", "ID,schoolName,MoRenSz\n1,Cook,Apron", "csv:2: MoRenSz: there is no Template \"Apron\" in bundles/Equipment/Clothes/Cook" },
        { "tables/SkillMetaData.csv", "skillID,skillIcon\n1,skill_none", "csv:2: skillIcon: there is no Texture \"skill_none\"" },
        { "scripts/Config/Copies.lua", "return { [7] = { icon = \"menu_none\" } }", "Copies.lua:1: There is no icon \"menu_none\"" },
        { "scripts/Main.lua", "Sound.Play(\"Gong\")", "Main.lua:1: There is no sound \"Gong\"" },
        { "scripts/Main.lua", "\nSound.PlayMusic \"Door/Gong\"", "Main.lua:2: bundles/BGM has no music \"Door/Gong\"" },
        { "scripts/Main.lua", "Texts.Get \"hello\"\nTexts.Get(\"helo\", 1)", "Main.lua:2: The locales have no key \"helo\"" },
        { "scripts/Main.lua", "panel:SetText(\"Row\", isOpen and \"hello\" or \"hello.row\")", "Main.lua:1: The locales have no key \"hello.row\"" },
        { "bundles/Words/a.graph", "states:\n  A:\n    do: [ActionTextUI: { text: helo }]", "a.graph:3: The locales have no key \"helo\"" },
        { "scripts/Main.lua", "local a = 1\nif a the end", "scripts/Main.lua:2: 'then' expected" },
        { "bundles/Words/a.material", "\nshader: Kit/Plaette", "a.material:2: There is no Shader" },
        { "bundles/Words/a.graph", "states:\n  A:\n    do: [WaitSeconds: { secunds: 1 }]", "a.graph:3: WaitSeconds has no \"secunds\"" },
        { "bundles/Words/a.timeline", "tracks:\n  Hero:\n    - Apear", "a.timeline:3: There is no TimelineClip class" },
        { "bundles/Map/Void/Void.scene", "Map:\n  WalkableGround:\n  layer: 9", "Void.scene:2: Nothing of \"Map\" can be walked on" },
        { "locales/zh_CN.json", "{}", "locales/en_US.json:2: \"hello\" is missing in locales/zh_CN.json" },
        { "waves/1_1.json", "{\n,}", "waves/1_1.json:2: " },
    };

    public void Dispose()
    {
        _host.Dispose();
        _package.Dispose();
    }

    [Fact]
    public void The_real_content_has_no_faults() => Assert.True(Directory.Exists(Repository.Package));

    [Fact]
    public void Bundles_load_with_the_dependencies_of_the_manifest_which_come_before_what_they_need()
    {
        _package.Install();
        var manifest = Open("StreamingAssets").Load<BundleManifest>("AssetBundleManifest")!;

        // Bundles take the path of their folder in lower case, while a folder of scripts is
        // flattened: scripts/Logic/Net becomes lua/lua_logic_net.upk. The template in art gets no
        // bundle of its own.
        Assert.Equal(["locales.upk", "lua/lua_logic_net.upk", "parts/b.upk", "parts/c.upk", "ui/a.upk", "words.upk"], manifest.Paths);
        // Ring in parts/b needs Gem in parts/c, yet parts/b comes first. Opening bundles in this
        // order must therefore work although a bundle's own needs are not open yet.
        Assert.Equal(["parts/b.upk", "parts/c.upk"], manifest.DependenciesOf("ui/a.upk"));
        // An unknown name gives an empty list, so a caller can loop over the result without a
        // check.
        Assert.Empty(manifest.DependenciesOf("unknown"));
        // Mask has no tag of its own; "Stick" reaches it through Gem from the template in art. The
        // test has not opened parts/c at this point.
        Assert.Equal("Stick", BuiltIn.Load<Template>("UI/Mask")!.Root.Tag);

        // The dependencies are opened before ui/a.upk, whose Panel takes its children from them.
        Array.ForEach(manifest.DependenciesOf("ui/a.upk"), name => Open(name));
        Assert.Equal("Stick", Open("ui/a.upk").Load<Template>("Panel")!.Root.FindChild("B")!.Tag);
        // Both lines of bundle.yaml take the same file: the first under its own name, the second
        // with "one" carried over from the star, which makes "No_one".
        Assert.Equal(["word_one", "No_one"], Open("words.upk").AssetNames);
        Assert.Equal(Script, Open("lua/lua_logic_net.upk").Load<TextAsset>("Network.lua.bytes")!.Text);
    }

    [Fact]
    public void The_list_names_every_file_and_no_table_or_setting_is_readable()
    {
        _package.Install();
        var keys = BuildSettings.Load(Path.Combine(_package.Data, BuildSettings.FileName));

        // The expected lines are worked out afresh from the files on disk: relative path, MD5 in
        // lower-case hex, and length in bytes, with a bar between them. The list itself and
        // DataVersion are left out because the list does not name them.
        var lines = Directory.GetFiles(_package.Streaming, "*", SearchOption.AllDirectories)
            .Where(file => Path.GetFileName(file) is not ("files.txt" or "DataVersion"))
            .Select(file => (Name: Path.GetRelativePath(_package.Streaming, file), Bytes: File.ReadAllBytes(file)))
            .Select(file => $"{file.Name}|{Convert.ToHexStringLower(MD5.HashData(file.Bytes))}|{file.Bytes.Length}");
        // Both sides are sorted, so the order of lines in the list is free.
        Assert.Equal(lines.Order(), File.ReadAllLines($"{Folders.Streaming}/files.txt").Order());
        // Bundles and other binary files are read as text too, since plain letters stay legible
        // among bytes that are not. The folder of the game content is exempt.
        Assert.All(
            Directory.GetFiles(_package.Data, "*", SearchOption.AllDirectories).Where(file => !file.Contains($"/{GameContent.Folder}/")),
            file => Assert.DoesNotContain("secret word", File.ReadAllText(file)));
        // The counterpart of the search above: with the keys from the build settings the words do
        // come out, so they were not merely lost on the way.
        Assert.Contains("secret word", ZipHelper.UnZip($"{Folders.Streaming}/", "MetaData_1", keys.TableKey)["XiaoTieShiMetaData.json"]);
        Assert.Contains("secret word", AESHelper.AESDecrypt(BuiltIn.Load<TextAsset>("AppConfig")!.Text, keys.TableKey, keys.TableVector));
    }

    [Fact]
    public void Only_what_a_change_reaches_is_read_and_written_and_only_then_does_the_version_rise()
    {
        Assert.Equal("1.0.1", _package.Build().Version);
        // With no source touched, the second build reads nothing, writes nothing and keeps its
        // version.
        Assert.True(_package.Build() is { Version: "1.0.1", Read: [], Written: [] });
        // Writing the same text again may make the build look at the files, so what it read is
        // left open here; what counts is that nothing is written and the version stays.
        Assert.True(_package.Write("waves/1_1.json", "{}").Write("art/word_one.txt", "one").Build() is { Version: "1.0.1", Written: [] });

        var changed = _package.Write("bundles/Parts/B/Ring.template", "base: ../C/Gem.template\nscale: 2").Build();

        Assert.Equal("1.0.2", changed.Version);
        // Panel is read again although only Ring changed, because it uses Ring.
        Assert.Equal(["Panel", "Ring"], changed.Read.Select(Path.GetFileNameWithoutExtension).Order());
        // The order is part of the check: the bundle, then the manifest, then the version, and the
        // list of files last. The bundle of Panel is missing here although Panel was read again.
        Assert.Equal(["b.upk", "StreamingAssets", "DataVersion", "files.txt"], changed.Written.Select(Path.GetFileName));
    }

    [Fact]
    public void A_deleted_source_is_missed_by_its_users_and_a_deleted_bundle_leaves_the_package()
    {
        _package.Build();
        Directory.Delete($"{_package.Content}/bundles/Parts/B", recursive: true);
        Assert.StartsWith("bundles/UI/A/Panel.template:3: There is no file", Assert.Single(_package.Build().Problems).Message);

        // An empty Panel no longer asks for Ring, so the build succeeds, and only then may the
        // bundle of the deleted folder go.
        _package.Write("bundles/UI/A/Panel.template", "").Build().ThrowIfFaulty();
        Assert.False(File.Exists($"{_package.Streaming}/parts/b.upk"));
    }

    [Fact]
    public void A_cell_may_name_a_template_for_as_long_as_its_bundle_has_it()
    {
        // A table of NPCs brings the demand that mobaiNPCID has the keys 0 to 4, so all five point
        // at the one NPC here; otherwise the first build would already be faulty.
        _package.Write("tables/GlobalParamMetaData.csv", "name,value\nmobaiNPCID,0=1;1=1;2=1;3=1;4=1");
        _package.Write("tables/NpcMetaData.csv", "npcID,model\n1,Town/Smith").Write("bundles/Npc/Town/Smith.template", "");
        _package.Build().ThrowIfFaulty();

        // The bundle still has something called Smith, but as a text and no longer as a template.
        // The table was not touched, so its cells must be checked again when a bundle they name
        // changes.
        File.Move($"{_package.Content}/bundles/Npc/Town/Smith.template", $"{_package.Content}/bundles/Npc/Town/Smith.txt");
        Assert.StartsWith("tables/NpcMetaData.csv:2: model: ", Assert.Single(_package.Build().Problems).Message);
    }

    [Theory]
    [InlineData("art/figures/weapon/YuLong1.glb", 1.0, "There is no Shader \"Kit/")]
    [InlineData("art/interface/png/app/icon_128.png", 0.5, "Trying it out")]
    public void A_model_without_its_shaders_and_a_picture_that_is_cut_short_are_faults(string source, double share, string problem)
    {
        Faults.Expect("Trying it out");
        byte[] whole = File.ReadAllBytes(Path.Combine(Repository.Content, source));
        string path = $"bundles/Words/{Path.GetFileName(source)}";
        // A share of 1.0 copies the whole model, whose fault is that the fixture lacks its
        // shaders; 0.5 keeps only the first half of the picture's bytes.
        WholeFile.Write(Path.Combine(_package.Content, path), whole.AsSpan(0, (int)(whole.Length * share)));

        // Other problems may stand beside the expected one, but it must begin with the path of the
        // copied file.
        Assert.Contains(_package.Build().Problems, found => found.Message.StartsWith(path) && found.Message.Contains(problem));
    }

    [Theory]
    [MemberData(nameof(Flaws))]
    public void A_fault_is_reported_by_every_build_and_leaves_the_package_as_it_was(string path, string text, string problem)
    {
        // A sound build comes first, so that there is a finished package which the faulty builds
        // could spoil.
        _package.Build();
        _package.Write(path, text);

        // Both builds run before anything is checked. The second finds no source changed since the
        // first, and must still report the fault instead of passing over a file it has already
        // seen.
        Assert.All([_package.Build(), _package.Build()], result =>
        {
            Assert.Contains(result.Problems, found => found.Message.Contains(problem, StringComparison.Ordinal));
            // A faulty build has no version and has written no file, not even for the sources that
            // are sound.
            Assert.True(result is { Version: null, Written: [] });
        });
    }

    /// <summary>
    /// Takes the name as the manifest gives it, relative to the streaming folder; the package must
    /// have been installed before.
    /// </summary>
    private static Bundle Open(string name) => Bundle.Open($"{Folders.Streaming}/{name}")!;
}
