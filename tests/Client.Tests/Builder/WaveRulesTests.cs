/*
 * Checks the rules for wave files against a real piece of ground: points must lie where one can
 * walk, numbers must fit, and the rows of the tables must match the files. One sound wave file
 * serves all tests. Each test spoils a piece of it or rewrites a table, builds the package, and
 * compares the messages.
 */
using ContentBuilder;
using Engine.Platform;

namespace Client.Tests.Builder;

public sealed class WaveRulesTests : IDisposable
{
    // The arena's floor is a disc of 19 m round (-200, 0, 200); the scene has a second one that no way leads to.
    private const string Sound = """
        {
          "common": {"mapId": 1, "mapResName": "Arena"},
          "bornpoints": [{"position": {"x": -200, "z": 200}}],
          "transferpoints": [{"mapOrWaveID": 1, "transferResName": "Gate", "radius": 2, "position": {"x": -200, "z": 190}}],
          "npcPoints": [{"npcDataId": 7, "position": {"x": -200, "y": 1.5, "z": 220}}],
          "monsterPoints": [{"monsterDataId": 9, "monsterNum": 3, "position": {"x": -205, "z": 200}}],
          "triggerAreas": [{"index": 1, "position": {"x": -195, "z": 200},
            "monsterPoints": [{"monsterDataId": 9, "monsterNum": 1, "triggerAreaID": 1, "position": {"x": -195, "z": 201}}]}]
        }
        """;

    private readonly HeadlessHost _host = new();

    /// <summary>
    /// Island is the same floor moved by 100 along x, so its middle is at x = -100. That gives
    /// three sorts of places: -205 is on the first floor, -105 is on the island and out of reach,
    /// and 205 has no ground at all.
    /// </summary>
    private readonly FixturePackage _package = new FixturePackage(
        ("bundles/Map/Arena/Arena.scene", """
            Map:
              WalkableGround:
              children:
                Floor: &floor { base: art/Arena.glb, change: { NavMesh: { MeshCollider: } } }
                Island: { <<: *floor, position: [100, 0, 0] }
            """),
        ("bundles/MeshTree/Arena/Arena.meshtree", "model: art/Arena.glb\nnodes: [NavMesh]"),
        ("bundles/Effect/FX_Entity/Gate.template", "layer: 14"),
        ("tables/CopyMetaData.csv", "ID\n1"),
        ("tables/MapResMetaData.csv", "ID\n1"),
        ("tables/WeatherMetaData.csv", "ID\n1"),
        ("tables/WaveMetaData.csv", "CopyID,ID\n1,1"),
        ("tables/NpcMetaData.csv", "npcID\n7"),
        ("tables/GlobalParamMetaData.csv", "name,value\nmobaiNPCID,0=7;1=7;2=7;3=7;4=7"),
        ("tables/MonsterMetaData.csv", "ID\n9"))
        .Borrow("bundles/Shader/Shader/Palette.shader", "bundles/Shader/Shader/Glow.shader");

    /// <summary>
    /// The package is filled with texts, so the binary model is copied here, after the fields are
    /// set and before any build. The scene and the mesh tree both name it by this path.
    /// </summary>
    public WaveRulesTests() =>
        WholeFile.Write(Path.Combine(_package.Content, "art/Arena.glb"), File.ReadAllBytes(Path.Combine(Repository.Content, "art/world/SkyArena.glb")));

    public void Dispose()
    {
        _package.Dispose();
        _host.Dispose();
    }

    /// <summary>
    /// The numbers lie close to the limits. The NPC at z = 220 stands 20 m from the middle, just
    /// past the edge, and is accepted; at 225 it is not. The gate has a radius of 2, so moving it
    /// from z = 190 to 199 puts the born point at 200 inside it.
    /// </summary>
    [Fact]
    public void Each_fault_of_a_wave_file_is_named_with_its_line()
    {
        (string Good, string Bad, string Problem)[] faults =
        [
            ("\"Arena\"", "\"Areha\"", ":2: There is no scene \"Areha\""),
            ("\"mapOrWaveID\": 1", "\"mapOrWaveID\": 2", ":4: CopyMetaData has no row 2"),
            ("\"Gate\"", "\"Door\"", ":4: There is no \"Door\""),
            ("\"z\": 190", "\"z\": 199", ":4: The born point lies inside"),
            ("\"npcDataId\": 7", "\"npcDataId\": 8", ":5: NpcMetaData has no row 8"),
            ("\"z\": 220", "\"z\": 225", ":5: This point is not on the ground"),
            ("\"x\": -205", "\"x\": 205", ":6: This point is not on the ground"),
            ("\"x\": -205", "\"x\": -105", ":6: This point cannot be walked to"),
            ("\"monsterNum\": 3", "\"monsterNum\": 0", ":6: monsterNum must be 1 or more"),
            ("\"index\": 1", "\"index\": 2", ":7: The trigger areas must be numbered"),
            ("\"monsterNum\": 1", "\"monsterNum\": 2", ":8: monsterNum must be 1:"),
        ];

        Assert.Empty(ProblemsWith(Sound));
        // One change may bring further messages with it, so it is enough that the expected one is
        // among them.
        Assert.All(faults, fault => Assert.Contains(ProblemsWith(Sound.Replace(fault.Good, fault.Bad)), found => found.StartsWith("waves/1_1.json" + fault.Problem)));
    }

    [Fact]
    public void Rows_and_files_must_match()
    {
        _package.Write("tables/WaveMetaData.csv", "CopyID,ID\n1,2");

        // The row asks for wave 2 while the file is wave 1, so each side lacks its partner and
        // both are reported, the table's first.
        Assert.Equal(
            ["tables/WaveMetaData.csv:2: there is no waves/1_2.json", "waves/1_1.json:1: WaveMetaData has no row for this file."], ProblemsWith(Sound));
    }

    /// <summary>
    /// The text fills the columns goal, at and radius; a comma at the end leaves the radius blank.
    /// In the last case the place is 22 m from the middle, 3 m beyond the edge, and the radius of 3
    /// just reaches the floor.
    /// </summary>
    [Theory]
    [InlineData("2,-205;200,", null)]
    [InlineData("2,205;200,", "there is no ground to walk on at 205;200")]
    [InlineData("2,-105;200,", "no way leads from the born point to -105;200")]
    [InlineData("4,-200;222,3", null)]
    public void A_quest_leads_to_where_one_can_walk_or_use_an_item_from_the_edge(string goalAndPlace, string? problem)
    {
        // The row of MapResMetaData ties the copy to the scene Arena, whose ground the quest's
        // place is then measured against.
        _package.Write("tables/MapResMetaData.csv", "ID,map\n1,Arena").Write("tables/QuestMetaData.csv", $"ID,copy,goal,at,radius\n1,1,{goalAndPlace}");

        Assert.Equal(problem is null ? [] : [$"tables/QuestMetaData.csv:2: at: {problem} in Arena"], ProblemsWith(Sound));
    }

    /// <summary>
    /// Replaces only the wave file, so tables that a test wrote beforehand stay in force for this
    /// build.
    /// </summary>
    private string[] ProblemsWith(string wave) => [.. _package.Write("waves/1_1.json", wave).Build().Problems.Select(problem => problem.Message)];
}
