/*
 * Carries out the wave notifications, choosing the work by the notification's type and checking
 * its body by pattern. Most types are passed straight to WaveProxy and do nothing when there is
 * none. Loading a wave file answers from the proxy's cache, or else loads, parses and caches the
 * file before calling back.
 */
using System.Text.Json;

namespace Client.World;

public sealed class WaveCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        object? body = notification.Body;
        switch (notification.Type)
        {
            // The order of the cases matters: a body that fails this pattern, by its length or by
            // the type of an id, falls to the next case of the same name, which only logs.
            case "LoadWaveFile" when body is object?[] and [int copyMetaID, int waveID, var callback]:
                // A callback of another type becomes null; the file is still loaded and cached.
                LoadWaveFile(Wave.FileName(copyMetaID, waveID), callback as Action<Wave>);
                break;
            case "LoadWaveFile":
                LogManager.LogError(body is Array ? "args.Length is not 3." : "args is null.");
                break;
            case "InitWaveData" when body is Wave wave:
                ProxyUtil.WaveProxy?.InitWaveData(wave);
                break;
            case "InitWaveData":
                LogManager.LogError("wave is null.");
                break;
            case "MonsterDead":
                ProxyUtil.WaveProxy?.MonsterDead();
                break;
            case "RemoveTriggerAreaMonster" when body is int areaIndex:
                ProxyUtil.WaveProxy?.RemoveTriggerAreaMonster(areaIndex);
                break;
            case "RemoveTriggerAreaMonster":
                LogManager.LogError("'param' is not 'int'.");
                break;
            case "ClearWaveData":
                ProxyUtil.WaveProxy?.ClearWaveData();
                break;
            default:
                LogManager.LogAlert("Invalid CommandType: " + notification.Type, "WaveCommand.Execute");
                break;
        }
    }

    /// <summary>A file that is missing or unreadable is logged, and never calls back.</summary>
    private static void LoadWaveFile(string key, Action<Wave>? loaded)
    {
        if (ProxyUtil.WaveProxy is not { } waves)
        {
            return;
        }

        // A cached wave calls back before Execute returns, a loaded one when its text arrives.
        if (waves.GetWave(key, out var cached))
        {
            loaded?.Invoke(cached);
            return;
        }

        ManagerUtil.ResourceManager?.LoadWaveData(key, text =>
        {
            if (Parse(text) is { } wave)
            {
                // Done before caching, so that a wave later taken from the cache has already been
                // through it.
                wave.ResetBattlePointsOrder(error => LogManager.LogError(error));
                waves.AddWave(key, wave);
                loaded?.Invoke(wave);
            }
        });
    }

    private static Wave? Parse(string text)
    {
        try
        {
            return Wave.Parse(text);
        }
        catch (JsonException)
        {
            LogManager.LogError("'wave' is null. Load wave data failed.");
            // The caller then neither caches nor calls back, so a later request loads the file
            // again.
            return null;
        }
    }
}
