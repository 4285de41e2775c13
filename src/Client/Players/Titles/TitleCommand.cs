namespace Client.Players;

/// <summary>The body of "UpdateTitle". The resource is "group/name", and null for title 0.</summary>
public record struct ReleaseTitleVO(int TargetID, int TitleID, string? TitleResource, string? TitleText);

public sealed class TitleCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        if (notification.Type == "CheckAndRemoveTitlePrefab")
        {
            ProxyUtil.TitleProxy?.CheckAndRemoveTitlePrefab();
        }
        else
        {
            LogManager.LogAlertDebug($"Invalid CommandType: {notification.Type}");
        }
    }
}
