/*
 * Plays story timeline clips on a small stage built from in-memory content and checks which texts,
 * colours and nodes show as time passes. Each test hands its clip text to Play, which loads the
 * stage, keeps its Screen node in _screen and starts the timeline. The test then advances the
 * client's host and reads the nodes back. _screen is null until Play has run, so nothing may be
 * read before it.
 */
using Client.Resources;
using Engine.Content;
using Engine.Timelines;
using Engine.Ui;

namespace Client.Tests.World;

public sealed class StoryClipTests : IDisposable
{
    /// <summary>
    /// The ContentTxt nodes share one anchor whose colour has alpha 00, so each line starts out
    /// invisible and a fade has something to raise.
    /// </summary>
    private const string Stage = """
        Timeline: { script: ./play.timeline }
        children:
          Screen:
            Image:
            children:
              Camera:
              TxtHowl: { Text: }
              Dialog: { active: false, children: { Text: { Text: }, Role: { children: { Text: { Text: } } } } }
              ContentTxt0: &line { Text: { color: "#ffffff00" } }
              ContentTxt1: *line
              ContentTxt2: *line
              ContentTxt3: *line
              ContentTxt4: *line
        """;

    private readonly TestClient _client = new();
    private Node _screen = null!;

    public StoryClipTests()
    {
        AppConst.CurLanguage = "English";
        // Clips name their texts by these keys, and the tests expect the translated words.
        MetaDataManager.Instance.SetLocale("en_US", new() { ["who"] = "Elder", ["what"] = "Look.", ["cry"] = "Halt!" });
    }

    public void Dispose() => _client.Dispose();

    [Fact]
    public void Lines_fade_in_one_after_another_and_out_together_also_while_time_is_frozen()
    {
        Time.Scale = 0;
        Play("""SetTextEffect: { length: 9, contentTexts: [who, "", what, "", ""] }""");

        // Samples fall at 0.5, 1.5, 2.5 and 3.5 seconds, as each run adds to the last. The first
        // line rises during second one, "what" during second two, for the empty text between them
        // takes no turn, and everything fades during second three.
        Assert.Equal([(0.5f, 0, 1), (1, 0.5f, 1), (0.5f, 0.5f, 0.5f), (0, 0, 0)], new[] { 0.5f, 1, 1, 1 }.Select(AlphasAfter));
        Assert.Equal(("Elder", "", "Look."), (Reads("ContentTxt0"), Reads("ContentTxt1"), Reads("ContentTxt2")));

        (float, float, float) AlphasAfter(float seconds)
        {
            _client.Host.Run(seconds, frame: 0.01f);
            return (Alpha(_screen.FindChild("ContentTxt0")!), Alpha(_screen.FindChild("ContentTxt2")!), Alpha(_screen));
        }

        static float Alpha(Node node) => MathF.Round(node.GetComponent<Graphic>()!.Color.A, 1);
    }

    [Fact]
    public void A_shout_leaves_the_dialog_box_as_it_is_and_each_clears_only_its_own()
    {
        // The repeated key is valid because each entry of the flow list is a one-pair mapping of
        // its own.
        Play("SetDialogTxt: { length: 3, roleName: who, dialog: what }, SetDialogTxt: { start: 1, howl: cry, howlPostionX: 7 }");

        // At 1.5 seconds both clips are active; at 2.5 the shout has gone and the dialog still
        // stands; at 3.5 the first clip's three seconds are over, and the box is emptied and
        // switched off.
        Assert.Equal([("Elder", "Look.", "", true), ("Elder", "Look.", "Halt!", true), ("Elder", "Look.", "", true), ("", "", "", false)], new[] { 0.5f, 1, 1, 1 }.Select(After));
        Assert.Equal(new Vector3(7, -185, 0), _screen.FindChild("TxtHowl")!.Transform.LocalPosition);

        (string, string, string, bool) After(float seconds)
        {
            _client.Host.Run(seconds);
            return (Reads("Dialog/Role/Text"), Reads("Dialog/Text"), Reads("TxtHowl"), _screen.FindChild("Dialog")!.ActiveSelf);
        }
    }

    [Fact]
    public void An_effect_stands_before_the_actors_camera_for_the_length_of_its_clip()
    {
        Play("ShowUIEffect: { uiEffect: ./spark.template, pos: [1, 2, 3] }");
        // Read before the host has run a frame, so Play itself must have set up the effect. Its
        // template is inactive, hence the check of ActiveSelf.
        var spark = _screen.FindChild("Camera")!.Transform.GetChild(0);
        Assert.Equal((new Vector3(1, 2, 3), true), (spark.LocalPosition, spark.Node.ActiveSelf));

        _client.Host.Run(1.1f);
        Assert.Null(spark.Alive());
    }

    private string Reads(string path) => _screen.FindChild(path)!.GetComponent<Text>()!.Value;

    private void Play(string clips)
    {
        var stage = new ContentFolder(("stage.template", Stage), ("play.timeline", $"tracks: {{ Screen: [{clips}] }}"), ("spark.template", "active: false"))
            .Load<Template>("stage.template").Instantiate();
        _screen = stage.FindChild("Screen")!;
        stage.GetComponent<Timeline>()!.Play();
    }
}
