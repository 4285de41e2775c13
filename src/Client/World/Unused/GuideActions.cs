using Engine.Graphs;

namespace Client.World;

/// <summary>Passes a message of the event bus on to its machine, from its first entry to the end of the scene.</summary>
public sealed class ActionMessage : GraphAction
{
    public string waitEventName = "";
    public GraphEvent sendEvent;

    protected override void OnEnter() => Messenger.AddGlobalListener(waitEventName, () => Send(sendEvent));
}

public enum StateMachineTaskProcessTimeType
{
    OnEnter,
    OnExit,
    EveryFrame,
}

/// <summary>Plays a sound group when its state is entered or left.</summary>
public sealed class ActionPlaySound : GraphAction
{
    public SoundType soundType = SoundType.SFX;
    public StateMachineTaskProcessTimeType playTime;
    public Parameter<string> sound = "";
    public GraphEvent playEvent;

    public enum SoundType
    {
        None,
        SFX,
    }

    protected override void OnEnter() => PlayAt(StateMachineTaskProcessTimeType.OnEnter);

    protected override void OnExit() => PlayAt(StateMachineTaskProcessTimeType.OnExit);

    private void PlayAt(StateMachineTaskProcessTimeType moment)
    {
        if (moment == playTime && soundType == SoundType.SFX && !string.IsNullOrEmpty(sound.Value) && AudioEventPlayer.Instance is { } player)
        {
            player.PlayBySoundType(sound.Value);
            Send(playEvent);
        }
    }
}
