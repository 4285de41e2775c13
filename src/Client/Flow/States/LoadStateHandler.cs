namespace Client.Flow;

/// <summary>While the character's data comes in, a lost link is not restored.</summary>
public sealed class LoadStateHandler : BaseStateHandler
{
    public override void OnEnter()
    {
        LogManager.LogDebug("角色进入了加载数据状态");
        hasPopupConfirmMenu = false;
    }

    public override void OnLeave() => LogManager.LogDebug("角色离开了加载数据状态");

    public override void OnUpdate()
    {
        if (hasPopupConfirmMenu)
        {
            return;
        }

        Link?.CheckNetwork();
        if (!IsConnected)
        {
            OfferRelogin(NoInternet);
        }
    }
}
