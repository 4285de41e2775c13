namespace Engine.Interaction;

/// <summary>
/// A component that takes interface events. A pointer event goes to the nearest node, from the one that was hit upwards,
/// on which an enabled listener wants it.
/// </summary>
public interface IUiListener
{
    /// <summary>Whether a press gives it the focus, if it wants <see cref="UiEventKind.Select"/> at all.</summary>
    bool FocusOnPress => true;

    bool Wants(UiEventKind kind);

    void OnUiEvent(UiEventKind kind, UiEvent uiEvent);
}

internal static class UiListeners
{
    public static IUiListener? ListenerFor(this Node node, UiEventKind kind)
    {
        foreach (var component in node.Components)
        {
            if (Takes(component, kind))
            {
                return (IUiListener)component;
            }
        }

        return null;
    }

    /// <summary>This node or the nearest ancestor that wants one of the events.</summary>
    public static Node? NearestFor(this Node? node, params ReadOnlySpan<UiEventKind> kinds)
    {
        for (node = node.Alive(); node is not null; node = node.Parent)
        {
            foreach (var kind in kinds)
            {
                if (node.ListenerFor(kind) is not null)
                {
                    return node;
                }
            }
        }

        return null;
    }

    public static void Tell(this Node? node, UiEventKind kind, UiEvent uiEvent)
    {
        if (!node.IsAlive())
        {
            return;
        }

        foreach (var component in node.Components)
        {
            if (Takes(component, kind))
            {
                Guard.Run(component, (IUiListener)component, (kind, uiEvent), static (to, it) => to.OnUiEvent(it.kind, it.uiEvent));
            }
        }
    }

    private static bool Takes(Component component, UiEventKind kind) =>
        component is IUiListener listener && component is { IsActiveAndEnabled: true, IsDoomed: false } && listener.Wants(kind);
}
