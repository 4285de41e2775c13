/*
 * Hides parts of an effect and shows each again after its own delay. Enabling a
 * StartDelayForChildren collects the Delay components below it and calls StartDelay on each, which
 * switches that node's subtree off and books DelayFunc to switch it on.
 */
namespace Client.Presentation;

/// <summary>A part of an effect that comes late. The <see cref="StartDelayForChildren"/> above it sets it off.</summary>
public sealed class Delay : Component
{
    public float delayTime = 1;

    public void StartDelay()
    {
        SetActiveInTree(Node, false);
        CallLater(delayTime, DelayFunc);
    }

    public void DelayFunc()
    {
        // If StartDelay ran twice, the first call to arrive cancels the other.
        CancelDelayedCalls();
        SetActiveInTree(Node, true);
    }

    private static void SetActiveInTree(Node node, bool active)
    {
        node.SetActive(active);
        foreach (var child in node.Transform.Children)
        {
            SetActiveInTree(child.Node, active);
        }
    }
}

public sealed class StartDelayForChildren : Component
{
    protected override void OnEnable()
    {
        using var _ = ListPool<Delay>.Rent(out var delays);
        if (Node.GetComponentsInChildren(delays) is [])
        {
            LogManager.LogAlertDebug($"'delays.Length' is 0. {Name}", "StartDelayForChildren.OnEnable");
        }

        delays.ForEach(static delay => delay.StartDelay());
    }
}
