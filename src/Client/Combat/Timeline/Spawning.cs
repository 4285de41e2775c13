using Engine.Content;
using Engine.Pooling;

namespace Client.Combat;

/// <summary>One use of a pooled node: a generational handle, which goes stale when the node is spawned for somebody else.</summary>
internal readonly record struct SpawnHandle(Node Node, int Serial)
{
    public SpawnHandle(Node node) : this(node, Pools.SpawnSerial(node))
    {
    }

    /// <summary>It may be hidden with a parent, and is still out then.</summary>
    public bool IsCurrent => Node.Alive() is { ActiveSelf: true, IsDying: false } && Pools.SpawnSerial(Node) == Serial;
}

/// <summary>The pool and the timers of a fight. In a scene that runs without the managers, their stand-ins take over, with a complaint.</summary>
internal static class Spawning
{
    public static Node? Effect(Template template, Vector3 position, Quaternion rotation)
    {
        if (ManagerUtil.ObjectPoolManager is { } pools)
        {
            return pools.Spawn(template, position, rotation, EffectPool.Name);
        }

        LogManager.LogError("注意! 启动ObjectPoolManagerForTest. 仅用于测试！");
        return ObjectPoolManagerForTest.Instance?.Spawn(template, position, rotation, EffectPool.Name);
    }

    /// <summary>One call, after seconds that slow down with the game.</summary>
    /// <returns>The timer's index.</returns>
    public static int After(float seconds, TimerEvent.TimerEventDelegete callback, object? param = null, string withoutManager = "timerManager is null.") =>
        ManagerUtil.TimerManager is not null
            ? TimerUtil.OnceFollowingScale(seconds, callback, param)
            : StandIn(withoutManager)?.AddEvent(new(seconds, callback, times: 1, needDelay: true, followTimeScale: true, param)) ?? TimerManager.NoTimer;

    public static void Cancel(ref int timer)
    {
        if (timer != TimerManager.NoTimer && ManagerUtil.TimerManager is null)
        {
            StandIn("timerManager is null.")?.RemoveEvent(timer);
            timer = TimerManager.NoTimer;
        }

        TimerUtil.Remove(ref timer);
    }

    private static TimerManagerForTest? StandIn(string complaint)
    {
        LogManager.LogError(complaint);
        LogManager.LogError("注意！ 启动TimerManagerForTest. 仅用于测试！");
        return TimerManagerForTest.Instance;
    }
}
