/*
 * Plays the entrance of each character's demo template on a headless host and checks its
 * animation, strike effect, sound and final pose. A test poses the figure, hides and shows it
 * twice, waits for the strike, and then lets it come to rest before asking for a greeting.
 */
using Client.Presentation;
using ContentBuilder;
using Engine.Animation;
using Engine.Content;
using Engine.Effects;

namespace Client.Tests.Presentation;

public sealed class StageFigureTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly ContentFolder _content = new(Repository.Content);

    public void Dispose() => _host.Dispose();

    [Theory]
    [InlineData("YuLong", 25, 1.82f)]
    [InlineData("FengYu", 25.07f, 1.6f)]
    [InlineData("HuSha", 25, 1.4f)]
    [InlineData("XuanLing", 25, 1.5f)]
    public void Each_time_it_is_shown_a_figure_steps_onto_its_mark_life_size_strikes_and_comes_to_rest(string name, float y, float scale)
    {
        var figure = Demo(name);
        // The root carries its own height and scale, and the body below must make up for them:
        // under a root scaled by 1.82 it needs about 0.55 to have a world scale of 1.
        figure.Transform.SetLocalPose(new Vector3(0, y, 0), Quaternion.Identity, new Vector3(scale));
        var body = figure.GetComponentInChildren<Animator>()!;
        var strike = figure.FindChild("Mark/Strike")!.GetComponent<EffectPack>()!;
        // Two rounds show that each activation starts the entrance again, not just the first.
        for (int showing = 0; showing < 2; showing++)
        {
            figure.SetActive(false);
            figure.SetActive(true);
            Assert.True(_host.RunUntil(() => strike.IsPlaying, 2));
            // Checked in the very frame in which the strike begins, before the two seconds that
            // lead to rest.
            Assert.True(body.CurrentState().Is("Chosen"));
            Assert.True(strike.GetComponent<Engine.Audio.EffectSource>()!.IsPlaying);
            _host.Run(2);

            Assert.True(body.CurrentState().Is("Show"));
            Assert.InRange(Vector3.Distance(new Vector3(0, 25, 0), body.Transform.Position), 0, 0.08f);
            Assert.Equal(1, body.Transform.WorldScale.Y, 1e-3f);
        }

        figure.GetComponent<StageFigure>()!.Greet();
        Assert.True(_host.RunUntil(() => body.CurrentState().Is("Greet"), 1));
        Assert.Empty(_host.Logged);
    }

    private Node Demo(string name) => _content.Load<Template>($"bundles/Character/{name}/{name}Demo.template").Instantiate();
}
