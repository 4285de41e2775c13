using Engine.Platform;

namespace Client.Platform;

/// <summary>Tells the scripts the battery's level, every five minutes and on request.</summary>
public sealed class BatteryInfo
{
    public const float UPDATE_BATTERY_INTERVAL = 300;

    private int _updateBatteryTimer = TimerManager.NoTimer;

    public BatteryInfo() => StartToGetBatteryInfo();

    /// <summary>The level that was last sent.</summary>
    public float BatteryCapacity { get; private set; } = 1;

    public void StartToGetBatteryInfo()
    {
        if (_updateBatteryTimer != TimerManager.NoTimer)
        {
            LogManager.LogAlertDebug("_updateBatteryTimer != -1. _updateBatteryTimer:" + _updateBatteryTimer);
            Dtor();
        }

        var timer = new TimerParam(UPDATE_BATTERY_INTERVAL, (_, _) => UpdateBatteryCapacity(), -1, needDelay: true, followTimeScale: false)
        {
            AddTimerCB = (index, _) => _updateBatteryTimer = index,
        };
        AppFacade.Instance.SendNotification(NotiConst.TIMER, timer, NotiConst.ADD_TIMER);
    }

    /// <summary>0 to 1; 0 also when the device cannot tell.</summary>
    public float GetBatteryCapacity() => MathF.Max(0, Device.Current.Battery);

    public void UpdateBatteryCapacity()
    {
        BatteryCapacity = GetBatteryCapacity();
        AppFacade.Instance.SendNotificationToLua("UpdateBatteryCapacity", BatteryCapacity);
    }

    public void Dtor()
    {
        if (_updateBatteryTimer != TimerManager.NoTimer)
        {
            AppFacade.Instance.SendNotification(NotiConst.TIMER, _updateBatteryTimer, NotiConst.REMOVE_TIMER);
            _updateBatteryTimer = TimerManager.NoTimer;
        }
    }
}
