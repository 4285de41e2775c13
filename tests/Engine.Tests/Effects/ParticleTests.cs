/*
 * Checks emitters by reading a template from text, instantiating it and letting the host run for a
 * measured time. Start returns the ParticleEmitter of the root of the copy, and Read stops at the
 * template, for pools and for faults. Expected counts and places follow from the rates, lifetimes
 * and curves in the text, so a change to those numbers means working out the expected values
 * again.
 */
using Engine.Content;
using Engine.Effects;
using Engine.Pooling;
using Engine.Rendering;

namespace Engine.Tests.Effects;

public sealed class ParticleTests : IDisposable
{
    /// <summary>
    /// Emits for 1.5 seconds, and the last particles live 0.5 more, so the effect ends at about 2
    /// seconds.
    /// </summary>
    private const string Puff = "ParticleEmitter: { duration: 1.5, startLifetime: 0.5, rate: 100 }";

    private readonly HeadlessHost _host = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void A_pooled_effect_lives_for_duration_and_lifetime_after_every_spawn()
    {
        var (pool, template) = (Pools.GetOrCreate("Fx"), Read($"EffectPack:\n{Puff}"));
        // The second round shows that nothing of the first, such as its elapsed time, is left
        // after the node went back to the pool.
        for (int spawn = 0; spawn < 2; spawn++)
        {
            var pack = pool.Spawn(template, default, Quaternion.Identity).GetComponent<EffectPack>()!;
            // 1.93 seconds lie just before the end at 2, and the further 0.1 just after it.
            _host.Run(1.93f);
            Assert.True(pack.IsPlaying);
            _host.Run(0.1f);
            Assert.False(pack.IsPlaying);
            pool.Despawn(pack.Node);
        }
    }

    [Theory]
    [InlineData(15)]
    [InlineData(60)]
    public void Rate_bursts_delay_and_reach_do_not_depend_on_the_frame_rate(int framesPerSecond)
    {
        var emitter = Start("""
            ParticleEmitter:
              { loops: true, startDelay: 0.5, rate: 11, bursts: [[0, 5], [0.25, 2]], startLifetime: 9, startSpeed: 6, drag: 2 }
            """);
        _host.Run(0.4f, 1f / framesPerSecond);
        // Still within the delay of 0.5 seconds: nothing is emitted, yet the emitter does not
        // count as stopped.
        Assert.Equal((0, false), (emitter.ParticleCount, emitter.HasStopped));
        _host.Run(1.6f, 1f / framesPerSecond);

        // Two seconds less the delay leave 1.5 of emission: 11 * 1.5 = 16.5, of which 16 are
        // whole, and two laps of bursts with 5 + 2 each make 30.
        Assert.Equal(16 + 2 * 7, emitter.ParticleCount);
        // Under drag the way is speed / drag * (1 - e^(-drag * age)), here 6 / 2 * (1 - e^-3),
        // about 2.85 metres for a first particle aged 1.5 seconds.
        Assert.Equal(3 * (1 - MathF.Exp(-3)), emitter.Swarm.Particles[0].Position.Length(), 0.01f);
    }

    [Fact]
    public void Stopping_and_clearing_reach_children_only_when_asked()
    {
        var root = Start($"{Puff}\nchildren:\n  Child:\n    {Puff}");
        _host.Run(0.2f);

        root.Stop(withChildren: false);
        // The root has stopped, but the question includes the child, which still emits.
        Assert.Equal((true, true), (root.HasStopped, root.IsRunning(withChildren: true)));
        // Without an argument this reaches the child as well. Its newest particle was born at 0.2
        // and lives until 0.7, so the emitters are still running at 0.5 and done at 0.8.
        root.StopEmitting();
        _host.Run(0.3f);
        Assert.True(root.IsRunning(withChildren: true));
        _host.Run(0.3f);
        Assert.False(root.IsRunning(withChildren: true));

        root.Play();
        _host.Run(0.2f);
        root.Node.SetActive(false);
        // The node is switched off, so the search must include inactive ones to find any emitter
        // at all.
        Assert.All(root.Node.GetComponentsInChildren<ParticleEmitter>(includeInactive: true), emitter => Assert.True(emitter.HasStopped));
    }

    [Fact]
    public void What_is_set_right_after_the_start_already_counts()
    {
        var emitter = Start("ParticleEmitter: { bursts: [[0, 50]], startSize: [1, 2], startLifetime: [1, 4] }");
        // For a range the constant is its upper end. Multiplying it by 3 scales both ends, so [1,
        // 2] becomes the 3 to 6 checked below.
        Assert.Equal(2, emitter.StartSize.Constant);
        emitter.StartSizeMultiplier *= 3;
        emitter.StartLifetime = 1;
        emitter.StartDelayMultiplier += 1;
        // The delay runs at double speed too: one second of it passes in 0.5. At 0.6 the
        // simulation stands at 1.2 and the burst is out; at 1.1 it stands at 2.2, past the
        // lifetime of 1.
        emitter.SimulationSpeed = 2;
        _host.Run(0.6f);

        Assert.Equal(50, emitter.ParticleCount);
        Assert.All(emitter.Swarm.Particles.ToArray(), particle => Assert.InRange(particle.Size, 3, 6));
        _host.Run(0.5f);
        Assert.True(emitter.HasStopped);
    }

    [Theory]
    [InlineData(false, 4)]
    [InlineData(true, 0)]
    public void A_system_is_one_draw_that_follows_its_curves_its_parent_s_scale_and_perhaps_its_node(bool inWorld, float x)
    {
        var emitter = Start($$"""
            scale: 3
            ParticleEmitter:
              inWorld: {{(inWorld ? "true" : "false")}}
              bursts: [[0, 7]]
              sizeOverLife: [[0, 0], [1, 2]]
              alphaOverLife: [[0, 1], [1, 0]]
              colorOverLife: [red, blue]
            ParticleRenderer: { sortingOrder: 15 }
            """);
        _host.Step(0.25f);
        // Moved only after the particles were born: those in the world stay at 0, the others
        // follow the node to 4.
        emitter.Transform.Position = new Vector3(4, 0, 0);
        var camera = new Node().AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -20);
        var list = new DrawList();
        list.Collect(camera);

        // Each of the 7 particles is a quad of two triangles, which take 6 indices.
        Assert.Equal((1, 7 * 6), (list.Count, list[0].IndexCount));
        var corner = list[0].Quads!.Vertices[2];
        // A quarter of the life has passed. The size curve gives 0.5, the scale of 3 makes that
        // 1.5, and a corner lies half of it, 0.75, from the middle. At the same point colour and
        // alpha have gone a quarter of their way.
        Assert.True(corner.Position.IsNear(new Vector3(x + 0.75f, 0.75f, 0)));
        Assert.Equal(new Color(0.75f, 0, 0.25f, 0.75f).Pack(), corner.Color);
    }

    [Theory]
    [InlineData(2, 20)]
    [InlineData(50, 1)]
    public void A_moving_emitter_strews_its_particles_along_its_way_unless_it_has_leapt(float metres, int places)
    {
        var emitter = Start("ParticleEmitter: { inWorld: true, rate: 200 }");
        _host.Step(0.1f);
        // The first step lets the emitter settle at its starting place; its particles are removed
        // so that only those of the move count.
        emitter.Clear();
        emitter.Transform.Position = Vector3.Right * metres;
        _host.Step(0.1f);

        float[] along = [.. emitter.Swarm.Particles.ToArray().Select(particle => MathF.Round(particle.Position.X, 2)).Distinct()];
        // A step of 0.1 seconds at 200 per second gives 20 particles, each at its own place along
        // 2 metres. A move of 50 metres in one step counts as a leap, so all of them start at one
        // place.
        Assert.InRange(along.Length, Math.Max(1, places - 1), places + 1);
        Assert.All(along, x => Assert.InRange(x, 0, metres));
    }

    // Degrees between the way that a particle starts and up, and metres from the middle to where it does.
    [Theory]
    [InlineData(ShapeKind.Cone, 0, 30, 0, 2)]
    [InlineData(ShapeKind.Ring, 30, 30, 2, 2)]
    [InlineData(ShapeKind.Sphere, 0, 180, 0, 2)]
    [InlineData(ShapeKind.Box, 0, 0, 0, 3)]
    public void Particles_fill_their_shape_and_no_more(ShapeKind kind, float leastAngle, float greatestAngle, float nearest, float farthest)
    {
        var shape = new EmitterShape { Kind = kind, Radius = 2, Angle = 30, Size = new Vector3(6, 0, 0) };
        // The fixed seed makes every run draw the same particles.
        var chance = new Random(1);
        var drawn = Enumerable.Range(0, 2000).Select(_ => shape.Draw(chance)).ToList();

        float[] angles = [.. drawn.Select(particle => Vector3.Up.AngleTo(particle.Direction))];
        float[] distances = [.. drawn.Select(particle => particle.Position.Length())];
        // Random draws come close to the limits without quite reaching them, so the tolerance
        // grows with the angle: 0.1 for the box, 1 for a limit of 30 degrees and 5.5 for the
        // sphere.
        Assert.Equal([leastAngle, greatestAngle, nearest, farthest], [angles.Min(), angles.Max(), distances.Min(), distances.Max()], (wanted, found) => MathF.Abs(wanted - found) < 0.1f + (0.03f * greatestAngle));
    }

    /// <summary>
    /// A burst must come before the duration ends; one at exactly 0.1 of 0.1 is already refused,
    /// with the line of the bursts.
    /// </summary>
    [Fact]
    public void A_burst_after_the_end_is_a_fault_of_the_file() =>
        Assert.Equal(3, Assert.Throws<ContentException>(() => Read("ParticleEmitter:\n  duration: 0.1\n  bursts: [[0.1, 5]]")).Line);

    [Fact]
    public void A_prewarmed_loop_is_full_at_once_and_keeps_its_limit()
    {
        var emitter = Start("ParticleEmitter: { loops: true, prewarms: true, rate: 100, startLifetime: 5, maxParticles: 300 }");
        _host.Step();

        // 100 per second for 5 seconds would make 500 particles, so the limit of 300 is what holds
        // after a single step.
        Assert.InRange(emitter.ParticleCount, 290, 300);
    }

    private static Template Read(string text) => new ContentFolder(("Puff.template", text)).Load<Template>("Puff.template");

    private static ParticleEmitter Start(string text) => Read(text).Instantiate().GetComponent<ParticleEmitter>()!;
}
