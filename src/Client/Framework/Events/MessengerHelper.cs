namespace Client.Framework;

/// <summary>Sits on a root node of the first scene and gives every loaded scene a <see cref="MessengerCleaner"/>.</summary>
public sealed class MessengerHelper : Component
{
    protected override void OnCreate()
    {
        Node.KeepOverSceneLoads = true;
        Scenes.Loaded += PlaceCleaner;
    }

    protected override void OnDestroy() => Scenes.Loaded -= PlaceCleaner;

    private static void PlaceCleaner(string scene) =>
        new Node("MessengerCleaner", GameManager.MISCParent.Node).AddComponent<MessengerCleaner>();
}

/// <summary>Empties the bus when its scene ends, which is before the next scene's components add their listeners.</summary>
public sealed class MessengerCleaner : Component
{
    protected override void OnDestroy() => Messenger.Cleanup();
}
