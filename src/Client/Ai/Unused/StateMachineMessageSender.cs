using Engine.Graphs;

namespace Client.Ai;

/// <summary>Sends the members of <see cref="StateMachineEventEnum"/> to state machines.</summary>
public sealed class StateMachineMessageSender : Singleton<StateMachineMessageSender>
{
    /// <summary>The machine that <see cref="SendMessage"/> talks to.</summary>
    public StateMachine? Fsm { get; set; }

    public void SendMessage(StateMachineEventEnum fsmEvent) => SendEvent(Fsm, fsmEvent, froceSend: false);

    /// <summary>With <paramref name="froceSend"/>, a machine that is off is switched on first.</summary>
    public void SendEvent(StateMachine? fsm, StateMachineEventEnum fsmEvent, bool froceSend)
    {
        if (fsm.Alive() is { } machine)
        {
            machine.Enabled |= froceSend;
            machine.Send(CommonFunc.GetStringValue(fsmEvent));
        }
    }

    public void SendEvent(Node? obj, StateMachineEventEnum fsmEvent, bool froceSend) =>
        SendEvent(obj.Alive()?.GetComponent<StateMachine>(), fsmEvent, froceSend);
}
