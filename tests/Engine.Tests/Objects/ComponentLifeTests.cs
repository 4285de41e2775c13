/*
 * Records the hooks that components receive and checks their order through creation, activation,
 * frames and destruction. Probe makes a component that writes its name and the hook to Calls, and
 * On attaches an action to one of its hooks, which is how a test interferes from within. Expect
 * compares the calls since the previous Expect, so its place among the steps matters. Destroy
 * waits until the late hooks of a frame are over, whereas DestroyImmediate runs the hooks inside
 * the call.
 */
namespace Engine.Tests.Objects;

public sealed class ComponentLifeTests : HookTest
{
    [Fact]
    public void A_component_is_created_inside_the_call_and_started_after_its_maker_has_finished()
    {
        Probe("maker").On("start", _ =>
        {
            Probe("made");
            Calls.Add("maker done");
        });
        Expect("maker create, maker enable");

        Host.Step(Instant);
        // Create and enable run inside the maker's start hook, but the new component's start waits
        // until that hook returns. It still comes before the first frame hook, so both take part
        // in the whole frame.
        Expect("maker start, made create, made enable, maker done, made start, maker frame, made frame, maker late, made late");
    }

    [Fact]
    public void A_component_added_in_a_frame_hook_gets_no_hook_before_its_start()
    {
        Probe("maker").On("frame", maker =>
        {
            Probe("made");
            // The maker switches itself off, or it would make another component in the next step.
            maker.Enabled = false;
        });
        Host.Step(Instant);
        Calls.Clear();

        Host.Step(0.02f);
        Assert.Equal("made start", Calls[0]);
    }

    [Fact]
    public void On_an_inactive_node_creation_waits_for_the_first_activation_and_goes_parents_first()
    {
        var parent = new Node();
        parent.SetActive(false);
        // The child is filled before the parent, so the order below comes from the tree and not
        // from the order of adding.
        Probe("child", new Node("child", parent));
        Probe("first", parent);
        Probe("second", parent).Enabled = false;
        Expect("");

        parent.SetActive(true);
        // A component that is switched off is still created with its node, but gets no enable
        // hook.
        Expect("first create, first enable, second create, child create, child enable");
        parent.SetActive(false);
        parent.SetActive(true);
        // Creation happens once; going off and on again repeats only disable and enable, and the
        // second component, being off, hears neither.
        Expect("first disable, child disable, first enable, child enable");
    }

    [Fact]
    public void A_component_that_was_never_created_gets_no_destroy_hook()
    {
        var node = new Node();
        node.SetActive(false);
        var probe = Probe("probe", node);
        node.DestroyImmediate();

        Expect("");
        Assert.False(probe.IsAlive());
    }

    [Fact]
    public void A_removed_component_is_gone_from_look_ups_and_from_this_frame_at_once()
    {
        var remover = Probe("remover");
        var old = Probe("old");
        Host.Step(Instant);
        Calls.Clear();
        remover.On("frame", _ =>
        {
            old.Destroy();
            // The old component is only marked at this point, yet the look-up must already leave
            // it out and find just its replacement.
            Assert.Same(Probe("new", old.Node), Assert.Single(old.Node.GetComponents<HookProbe>()));
        });

        Host.Step(Instant);
        // The old one gets neither its frame nor its late hook, and its disable and destroy come
        // after the remover's late hook. The new one gets no frame hook, as it has not started.
        Expect("remover frame, new create, new enable, remover late, old disable, old destroy");
        Assert.Empty(Host.Problems);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_creation_hook_may_remove_its_own_component_and_a_sibling(bool immediately)
    {
        var node = Node.CreateDormant("node");
        // The node is dormant, so adding probes runs no hooks, and the action can be attached
        // before Enter sets them off.
        var first = Probe("first", node);
        var second = Probe("second", node);
        Action<Component> remove = immediately ? component => component.DestroyImmediate() : component => component.Destroy();
        first.On("create", _ => Array.ForEach([first, second], remove));

        node.Enter();
        Host.Step();
        // The first was created but never enabled, so it gets destroy without disable; the second
        // was removed before its creation and gets nothing.
        Expect("first create, first destroy");
        Assert.True(node.Components.IsEmpty);
    }

    [Fact]
    public void A_destroyed_node_stays_until_the_late_hooks_are_over_but_no_search_finds_it()
    {
        var panel = new Node("Panel", new Node("Canvas"));
        panel.Destroy();

        Assert.True(panel.IsAlive());
        Assert.Null(Node.Find("Panel"));
        // The panel still knows its parent, although the parent's search no longer returns it.
        Assert.Null(panel.Parent!.FindChild("Panel"));
        Host.Step();
        Assert.False(panel.IsAlive());
        Assert.False(panel.Transform.IsAlive());
        Assert.Equal(0, Node.Find("Canvas")!.Transform.ChildCount);
    }

    [Fact]
    public void A_dying_tree_is_whole_and_active_until_its_last_hook_is_over()
    {
        var parent = Probe("parent");
        Probe("child", new Node("child", parent.Node))
            .On("destroy", child => Calls.Add($"{parent.IsAlive()} {child.Node.ActiveInHierarchy} {child.Node.Path}"));
        Calls.Clear();

        parent.Node.DestroyImmediate();
        // Parents go first, yet the child's last hook still finds the parent alive, its own node
        // active and the path complete. Nodes may therefore be taken apart only after the last
        // hook of the tree.
        Expect("parent disable, parent destroy, child disable, child destroy, True True parent/child");
    }

    [Fact]
    public void A_destroy_hook_may_destroy_the_parent_of_its_node()
    {
        var parent = Probe("parent");
        var node = new Node("child", parent.Node);
        // This asks for the destruction of a tree that is already being destroyed in part, so the
        // parent's hooks run nested inside the child's.
        Probe("first", node).On("destroy", _ => parent.Node.DestroyImmediate());
        Probe("second", node);

        node.DestroyImmediate();
        // Each hook must run exactly once, although the second probe is reached by both
        // destructions.
        Assert.Equal(["first destroy", "parent destroy", "second destroy"], Calls.Where(call => call.EndsWith("destroy")));
        Assert.Empty(Scenes.RootNodes);
        Assert.Empty(Host.Problems);
    }

    [Fact]
    public void What_a_late_destroy_hook_adds_to_a_dying_node_ends_with_it()
    {
        var parent = new Node("parent");
        Probe("child", new Node("child", parent)).On("destroy", _ =>
        {
            Probe("added", parent);
            // The chain goes on for another generation: the born node's own destroy hook adds one
            // more below the child, whose hook has already run.
            Probe("born", new Node("born", parent)).On("destroy", _ => Probe("last", new Node("last", parent.FindChild("child")!)));
        });

        parent.DestroyImmediate();
        Host.Step();
        Assert.Equal(["child destroy", "added destroy", "born destroy", "last destroy"], Calls.Where(call => call.EndsWith("destroy")));
        // The step above would give a frame hook to a survivor, so its absence shows that the
        // additions ended with the tree.
        Assert.DoesNotContain(Calls, call => call.EndsWith("frame"));
    }

    [Fact]
    public void A_creation_hook_that_switches_its_component_on_ends_before_the_enable_hook()
    {
        // The action is attached before Add, because Add runs the create hook at once.
        new Node().Add(new HookProbe("probe", Calls) { Enabled = false }.On("create", probe =>
        {
            probe.Enabled = true;
            Calls.Add("created");
        }));

        Expect("probe create, created, probe enable");
    }

    [Fact]
    public void A_throwing_hook_is_logged_with_its_owner_and_stops_nobody_else()
    {
        Faults.Expect("Faulty (HookProbe)");
        // The faulty probe writes to a list of its own, so Calls holds only what the sound one
        // does.
        new Node("Faulty").Add(new HookProbe("faulty", []).On("create", Throw).On("frame", Throw));
        Probe("sound");

        Host.Run(2 * Instant, Instant);
        Assert.Equal(2, Calls.Count(call => call == "sound frame"));
        // Two frames give one fault from create and two from frame, so a fault does not switch the
        // component off.
        Assert.Equal(3, Host.Problems.Count(problem => problem.StartsWith("Faulty (HookProbe)")));

        static void Throw(HookProbe probe) => throw new InvalidOperationException();
    }

    [Fact]
    public void Hooks_run_by_order_key_then_by_creation_also_after_being_switched_off_and_on()
    {
        Probe("bars", order: 2);
        var first = Probe("first");
        Probe("camera", order: 1);
        Probe("second");
        first.Enabled = false;
        Host.Step(Instant);
        // Switching it on again must put it back before the second, by age, and not at the end of
        // those with the same order key.
        first.Enabled = true;
        Calls.Clear();

        Host.Step(Instant);
        Assert.Equal(["first late", "second late", "camera late", "bars late"], Calls.Where(call => call.EndsWith("late")));
    }
}
