/*
 * Gives the client its one facade, created through a service slot, and starts the program by
 * sending the start-up notification to the command registered during initialisation.
 */
namespace Framwork.Patterns;

public sealed class AppFacade : Facade
{
    private AppFacade()
    {
    }

    public static new AppFacade Instance => Services.Get<Slot>().Facade;

    /// <summary>From <see cref="StartUp"/> on.</summary>
    public bool IsRunning { get; private set; }

    public void StartUp()
    {
        // Set before sending, so that start-up commands already see a running client.
        IsRunning = true;
        SendNotification(NotiConst.START_UP, null, "Init");
    }

    protected override void InitFacade()
    {
        base.InitFacade();
        RegisterCommand(NotiConst.START_UP, typeof(StartUpCommand));
    }

    private sealed class Slot
    {
        public AppFacade Facade { get; } = new();
    }
}
