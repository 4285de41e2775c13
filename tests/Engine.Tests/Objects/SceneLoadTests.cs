/*
 * Checks what a scene change does to nodes, hooks and services, using two scenes, A and B, that
 * each hold one probe. The constructor offers both, loads A and clears the recorded calls, so each
 * test starts inside A with an empty record. Tests then load, withdraw, break or quit, and compare
 * the order of hook calls or which objects are still alive.
 */
namespace Engine.Tests.Objects;

public sealed class SceneLoadTests : HookTest
{
    public SceneLoadTests()
    {
        foreach (string name in (string[])["A", "B"])
        {
            // The factory builds its tree dormant, and the create and enable hooks are heard only
            // once the scene begins.
            Scenes.Offer(name, () => [Probe(name, Node.CreateDormant(name)).Node]);
        }

        Scenes.Load("A");
        Calls.Clear();
    }

    [Fact]
    public void A_change_ends_the_old_scene_wholly_before_the_new_one_begins()
    {
        Scenes.Unloaded += name => Calls.Add("unloaded " + name);
        Scenes.Loaded += name => Calls.Add("loaded " + name);

        Scenes.Load("B");
        Host.Step(Instant);
        Expect("A disable, A destroy, unloaded A, B create, B enable, loaded B, B start, B frame, B late");
    }

    [Fact]
    public void Only_kept_trees_outlive_a_change_and_the_rest_is_absent_through_any_reference()
    {
        var kept = new Node("Kept") { KeepOverSceneLoads = true };
        var old = Node.Find("A")!;
        List<object> cache = [old, old.Transform, old.GetComponent<HookProbe>()!, kept, new Node("Child", kept)];
        old.GetComponent<HookProbe>()!.On("destroy", _ => cache.Add(new Node("Made by a destroy hook")));

        Scenes.Load("B");
        // In the order of the cache: A's node, transform and probe are gone, the kept root and its
        // child live on, and the node made during the destruction went with the old scene.
        Assert.Equal([false, false, false, true, true, false], cache.Select(entry => entry.IsAlive()));
    }

    [Fact]
    public void The_old_scene_lives_until_an_asynchronous_load_is_done_and_an_additive_one_adds_to_it()
    {
        var load = Scenes.LoadAsync("B")!;
        var added = Scenes.LoadAsync("A", additive: true)!;
        var old = Node.Find("A");
        // Withdrawing the offer does not stop a load that has already begun; B still arrives
        // below.
        Scenes.Withdraw("B");
        Assert.False(load.IsDone);
        Assert.True(old.IsAlive());

        Assert.True(Host.RunUntil(() => load.IsDone && added.IsDone));
        Assert.False(old.IsAlive());
        // B replaced A, then the second load added a fresh A behind it without becoming the active
        // scene.
        Assert.Equal(["B", "A"], Scenes.RootNodes.Select(root => root.Name));
        Assert.Equal("B", Scenes.ActiveName);
    }

    [Fact]
    public void An_unknown_or_broken_scene_leaves_the_old_one_standing()
    {
        Faults.Expect("scene Broken: System.IO.InvalidDataException: line 3");
        Scenes.Offer("Broken", () => throw new InvalidDataException("line 3"));
        Assert.Null(Scenes.LoadAsync("Unknown"));
        Assert.False(Scenes.Load("Unknown"));

        var load = Scenes.LoadAsync("Broken")!;
        Host.Step();
        Assert.Equal("line 3", load.Error);
        Assert.NotNull(Node.Find("A"));
    }

    [Fact]
    public void Quitting_runs_quit_hooks_then_destroy_hooks_while_kept_nodes_and_services_still_live()
    {
        var manager = Probe("manager");
        manager.Node.KeepOverSceneLoads = true;
        var service = Services.Set(new MemoryStream());
        // The hook of a node that is not kept looks at the kept one and at the service, so True
        // True proves that both outlast the scene.
        Probe("last").On("destroy", _ => Calls.Add($"{manager.IsAlive()} {service.CanRead}"));
        Calls.Clear();

        Host.Dispose();
        Expect("A quit, manager quit, last quit, A disable, A destroy, last disable, last destroy, "
            + "True True, manager disable, manager destroy");
        Assert.False(service.CanRead);
    }
}
