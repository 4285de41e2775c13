/*
 * Checks the two event buses, Messenger and EventDispatch, and the relay that passes a node's UI
 * events to callbacks. Listeners write numbers to _heard, so its content shows who was called, how
 * often and in what order. The buses treat a wrong signature differently when sending: Messenger
 * throws, while EventDispatch skips the listener.
 */
using Engine.Interaction;

namespace Client.Tests.Framework;

public sealed class EventBusTests : IDisposable
{
    private readonly TestClient _client = new();
    private readonly List<int> _heard = [];

    public void Dispose() => _client.Dispose();

    [Fact]
    public void A_node_hears_only_its_own_messages_until_its_last_listener_leaves()
    {
        var (hero, other) = (new Node(), new Node());
        Messenger.AddNodeListener<int>(hero, "Hit", _heard.Add);
        // The same listener joins twice, so one message is heard twice and it takes two removals
        // to be rid of it. Each _heard.Add makes a new delegate, but delegates with the same
        // target and method are equal, so removal finds it.
        Messenger.AddNodeListener<int>(hero, "Hit", _heard.Add);
        Messenger.SendNodeMsg(other, "Hit", 1);
        Messenger.SendNodeMsg(hero, "Hit", 2);
        Messenger.RemoveNodeListener<int>(hero, "Hit", _heard.Add);
        // A node's listeners are kept under the message name followed by the node's id, so a
        // global message of that name reaches them. One registration is left, hence a single 3.
        Messenger.SendGlobalMsg($"Hit{hero.InstanceId}", 3);
        Assert.True(Messenger.CheckNodeListener<int>(hero, "Hit", _heard.Add));
        Messenger.RemoveNodeListener<int>(hero, "Hit", _heard.Add);

        Assert.Equal([2, 2, 3], _heard);
        Assert.False(Messenger.CheckNodeListener<int>(hero, "Hit", _heard.Add));
        // The last removal also dropped the entry for the event, so a further one is refused as
        // unknown.
        var refusal = Assert.Throws<ListenerException>(() => Messenger.RemoveNodeListener<int>(hero, "Hit", _heard.Add));
        Assert.EndsWith("doesn't know about this event type.", refusal.Message);
    }

    [Fact]
    public void Another_signature_is_refused_and_the_first_listener_stays()
    {
        Messenger.AddGlobalListener<int>("Key", _heard.Add);

        var refusal = Assert.Throws<ListenerException>(() => Messenger.AddGlobalListener<bool>("Key", _ => { }));
        Assert.EndsWith("have type Callback<Int32> and listener being added has type Callback<Boolean>", refusal.Message);
        // Removing and sending are held to the signature of the first listener too, and the valid
        // message afterwards shows that it is still in place.
        Assert.Throws<ListenerException>(() => Messenger.RemoveGlobalListener("Key", _heard.Clear));
        Assert.Throws<BroadcastException>(() => Messenger.SendGlobalMsg("Key"));
        Messenger.SendGlobalMsg("Key", 1);
        Assert.Equal([1], _heard);
    }

    [Fact]
    public void A_listener_of_the_old_scene_is_gone_and_one_added_by_the_new_scene_still_hears()
    {
        // Second must drop the listener of First but keep its own, which joins while that scene
        // loads. Third has no listener, so its message finds nobody and is not an error.
        // MessengerHelper is offered in First alone, yet one cleaner is still there after three
        // loads.
        Scenes.Offer("First", () => [Dormant(new MessengerHelper()), Dormant(new Listening(() => _heard.Add(1)))]);
        Scenes.Offer("Second", () => [Dormant(new Listening(() => _heard.Add(2)))]);
        Scenes.Offer("Third", () => []);

        foreach (string scene in (string[])["First", "Second", "Third"])
        {
            Scenes.Load(scene);
            Messenger.SendGlobalMsg("Key");
        }

        Assert.Equal([1, 2], _heard);
        Assert.Equal("[MISC]/MessengerCleaner", Assert.Single(Scenes.FindAll<MessengerCleaner>()).Node.Path);

        static Node Dormant(Component component) => Node.CreateDormant("Node").Add(component).Node;
    }

    [Fact]
    public void The_second_bus_skips_other_signatures_when_it_triggers_and_refuses_them_when_they_join()
    {
        // The bus is a shared instance, so the test removes its listener again, and the empty
        // Events shows that no entry stays behind.
        var bus = EventDispatch.Instance;
        bus.AddEvent<int>("Key", _heard.Add);
        Assert.Throws<InvalidOperationException>(() => bus.AddEvent("Key", _heard.Clear));
        bus.TriggerEvent("Key", "text");
        bus.TriggerEvent("Key", 1);
        bus.RemoveEvent<int>("Key", _heard.Add);

        Assert.Equal([1], _heard);
        Assert.Empty(bus.Events);
    }

    [Fact]
    public void The_relay_of_a_node_calls_the_callback_that_is_set_now_and_lets_other_events_pass()
    {
        var node = new Node();
        foreach (int handler in (int[])[1, 2])
        {
            // The second round finds the relay already on the node and replaces its callback.
            // Hearing 1 and 2 once each shows that callbacks do not pile up; a 0 would mean that
            // the wrong node was passed.
            EventTriggerListener.GetListener(node).onDrag = (own, _) => _heard.Add(own == node ? handler : 0);
            node.GetComponent<IUiListener>()!.OnUiEvent(UiEventKind.Drag, new UiEvent());
        }

        Assert.Equal([1, 2], _heard);
        Assert.False(node.GetComponent<IUiListener>()!.Wants(UiEventKind.Scroll));
    }

    /// <summary>
    /// It does not remove its listener, so the scene test depends on the cleaning between scenes.
    /// </summary>
    private sealed class Listening(Messenger.Callback heard) : Component
    {
        protected override void OnCreate() => Messenger.AddGlobalListener("Key", heard);
    }
}
