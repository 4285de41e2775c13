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

        _updateBatteryTimer = TimerUtil.Every(UPDATE_BATTERY_INTERVAL, (_, _) => UpdateBatteryCapacity());
    }

    /// <summary>0 to 1; 0 also when the device cannot tell.</summary>
    public float GetBatteryCapacity() => MathF.Max(0, Device.Current.Battery);

    public void UpdateBatteryCapacity()
    {
        BatteryCapacity = GetBatteryCapacity();
        AppFacade.Instance.SendNotificationToLua("UpdateBatteryCapacity", BatteryCapacity);
    }

    public void Dtor() => TimerUtil.Remove(ref _updateBatteryTimer);
}
