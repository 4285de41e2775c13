/*
 * Lets tests drive the map and wave models directly, with tables and records written in the test.
 * The constructor puts up the root canvas and registers the models; Start then fills the tables,
 * adds two waves, transfers to the copy and starts the first step. After that a test feeds server
 * records in through Receive and reads what came of them from the client's recorded notifications
 * and script calls.
 */
using Client.Entities;
using Client.Net;
using Client.Resources;
using Client.World;
using ContentBuilder;
using Engine.Content;
using Protocol;

namespace Fixtures;

/// <summary>The map's and the wave's models with made-up tables, and no scene, scripts or link.</summary>
public abstract class MapTest : ClientTest
{
    protected const int Copy = 7;
    /// <summary>
    /// A bare JSON member without outer braces, for Start to set into each wave's object.
    /// </summary>
    protected const string Born = """ "bornpoints": [{"position": {"x": 5, "z": 6}, "heading": 90}] """;

    protected MapTest()
    {
        new ContentFolder(Repository.Content).Load<Template>("shared/widgets/RootCanvas.template").Instantiate().Name = "[RootCanvas]";
        Client.WithTimers().With(
            typeof(NetProxy), typeof(MapProxy), typeof(WaveProxy), typeof(MasterProxy), typeof(EscortProxy),
            typeof(WaveCommand), typeof(EscortCommand), typeof(MySceneManager), typeof(PanelManager));
    }

    protected static MapProxy Map => ProxyUtil.MapProxy!;

    protected static WaveProxy Waves => ProxyUtil.WaveProxy!;

    /// <summary>
    /// The rows come without their outer braces, which are added here: "1": {"race": 1} is parsed
    /// as {"1": {"race": 1}}.
    /// </summary>
    protected static void Table(string name, string rows) => MetaDataManager.Instance.ParseMetaData(name, $"{{{rows}}}");

    protected static void Receive(BaseProxy model, object record) => model.HandleMessage(MessageCatalog.CodeOf(record.GetType()), record);

    /// <summary>A copy of two like waves, transferred to and started.</summary>
    protected void Start(CopyType type, string lists = "", int passTime = 0, int waveTime = 0, MapType kind = MapType.COPY)
    {
        Table(MetaDataConst.COPY, $$""" "{{Copy}}": {"mapType": {{(int)kind}}, "copyType": {{(int)type}}, "teamNum": {{(type == CopyType.TEAM_EXP ? 4 : 0)}}, "passTime": {{passTime}} }""");
        // The keys are "7#1" and "7#2". The first row leads to the second by nextID, and the
        // second names no successor.
        Table(MetaDataConst.WAVE, $$""" "{{Copy}}#1": {"ID": 1, "nextID": 2, "challageTime": {{waveTime}} }, "{{Copy}}#2": {"ID": 2, "challageTime": {{waveTime}} }""");
        Table(MetaDataConst.MONSTER, """ "1": {"race": 1}, "2": {"race": 2} """);
        // Text given in lists must end with a comma, since the member "common" follows it
        // directly.
        Waves.AddWave($"{Copy}_1", Wave.Parse($"{{{Born}, {lists} \"common\": {{}} }}"));
        Waves.AddWave($"{Copy}_2", Wave.Parse($"{{{Born}, {lists} \"common\": {{}} }}"));
        // The copy goes above the low 16 bits: (7 << 16) + 1 is 458753.
        Map.InitMapID((Copy << 16) + 1);

        // There is no hero to put at the born point.
        Faults.Expect("BasicInfo is null.");
        Map.TransferMap(Copy, 1, Vector3.One, 90);
        Client.Send("Wave", "InitWaveData", Map.Wave);
        Client.Host.Step();
    }

    /// <summary>
    /// Counts from the client's creation on, so what Start itself set off is included.
    /// </summary>
    protected int CountOf(string name, string type) => Client.Notifications.Count(sent => sent.Name == name && sent.Type == type);

    protected object?[] ToLua(string name) => [.. Client.ToLua.Where(sent => sent.Name == name).Select(sent => sent.Body)];
}
