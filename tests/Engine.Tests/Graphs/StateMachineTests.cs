/*
 * Checks how a StateMachine runs a Graph read from text: which state it enters, in which order the
 * hooks of its actions run, and how events, variables and faults are treated. Run adds a machine
 * to a new node, which starts it at once in the first state. The Note actions write each hook into
 * the shared list Notes, and tests compare that list with the expected order.
 */
using Engine.Content;
using Engine.Graphs;

namespace Engine.Tests.Graphs;

public sealed class StateMachineTests : IDisposable
{
    /// <summary>
    /// Both the general part and B answer Reset, with different targets, so that tests can tell
    /// which one wins.
    /// </summary>
    private const string TwoStates = """
        always: { Reset: A }
        states:
          A: { do: [Note: { as: a }], on: { Go: B } }
          B: { do: [Note: { as: b }], on: { Reset: B } }
        """;

    private readonly HeadlessHost _host = new();

    /// <summary>
    /// Actions and tests meet in this one list. Tests compare it from its first entry, so it has to
    /// be empty when a test starts.
    /// </summary>
    private static List<string> Notes => Services.Get<List<string>>();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void Off_and_on_in_one_call_restarts_without_initialising_again()
    {
        var machine = Run(TwoStates);
        machine.Send("Go");
        // The machine is running already, so this adds no entry to the list.
        machine.Enabled = true;
        machine.Enabled = false;
        // Sent while the machine is off, so it is dropped, and the restart begins in A and not in
        // B.
        machine.Send("Go");
        machine.Enabled = true;

        Assert.Equal(["init a", "init b", "enter a", "exit a", "enter b", "exit b", "enter a"], Notes);
    }

    [Fact]
    public void A_graph_that_is_like_another_replaces_and_adds_states_and_keeps_the_rest()
    {
        var folder = new ContentFolder(
            ("model.graph", TwoStates),
            ("variant.graph", "{ like: ./model.graph, states: { C: { do: [Note: { as: c }] }, B: { on: { Go: C } } } }"));
        var machine = new Node().Add(new StateMachine { Graph = folder.Load<Graph>("variant.graph") });
        machine.Send("Go");
        machine.Send("Go");
        machine.Send("Reset");

        // The variant replaces B as a whole: its Note is gone, so there is no "init b" and B is
        // passed without an entry. The general Reset of the model still leads back to A.
        Assert.Equal(["init a", "init c", "enter a", "exit a", "enter c", "exit c", "enter a"], Notes);
    }

    [Fact]
    public void The_states_own_transition_wins_over_the_general_one()
    {
        var machine = Run(TwoStates);
        machine.Send("Go");
        machine.Send("Reset");
        machine.Send("Unheard of");

        Assert.Equal("B", machine.StateName);
    }

    [Fact]
    public void Of_the_events_of_one_hook_the_last_with_a_transition_decides_when_the_hook_has_returned()
    {
        var machine = Run("""
            states:
              A: { do: [Note: { as: a, sends: [ToB, ToC, Back] }, Note: { as: skipped }], on: { ToB: B, ToC: C } }
              B: { on: { Back: A } }
              C: { do: [Note: { as: c }] }
            """);

        // ToC is the last event for which A has a transition. Back comes later but leads on only
        // from B, so it does not count.
        Assert.Equal("C", machine.StateName);
        // The three entries skipped are the initialisations. The state is still A while its hook
        // sends, and the second Note is neither entered nor exited, since the transition is made
        // before its turn.
        Assert.Equal(["enter a", "sent in A", "exit a", "enter c"], Notes.Skip(3));
    }

    [Fact]
    public void Switched_off_from_its_own_hook_it_drops_the_transition_and_exits_afterwards()
    {
        var machine = Run("states: { A: { do: [Note: { as: a, sends: [Go], switchesOff: true }], on: { Go: B } }, B: { do: [Note: { as: b }] } }");

        // Go has been sent before the machine is switched off, yet B is not entered. The exit
        // waits until the hook has returned, so "sent in A" comes first.
        Assert.Equal(["enter a", "sent in A", "exit a"], Notes.Skip(2));
        Assert.Equal("", machine.StateName);
    }

    [Fact]
    public void An_event_that_a_hook_sends_after_restarting_the_machine_does_not_undo_the_restart()
    {
        var machine = Run("states: { A: { on: { Go: B } }, B: { do: [RestartAndSend: { then: Done }], on: { Done: C } }, C: }");

        machine.Send("Go");

        // Done comes from an action of B, and B would lead to C, but the restart has already left
        // B.
        Assert.Equal("A", machine.StateName);
    }

    [Fact]
    public void A_state_is_finished_when_all_its_enabled_actions_are()
    {
        var machine = Run("""
            states:
              A:
                do: [WaitSeconds: { seconds: 0.5 }, WaitSeconds: { seconds: 1 }, Note: { enabled: false }]
                on: { FINISHED: Empty }
              Empty: { on: { FINISHED: Last } }
              Last:
            """);

        _host.Run(0.9f);
        Assert.Equal("A", machine.StateName);
        _host.Run(0.2f);
        Assert.Equal("Last", machine.StateName);
    }

    [Fact]
    public void Variables_are_shared_within_a_machine_and_not_between_machines()
    {
        var graph = Load("""
            variables: { hits: 10, unused: text }
            states:
              A: { do: [Count: { counter: $hits }, Count: { counter: $$all }, Count: { counter: 7 }], on: { Go: B } }
              B: { do: [Count: { counter: $hits }] }
            """);
        var (one, other) = (new Node().Add(new StateMachine { Graph = graph }), new Node().Add(new StateMachine { Graph = graph }));

        one.Send("Go");

        // The first machine counts in A and again in B, from 10 to 12; the other only in A, to 11.
        // The variable with two dollar signs is shared by both machines, and each has raised it
        // once.
        Assert.Equal((12, 11, 2), (one.Variable<int>("hits")!.Value, other.Variable<int>("hits")!.Value, StateMachine.SharedVariable<int>("all").Value));
        Assert.Equal("text", one.Variable<string>("unused")!.Value);
        Assert.Same(graph, one.Graph);
    }

    [Fact]
    public void Another_graph_exits_the_old_state_and_is_initialised()
    {
        var machine = Run(TwoStates);
        // Drops the entries of the first start, so that only the change of graph is compared.
        Notes.Clear();

        machine.Graph = Load("states: { Only: { do: [Note: { as: new }] } }");

        Assert.Equal(["exit a", "init new", "enter new"], Notes);
    }

    [Fact]
    public void An_endless_chain_is_cut_with_an_error()
    {
        Run("states: { A: { on: { FINISHED: B } }, B: { on: { FINISHED: A } } }");
        _host.Run(1);

        // The two empty states finish at once and would pass control back and forth forever. A
        // whole second of frames must log this only once.
        Faults.AssertSingle("without end");
    }

    [Theory]
    [InlineData("do: [Nonsense]", "no GraphAction class \"Nonsense\"")]
    [InlineData("do: [WaitSeconds: { secunds: 1 }]", "has no \"secunds\"")]
    [InlineData("do: [WaitSeconds: { seconds: $pause }]", "not among the variables")]
    [InlineData("do: [WaitSeconds: { seconds: $n }, Count: { counter: $n }]", "is used as Int32 here")]
    [InlineData("do: [WaitSeconds: { then: Og }]", "No transition waits")]
    [InlineData("on: { Go: Nowhere }", "no state \"Nowhere\"")]
    public void A_mistake_in_the_file_is_named_with_its_line(string line, string problem)
    {
        var error = Assert.Throws<ContentException>(() => Load($"variables: {{ n: 1 }}\nstates:\n  A:\n    {line}"));

        Assert.Equal(("test.graph", 4), (error.File, error.Line));
        Assert.Contains(problem, error.Problem);
    }

    private static Graph Load(string text) => new ContentFolder(("test.graph", text)).Load<Graph>("test.graph");

    private static StateMachine Run(string text) => new Node().Add(new StateMachine { Graph = Load(text) });

    private sealed class Count : GraphAction
    {
        public Parameter<int> Counter { get; set; } = new();

        protected override void OnEnter() => Counter.Value++;
    }

    /// <summary>
    /// Restarts the machine from inside a hook and only then sends, so that the event comes from a
    /// state that has been left.
    /// </summary>
    private sealed class RestartAndSend : GraphAction
    {
        public GraphEvent Then { get; set; }

        protected override void OnEnter()
        {
            Machine.Enabled = false;
            Machine.Enabled = true;
            Send(Then);
        }
    }

    private sealed class Note : GraphAction
    {
        public string As { get; set; } = "";

        public GraphEvent[] Sends { get; set; } = [];

        public bool SwitchesOff { get; set; }

        protected override void OnInitialize() => Notes.Add($"init {As}");

        protected override void OnEnter()
        {
            Notes.Add($"enter {As}");
            // The events go out before the switch below, so a test can see that switching off
            // discards a transition that is already waiting.
            Array.ForEach(Sends, Send);
            Machine.Enabled = !SwitchesOff;
            // Reads the state after sending, to show that the transition has not yet happened.
            // Without events there is no entry, which keeps the other tests' lists short.
            Notes.AddRange(Sends.Length > 0 ? [$"sent in {Machine.StateName}"] : []);
        }

        protected override void OnExit() => Notes.Add($"exit {As}");
    }
}
