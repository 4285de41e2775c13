/*
 * Runs 500 seeded rounds of 30 frames in which components create, toggle, move and destroy each
 * other from inside their own hooks. An Imp appends one letter per hook to its Life and then may
 * call back into the Mischief that made it, which picks a random act on random living imps, so
 * acts nest. After each step the engine's view of each imp is compared with its letters, and after
 * shutdown each Life must match one pattern.
 */
using System.Text.RegularExpressions;

namespace Engine.Tests.Objects;

/// <summary>Hooks that do anything to anybody, from fixed seeds: every component must still live a life in the right order.</summary>
public sealed partial class HookOrderFuzzTests
{
    [Fact]
    public void Whatever_hooks_do_to_each_other_every_life_keeps_its_order()
    {
        for (int seed = 0; seed < 500; seed++)
        {
            using var host = new HeadlessHost();
            var mischief = new Mischief(seed);
            Scenes.Offer("empty", () => []);
            for (int frame = 0; frame < 30; frame++)
            {
                mischief.Act();
                host.Step();
                Assert.All(mischief.Imps, imp => Assert.True(imp.IsActiveAndEnabled == imp.IsOn, $"seed {seed}: {imp.Life} is out of step"));
            }

            // Disposed ahead of the using, so the destroy hooks of the shutdown are already in
            // Problems and Life when both are checked.
            host.Dispose();
            Assert.True(!host.Problems.Any(), $"seed {seed}: {host.Problems.FirstOrDefault()}");
            // C+Sff-+f-D passes; C+D does not, as a + needs its - before D.
            Assert.All(mischief.Imps, imp => Assert.True(imp.IsDestroyed && ProperLife().IsMatch(imp.Life), $"seed {seed}: {imp.Life}"));
        }
    }

    // Create; enable and disable in turns; one start before the first frame; destroy. Or nothing at all.
    [GeneratedRegex(@"^(C(\+-)*(\+Sf*-(\+f*-)*)?D)?$")]
    private static partial Regex ProperLife();

    private sealed class Mischief(int seed)
    {
        private readonly Random _random = new(seed);
        /// <summary>
        /// Shared by all frames of a seed; it ends the nesting, since an act can run hooks that act
        /// again.
        /// </summary>
        private int _actsLeft = 300;

        public List<Imp> Imps { get; } = [];

        public void Maybe()
        {
            if (_random.Next(3) == 0)
            {
                Act();
            }
        }

        public void Act()
        {
            if (_actsLeft-- <= 0)
            {
                return;
            }

            var (imp, other) = (Any(), Any());
            // With nobody alive the only act is to add a node. An imp goes to the root when the
            // other is below it, because SetParent throws on a cycle.
            Action[] acts = imp is null || other is null ? [() => Add(new Node())] :
            [
                () => Add(new Node { KeepOverSceneLoads = _random.Next(4) == 0 }),
                () => Add(imp.Node),
                () => Add(new Node("child", imp.Node)),
                () => Add(new Node("child", other.Node)),
                () => imp.Enabled = !imp.Enabled,
                () => imp.Node.SetActive(!imp.Node.ActiveSelf),
                () => imp.Transform.SetParent(other.Transform.IsChildOf(imp.Transform) ? null : other.Transform),
                _random.GetItems<Action>([imp.Destroy, imp.DestroyImmediate, imp.Node.Destroy, imp.Node.DestroyImmediate, LoadScene], 1)[0],
            ];
            acts[_random.Next(acts.Length)]();
        }

        private static void LoadScene() => Scenes.Load("empty");

        private Imp? Any() => Imps.FindAll(imp => imp.IsAlive()) is [_, ..] living ? living[_random.Next(living.Count)] : null;

        private void Add(Node node)
        {
            Imps.Add(new Imp(this));
            // Imps[^1] is read before the hooks run, so imps added by them cannot take its place.
            node.Add(Imps[^1]);
        }
    }

    private sealed class Imp(Mischief mischief) : Component
    {
        public string Life { get; private set; } = "";

        /// <summary>
        /// "C+S" gives 1 &gt; -1, so on; "C+S-" gives 1 &gt; 3, so off; an empty Life gives -1 &gt;
        /// -1, so off.
        /// </summary>
        public bool IsOn => Life.LastIndexOf('+') > Life.LastIndexOf('-');

        protected override void OnCreate() => Note('C');

        protected override void OnEnable() => Note('+');

        protected override void OnStart() => Note('S');

        protected override void OnFrame() => Note('f');

        protected override void OnDisable() => Note('-');

        protected override void OnDestroy() => Note('D');

        private void Note(char hook)
        {
            Life += hook;
            mischief.Maybe();
        }
    }
}
