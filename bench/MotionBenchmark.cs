/*
 * Measures three kinds of motion, each in a headless host of its own: animated figures, pooled
 * effects and particle systems. Each part reports a time and the bytes allocated, for which the
 * limit is zero. WithKit lets the small definitions written here use figures, clips and effects of
 * the real content.
 */
using Engine.Animation;
using Engine.Content;
using Engine.Effects;
using Engine.Pooling;

namespace Bench;

internal sealed class MotionBenchmark : IBenchmark
{
    private const string Fighter = """
        clips: art/motion/YuLong.glb
        states: { Idle: , Move: }
        layers:
          Flinch: { weight: 0.7, mask: Spine, states: { HitReact: { loop: true } } }
        """;

    public string Name => "motion";

    public IEnumerable<Figure> Run() => [.. Animators(), .. Spawning(), .. Particles()];

    private static Figure[] Animators()
    {
        using var host = new HeadlessHost();
        var content = new WithKit(("fighter.animator", Fighter));
        for (int i = 0; i < 300; i++)
        {
            var animator = content.Load<Template>("art/figures/YuLong.glb").Instantiate().AddComponent<Animator>();
            animator.Controller = content.Load<AnimatorController>("fighter.animator");
            // The start is spread over the clip, from 0 for the first figure to 299/300 for the
            // last, so that they are not all in the same pose.
            animator.Play("Idle", 0, i / 300f);
            // A fade of a million seconds, over eleven days, never ends during the run, so each
            // frame has to blend both states.
            animator.CrossFade("Move", seconds: 1e6f);
        }

        // Reading the bones, as drawing does, makes the next step pay for marking them as moved.
        var bones = Scenes.FindAll<Transform>();
        void Frame()
        {
            host.Step();
            bones.ForEach(static bone => _ = bone.LocalToWorld);
        }

        return
        [
            Figure.AtMost("300 animators, two layers and a blend, with world poses", Measure.Microseconds(20, Frame) / 1000, 3, "ms"),
            Figure.AtMost("  allocated in a frame", Measure.Bytes(20, Frame), 0, "bytes"),
        ];
    }

    private static Figure[] Spawning()
    {
        using var host = new HeadlessHost();
        var template = new WithKit().Load<Template>("bundles/Effect/FX_Common/FX_HitSpark.template");
        var pool = Pools.GetOrCreate("Fx");
        // The instance goes back at once, so each round can use the same one again. Those made at
        // first fall into the calls that Measure makes before it starts to count.
        void Round() => pool.Despawn(pool.Spawn(template, Vector3.One, Quaternion.Identity));
        return
        [
            Figure.AtMost("Warm spawn and despawn of an effect of three systems", Measure.Microseconds(2000, Round), 2, "µs"),
            Figure.AtMost("  allocated", Measure.Bytes(2000, Round), 0, "bytes"),
        ];
    }

    private static Figure[] Particles()
    {
        using var host = new HeadlessHost();
        for (int i = 0; i < 600; i++)
        {
            // Looping keeps the emitters busy through all the rounds.
            new Node().Add(new ParticleEmitter { Loops = true, Rate = 30, StartSpeed = 2, Drag = 1, Wander = Vector3.One });
        }

        return
        [
            Figure.AtMost("Simulating 600 particle systems of 30 particles", Measure.Microseconds(20, () => host.Step()) / 1000, 1.5, "ms"),
            Figure.AtMost("  allocated in a frame", Measure.Bytes(20, () => host.Step()), 0, "bytes"),
        ];
    }

    /// <summary>Files in memory that may refer to the real content.</summary>
    private sealed class WithKit(params (string, string)[] files) : ContentFolder(files)
    {
        private readonly ContentFolder _real = new(ContentBuilder.Repository.Content);

        /// <summary>
        /// Files in memory come first; the real content is asked only when they yield null. With no
        /// files, as in Spawning, everything comes from there.
        /// </summary>
        protected override IReadOnlyList<Asset>? Follow(AssetFile from, string path) => base.Follow(from, path) ?? _real.LoadAll(path);
    }
}
