/*
 * Checks the life of pooled effects: how they end and return to the pool, how their particle
 * systems are counted, and how they start afresh when spawned again. Templates are written as
 * text, loaded by Read and spawned by Spawn, mostly into the pool Fx, whose idle objects hang
 * below FxPool. The host then runs up to just before and just after an expected moment. Many tests
 * also require that the host has noted no problems, so an error in a callback fails them too.
 */
using Client.Presentation;
using Client.Resources;
using Engine.Content;
using Engine.Effects;
using Engine.Physics;
using Engine.Rendering;

namespace Client.Tests.Presentation;

public sealed class EffectTests : IDisposable
{
    /// <summary>
    /// One run takes two seconds: 1.5 of emission plus the 0.5 that the last particle lives.
    /// </summary>
    private const string Puff = "ParticleEmitter: { duration: 1.5, startLifetime: 0.5, rate: 20 }";
    /// <summary>
    /// A fine step, for tests that measure an end to within a few hundredths of a second.
    /// </summary>
    private const float Tick = 0.01f;

    private readonly TestClient _client = new TestClient().WithTimers()
        .With(typeof(ObjectPoolManager), typeof(ObjectPoolCommand), typeof(ParticleSystemManager), typeof(ParticleSystemCommand));

    private static ParticleSystemManager Counts => ManagerUtil.ParticleSystemManager!;

    private HeadlessHost Host => _client.Host;

    public void Dispose() => _client.Dispose();

    [Theory]
    [InlineData("AutoDestroyParticle:")]
    [InlineData("DelayDespawnParticleSystem: { lifeTime: 2 }")]
    [InlineData("EffectPack:\nAutoDestroyRadialBlur:")]
    [InlineData("RadialBlur: { lifetime: 2 }\nAutoDestroyRadialBlur:")]
    public void An_effect_returns_two_seconds_after_every_spawn_and_the_overlay_counts_along(string ending)
    {
        // The overlay needs both the log viewer and the GUI before it has a line to show.
        _ = new Node().AddComponent<Engine.Tools.LogViewer>();
        _client.Send("StartUp", "InitGUI");
        // The emitters on the root and on Shown are counted, Hidden is inactive and is not, which
        // makes two.
        var template = Read($$"""
            {{Puff}}
            ParticleSystemMonitor:
            {{ending}}
            children: { Shown: { ParticleEmitter: }, Hidden: { active: false, ParticleEmitter: } }
            """);
        for (int spawn = 1; spawn <= 2; spawn++)
        {
            var effect = Spawn(template);
            Host.Run(1.9f, Tick);
            // The line reads active, idle and total systems. The spawn serial equals the round, so
            // the second round got the same object back from the pool.
            Assert.Equal(("PS: <color=green>2</color>/0/<color=green>2</color>", spawn), (Overlay(), Engine.Pooling.Pools.SpawnSerial(effect)));

            // Brings the run to 2.04 seconds, just past the end. The systems must move from active
            // to idle while the total stays at two.
            Host.Run(0.14f, Tick);
            Assert.Equal(("PS: <color=green>0</color>/2/<color=green>2</color>", "FxPool"), (Overlay(), effect.Parent?.Name));
        }

        _client.Send(NotiConst.OBJECT_POOL, "DestroyPool", "Fx");
        // The pool's objects are gone after the next step, and the total has to drop with them.
        Host.Step();
        Assert.Equal("PS: <color=green>0</color>/0/<color=green>0</color>", Overlay());
        Assert.Empty(Host.Problems);

        string Overlay() => _client.Facade.AppView!.Lines[^1].Text;
    }

    [Fact]
    public void One_run_can_be_stopped_or_given_another_time_and_the_next_is_as_usual()
    {
        var template = Read($"{Puff}\nAutoDestroyParticle:");
        // The order matters: the object is reused, so the plain run at the end proves that neither
        // the stop nor the five seconds stuck to it. A stopped run ends within the next tick.
        Assert.Equal(Tick, SecondsOfRun(ending => ending.Stop()), 0.001f);
        Assert.Equal(5, SecondsOfRun(ending => ending.LifeTime = 5), 3 * Tick);
        Assert.Equal(2, SecondsOfRun(_ => { }), 3 * Tick);

        float SecondsOfRun(Action<AutoDestroyParticle> change)
        {
            var (effect, start) = (Spawn(template), Time.Now);
            change(effect.GetComponent<AutoDestroyParticle>()!);
            // Nine seconds is a limit against an ending that never comes, well above the longest
            // expected run of five.
            Assert.True(Host.RunUntil(() => !effect.ActiveSelf, 9, Tick));
            return Time.Now - start;
        }
    }

    [Fact]
    public void Of_nested_endings_the_inner_ones_name_the_outermost_and_remove_themselves()
    {
        Faults.Expect("The root Puff may have only one AutoDestroyParticle");
        var effect = Spawn(Read($$"""
            {{Puff}}
            AutoDestroyParticle:
            children:
              Inner:
                ParticleEmitter:
                AutoDestroyParticle:
                children: { Innermost: { ParticleEmitter: , AutoDestroyParticle: } }
            """));

        // The inner endings are already gone right after the spawn. Were they left, a part could
        // be returned to the pool apart from its root.
        Assert.Same(effect, Assert.Single(effect.GetComponentsInChildren<AutoDestroyParticle>()).Node);
        Host.Run(2.1f);
        Assert.False(effect.ActiveSelf);
        Assert.Collection(
            Host.Problems,
            first => Assert.Contains($"The root {effect.Name} may have only one AutoDestroyParticle. Inner", first),
            second => Assert.Contains($"The root {effect.Name} may have only one AutoDestroyParticle. Innermost", second));
    }

    /// <summary>
    /// The cases are an ending without an emitter, one whose emitter loops and so has no end, and
    /// two in a pool other than Fx.
    /// </summary>
    [Theory]
    [InlineData("AutoDestroyParticle:", "Fx", "_particleSystem is null.")]
    [InlineData("ParticleEmitter: { loops: true }\nAutoDestroyParticle:", "Fx", "loops")]
    [InlineData("ParticleEmitter:\nAutoDestroyParticle:", "Npc", "not spawned by the pool Fx")]
    [InlineData("DelayDespawnParticleSystem:", "Npc", "not spawned by the pool Fx")]
    public void A_misplaced_ending_says_so_once_and_leaves_the_object_alone(string text, string pool, string error)
    {
        var effect = Spawn(Read(text), pool);
        Host.Run(5);

        // Five seconds is more than enough for an ending to act, so the object being active and
        // without a TimedEffect shows that the ending gave up.
        Assert.Equal((true, null), (effect.ActiveSelf, effect.GetComponent<TimedEffect>()));
        Faults.AssertSingle(error);
    }

    [Fact]
    public void A_blur_goes_back_once_whether_its_ending_came_late_it_was_hidden_or_another_gave_it_back()
    {
        var template = Read("RadialBlur:");
        // The ending is added only after the spawn. The first blur is then hidden, the second
        // returned by hand and the third left to run out, and all three must be back in the pool
        // with no problem noted.
        Node[] blurs = [Spawn(template), Spawn(template), Spawn(template)];
        Array.ForEach(blurs, blur => blur.AddComponent<AutoDestroyRadialBlur>());
        blurs[0].SetActive(false);
        EffectPool.GiveBack(blurs[1]);
        Host.Run(1.2f);
        Assert.All(blurs, blur => Assert.Equal("FxPool", blur.Parent?.Name));

        // Leaves one blur in use while the scene changes, which must not raise a problem either.
        Spawn(template);
        Scenes.Offer("Next", () => []);
        Scenes.Load("Next");
        Assert.Empty(Host.Problems);
    }

    [Fact]
    public void Idle_effects_are_destroyed_latest_first_until_600_systems_are_left()
    {
        // Twenty systems in an effect and 32 effects make 640. Returning three leaves 29 in use,
        // which is 580 active and 60 idle.
        string parts = string.Join(", ", Enumerable.Range(0, 20).Select(i => $"Part{i}: {{ ParticleEmitter: }}"));
        var template = Read($"ParticleSystemMonitor:\nchildren: {{ {parts} }}");
        Node[] effects = [.. Enumerable.Range(0, 32).Select(_ => Spawn(template))];
        Array.ForEach(effects[..3], EffectPool.GiveBack);
        Assert.Equal((580, 640), (Counts.ActiveParticleSystemCount, Counts.TotalParticleSystemCount));

        // The cleaning starts with a loaded scene and takes some time, hence the 3.5 seconds. Two
        // idle effects of 20 systems have to go to get from 640 to 600, and the one returned first
        // survives.
        ManagerUtil.ObjectPoolManager!.SceneLoaded();
        Host.Run(3.5f);
        Assert.Equal([true, false, false], effects[..3].Select(effect => effect.IsAlive()));
        Assert.Equal((580, 600), (Counts.ActiveParticleSystemCount, Counts.TotalParticleSystemCount));
        Assert.Empty(Host.Problems);
    }

    [Fact]
    public void A_system_that_is_destroyed_alone_leaves_the_counts_and_one_that_was_cleared_is_not_heard_of_again()
    {
        var effect = Spawn(Read($"{Puff}\nParticleSystemMonitor:\nchildren: {{ Part: {{ ParticleEmitter: }} }}"));
        // The monitor still lists the destroyed part, at index 1, and reports it when the effect
        // is hidden. The total must nevertheless fall from two to one.
        effect.FindChild("Part")!.DestroyImmediate();
        effect.SetActive(false);
        Assert.Equal((0, 1), (Counts.ActiveParticleSystemCount, Counts.TotalParticleSystemCount));
        Faults.AssertSingle($"particleSystem is null. i:1 transform:{effect.Name}");
        Faults.Expect("particleSystem is null.");

        _client.Send(NotiConst.PARTICLE_SYSTEM, "ClearParticleSystem");
        // Empties the record so that what is counted below can come only from showing and
        // destroying the effect after the clearing.
        _client.Notifications.Clear();
        effect.SetActive(true);
        effect.DestroyImmediate();
        Assert.Equal((0, 0), (Counts.TotalParticleSystemCount, _client.Notifications.Count));
    }

    [Fact]
    public void Debris_bursts_dissolves_in_its_last_seconds_and_is_whole_for_a_full_run_after_an_early_return()
    {
        var template = Read("""
            Debris: { lifeTime: 5, fadeTime: 2 }
            children:
              Piece: { position: [1, 0, 0], Body: { useGravity: false }, MeshRenderer: { sharedMaterial: { shader: Kit/Dissolve } } }
            """);
        var effect = Spawn(template);
        var piece = effect.FindChild("Piece")!;
        var material = piece.GetComponent<Renderer>()!.Material;
        // The piece lies at x = 1 from the centre and has no gravity, so the burst drives it
        // outwards along X.
        Assert.InRange(piece.GetComponent<Body>()!.Velocity.X, 6, 10);
        // The dissolving starts at 5 − 2 = 3 seconds: nothing yet at 2.9, and at 4.0 one of two
        // seconds has passed, which gives 0.5.
        Host.Run(2.9f, Tick);
        Assert.Equal(0, material.GetFloat("_Amount"));
        Host.Run(1.1f, Tick);
        Assert.Equal(0.5f, material.GetFloat("_Amount"), 0.02f);

        // Returned at four seconds, half dissolved and with its piece flown off. The next spawn
        // gets the same object, which must be reset and run its full five seconds again.
        EffectPool.GiveBack(effect);
        Assert.Same(effect, Spawn(template));
        Assert.Equal((Vector3.Right, 0), (piece.Transform.LocalPosition, material.GetFloat("_Amount")));
        Host.Run(4.9f);
        Assert.True(effect.ActiveSelf);
        Host.Run(0.2f);
        Assert.False(effect.ActiveSelf);
        Assert.Empty(Host.Problems);
    }

    [Fact]
    public void A_delayed_part_comes_a_second_after_every_activation()
    {
        var effect = Read("StartDelayForChildren:\nchildren: { Late: { Delay: , children: { Glow: {} } } }").Instantiate();
        var glow = effect.FindChild("Late/Glow")!;
        // The second round shows that hiding the effect starts the delay over instead of leaving
        // the part visible.
        for (int run = 0; run < 2; run++)
        {
            effect.SetActive(true);
            Host.Run(0.9f);
            Assert.False(glow.ActiveInHierarchy);
            Host.Run(0.2f);
            Assert.True(glow.ActiveInHierarchy);
            effect.SetActive(false);
        }
    }

    [Fact]
    public void An_effect_from_no_pool_is_tuned_scaled_and_played_anew_and_destroys_itself_at_its_end()
    {
        var effect = Read($$"""
            {{Puff}}
            ParticleSystemControl: { playbackSpeedMultiply: 2, startSizeMultiply: 2, updateTransformWithSize: true, startDelayAdd: 1 }
            ParticleAutoDestruction:
            children: { Part: { position: [1, 0, 0], ParticleEmitter: { startSize: [1, 2] } } }
            """).Instantiate();
        var part = effect.FindChild("Part")!.GetComponent<ParticleEmitter>()!;
        // The size range 1 to 2 is doubled, and the part's position is doubled with it, from 1 to
        // 2.
        Assert.Equal((new Spread(2, 4), 2), (part.StartSize, part.Transform.LocalPosition.X));
        ParticleSystemUtil.ScaleParticle(effect, 0.5f);
        Assert.Equal(2, part.StartSize);

        // A run takes 1.5 seconds: 1 of delay and 2 of particles at double speed. PlayFX restarts
        // it after one second, so it is still alive 1.4 seconds later and gone at 1.6.
        Host.Run(1);
        ParticleSystemUtil.PlayFX(effect);
        Host.Run(1.4f);
        Assert.True(effect.IsAlive());
        Host.Run(0.2f);
        Assert.False(effect.IsAlive());
    }

    private static Node Spawn(Template template, string pool = "Fx") => ObjectPoolUtil.Spawn(template, default, Quaternion.Identity, pool)!;

    /// <summary>
    /// Writes the text to the client's folder and reads it through a new ContentFolder, so a test
    /// may bring a template of its own. The file's name matters, since an expected message calls
    /// the root Puff.
    /// </summary>
    private Template Read(string text)
    {
        File.WriteAllText(Path.Combine(_client.Folder, "Puff.template"), text);
        return new ContentFolder(_client.Folder).Load<Template>("Puff.template");
    }
}
