/*
 * Forwards "ClearParticleSystem" to the manager, which empties its registries and reports zero
 * counts. The add and remove types are accepted without effect, and other types are logged as
 * errors.
 */
namespace Client.Presentation;

public sealed class ParticleSystemCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        switch (notification.Type)
        {
            case "AddParticleSystem" or "RemoveParticleSystem":
                break;
            case "ClearParticleSystem":
                ManagerUtil.ParticleSystemManager?.ClearParticleSystem();
                break;
            default:
                LogManager.LogError("Invalid command type: " + notification.Type);
                break;
        }
    }
}
