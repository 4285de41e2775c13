/*
 * Listens in by standing in for the script notifier and for the named commands; both write to
 * Lines and then pass the call on, so the game still does its work.
 */
namespace Play.Tests;

/// <summary>Notes the notifications of a running game, as "name/type", and those for the scripts as "Lua name/type".</summary>
internal sealed class Wiretap : ScriptNotifier
{
    public Wiretap(params string[] commands)
    {
        Services.Set<ScriptNotifier>(this);
        // A Tap is registered by its type and gets no reference, so it finds the list through this
        // entry.
        Services.Set(this);
        foreach (string name in commands)
        {
            AppFacade.Instance.RemoveCommand(name);
            AppFacade.Instance.RegisterCommand(name, typeof(Tap));
        }
    }

    public List<string> Lines { get; } = [];

    public override void Send(params object?[] arguments)
    {
        Lines.Add($"Lua {arguments[0]}/{arguments.ElementAtOrDefault(2)}".TrimEnd('/'));
        base.Send(arguments);
    }

    private sealed class Tap : SimpleCommand
    {
        public override void Execute(INotification notification)
        {
            Services.Find<Wiretap>()!.Lines.Add($"{notification.Name}/{notification.Type}");
            // "Map" leads to the class MapCommand, which is created anew for each call.
            var real = Array.Find(StartUpLists.Commands, entry => entry.Class.Name == notification.Name + "Command")!.Class;
            ((ICommand)Activator.CreateInstance(real)!).Execute(notification);
        }
    }
}
