using Engine.Graphs;
using Engine.Pooling;

namespace Client.Ai;

/// <summary>What the game's graph actions have in common.</summary>
public abstract class AIAction : GraphAction
{
    private protected static Facade Facade => AppFacade.Instance;

    /// <summary>The local player's node.</summary>
    private protected static Node? MasterGO => ProxyUtil.MasterProxy?.MasterGO.Alive();

    /// <summary>Sends the event, or says in debug mode that the graph has left it unset.</summary>
    private protected void Send(GraphEvent graphEvent, string alertWhenUnset, string tag = "")
    {
        if (graphEvent.IsSet)
        {
            Send(graphEvent);
        }
        else
        {
            LogManager.LogAlertDebug(alertWhenUnset, tag);
        }
    }

    /// <summary>The owner's component; without one the text is logged, followed by the owner's name.</summary>
    private protected T? Require<T>(string errorWhenMissing) where T : class
    {
        var component = Owner.GetComponent<T>();
        if (component is null)
        {
            LogManager.LogError(errorWhenMissing + Owner.Name);
        }

        return component;
    }

    /// <summary>For timers: true as long as the owner exists and has not been through its pool since this call.</summary>
    private protected Func<bool> SameLife()
    {
        var (owner, serial) = (Owner, Pools.SpawnSerial(Owner));
        return () => IsInLife(owner, serial);
    }

    /// <summary>Calls back once, even if the state has been left meanwhile, but not in another life of the owner.</summary>
    private protected void Later(float seconds, Action callback)
    {
        var (owner, serial) = (Owner, Pools.SpawnSerial(Owner));
        TimerUtil.Once(seconds, (_, _) =>
        {
            if (IsInLife(owner, serial))
            {
                callback();
            }
        });
    }

    private bool IsInLife(Node owner, int serial) =>
        owner.Alive() is { ActiveInHierarchy: true } && Machine.IsAlive() && Pools.SpawnSerial(owner) == serial;
}
