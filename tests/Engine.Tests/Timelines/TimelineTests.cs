/*
 * Plays timelines read from small content files given as text, and checks when their clips begin
 * and end, how they move nodes and play sounds, and which faults they report. Make instantiates a
 * template whose root carries the Timeline and whose only child is Hero. Cue clips are created
 * from the text and cannot be handed a list, so they write their hooks into one from Services,
 * which the tests read through Notes.
 */
using Engine.Animation;
using Engine.Audio;
using Engine.Content;
using Engine.Timelines;

namespace Engine.Tests.Timelines;

public sealed class TimelineTests : IDisposable
{
    /// <summary>
    /// In time, a fills 0 to 1, b 1 to 2, and c the single moment 1.2 inside b. They are listed out
    /// of that order, so playing them as listed would fail.
    /// </summary>
    private const string Cues = "{ Hero: [Cue: { as: b, start: 1, length: 1 }, Cue: { as: a, length: 1 }], .: [Cue: { as: c, start: 1.2, length: 0 }] }";

    private readonly HeadlessHost _host = new();

    private static List<string> Notes => Services.Get<List<string>>();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void One_long_frame_enters_and_leaves_every_clip_in_the_order_of_time()
    {
        Make(Cues).Play(() => Notes.Add("end"));
        _host.Step(5);

        Assert.Equal(["+a", "-a", "+b", "+c", "-c", "-b", "end"], Notes);
    }

    [Fact]
    public void Stop_has_run_the_callback_and_it_plays_again_while_the_game_is_frozen()
    {
        var timeline = Make(Cues);
        timeline.Play(() => Notes.Add("stopped"));
        // Play has entered a at once; this leaves it, skips b and runs the callback. The second
        // Stop finds nothing playing and adds only a warning.
        timeline.Stop();
        timeline.Stop();
        Assert.Equal(["+a", "-a", "stopped"], Notes);
        Assert.Equal(LogChannel.Warning, Assert.Single(_host.Logged).Channel);

        Time.Scale = 0;
        timeline.Play(() => Notes.Add("end"));
        // The cues end at 2 s: 1.9 s falls just short and 0.2 s more crosses it, although the time
        // scale is 0.
        _host.Run(1.9f);
        Assert.True(timeline.IsActive);
        _host.Run(0.2f);
        Assert.Equal("end", Notes[^1]);
    }

    [Fact]
    public void Going_back_runs_the_backward_hooks()
    {
        var timeline = Make(Cues);
        timeline.Play();
        // At 1.1 s a is over, b is running and c is not yet reached, so going back touches only b
        // and a.
        timeline.Seek(1.1f);
        Notes.Clear();

        timeline.Seek(0.5f);

        Assert.Equal(["b-", "a+"], Notes);
    }

    [Fact]
    public void A_track_carries_a_node_of_the_scene_through_the_space_of_the_moved_timeline()
    {
        var eye = new Node("Eye").Transform;
        var timeline = Make("{ /Eye: [Travel: { length: 2, ease: Linear, positions: [[0, 0, 0], [0, 0, 8]], facing: [[0, 0, 20]] }] }");
        // The turn lays the timeline's Z along the world's X. After 0.5 of 2 s the track is at Z
        // 2, so the eye stands at 100 + 2.
        timeline.Transform.SetPositionAndRotation(new Vector3(100, 0, 0), Quaternion.Euler(0, 90, 0));

        timeline.Play();
        _host.Step(0.5f);
        Assert.True(eye.Position.IsNear(new Vector3(102, 0, 0)));
        _host.Step(3);

        Assert.Equal((108, 90), (Maths.RoundToInt(eye.Position.X), Maths.RoundToInt(eye.EulerAngles.Y)));
    }

    [Fact]
    public void Sounds_of_one_actor_overlap_follow_the_master_volume_and_end_with_the_timeline()
    {
        // 2000 samples at 1000 a second last 2 s, so at 1.5 s the sound begun at 1 overlaps the
        // first. Loudness is volume times master: 1 × 0.5 and 0.5 × 0.5.
        var clip = AudioClip.FromSamples(new float[2000], 1000, 1);
        var timeline = Make("{}");
        timeline.Script = new TimelineScript([new(DataNode.Parse(".", ""), null!, [new Sound { Clip = clip }, new Sound { Clip = clip, Start = 1, Volume = 0.5f }])], null);
        Mixer.MasterVolume = 0.5f;

        timeline.Play();
        _host.Run(1.5f);
        var sources = timeline.Node.GetComponents<SoundSource>();
        Assert.Equal([0.5f, 0.25f], sources.Select(source => source.Loudness));

        timeline.Stop();
        _host.Step();
        Assert.DoesNotContain(sources, source => source.IsPlaying);
    }

    [Fact]
    public void An_actor_that_the_template_lacks_is_a_fault_of_the_file() =>
        Assert.Equal("cut.timeline", Assert.Throws<ContentException>(() => Make("{ Heroine: [Appear] }")).File);

    [Fact]
    public void A_state_that_the_actor_lacks_is_named_with_its_line()
    {
        var timeline = Make("\n  .:\n    - Perform: { state: Idle }\n    - Perform: { state: Wlak }");
        timeline.Node.Add(new Animator { Controller = Animation.Puppet.Read("states: { Idle: , Walk: }") });

        var error = Assert.Throws<ContentException>(() => ((IChecksItself)timeline).Check(DataNode.Parse("", "cut.template")));

        Assert.Equal("cut.timeline:4: \"cut\" has no state \"Wlak\". It has: Idle, Walk.", error.Message);
    }

    private static Timeline Make(string tracks) =>
        new ContentFolder(("cut.timeline", $"tracks: {tracks}"), ("cut.template", "Timeline: { script: cut.timeline }\nchildren: { Hero: }"))
            .Load<Template>("cut.template").Instantiate().GetComponent<Timeline>()!;

    private sealed class Cue : TimelineClip
    {
        public string As { get; set; } = "";

        protected override void OnEnter() => Notes.Add($"+{As}");

        protected override void OnLeave() => Notes.Add($"-{As}");

        protected override void OnEnterBackwards() => Notes.Add($"{As}+");

        protected override void OnLeaveBackwards() => Notes.Add($"{As}-");
    }
}
