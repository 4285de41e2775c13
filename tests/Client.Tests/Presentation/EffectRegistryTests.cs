/*
 * Checks the registry of effect templates and the spawning of effects by name through
 * notifications. Templates are added with AddEffectPrefab, SpawnEffect creates the node, and the
 * proxy is asked for the result, because a notification returns nothing. Both a template and a
 * single effect hold their name for as long as they live.
 */
using Client.Presentation;
using Client.Resources;
using Engine.Content;
using Engine.Effects;

namespace Client.Tests.Presentation;

public sealed class EffectRegistryTests : IDisposable
{
    private readonly TestClient _client = new TestClient().WithTimers()
        .With(typeof(ObjectPoolManager), typeof(ObjectPoolCommand), typeof(EffectProxy), typeof(EffectCommand));

    private static EffectProxy Effects => ProxyUtil.EffectProxy!;

    public void Dispose() => _client.Dispose();

    [Fact]
    public void A_name_keeps_its_living_template_and_its_living_single_effect()
    {
        var (first, second) = (Puff(), Puff());
        Register("Puff", first);
        Register("Puff", second);
        // A name that is not a string is refused with the same message as an empty one.
        Register(5, second);
        _client.AssertLogged("Prefab(Puff) is already existed.");
        _client.AssertLogged("effectName is null or empty.");

        var single = Spawn(new() { Name = "Puff", IsSingle = true });
        Assert.Same(single, Spawn(new() { Name = "Puff", IsSingle = true }));

        // Destroying the effect frees the single instance and destroying the template frees the
        // name, so both can be replaced. Otherwise the second template would be refused as it was
        // above.
        single.DestroyImmediate();
        first.DestroyImmediate();
        Register("Puff", second);
        Assert.NotSame(single, Spawn(new() { Name = "Puff", IsSingle = true }));
        Assert.Same(second, Effects.GetEffectPrefab("Puff"));
    }

    [Fact]
    public void An_effect_hangs_on_its_parent_and_ends_at_the_given_time_though_its_template_has_no_ending()
    {
        var parent = new Node().Transform;
        parent.Position = new Vector3(5, 5, 5);
        // The position is an offset from the parent: (5, 5, 5) plus up gives (5, 6, 5). The
        // template travels in the request and is not registered by it, as the last check shows.
        var effect = Spawn(new("Puff", Vector3.Up, Quaternion.Identity, IsSingle: true, Puff(), parent, Time: 0.5f));
        Assert.Equal(new Vector3(5, 6, 5), effect.Transform.Position);

        // The emitter would run for five seconds, so an effect gone after 0.6 was ended by the
        // given 0.5.
        _client.Host.Run(0.4f);
        Assert.True(effect.ActiveSelf);
        _client.Host.Run(0.2f);
        Assert.False(effect.ActiveSelf);
        Assert.Null(Effects.GetEffectPrefab("Puff"));
    }

    private static Template Puff()
    {
        var root = Node.CreateDormant("Puff");
        root.Add(new ParticleEmitter { Duration = 5 });
        return new Template(root);
    }

    /// <summary>
    /// The array's element type is object, since the name may be something other than a string.
    /// </summary>
    private void Register(object name, Template template) => _client.Send("Effect", "AddEffectPrefab", new[] { name, template });

    private Node Spawn(SpawnEffectParam param)
    {
        _client.Send("Effect", "SpawnEffect", param);
        return Effects.GetEffectGO(param.Name!)!;
    }
}
