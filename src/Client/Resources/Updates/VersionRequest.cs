using Engine.Content;
using Engine.Platform;

namespace Client.Resources;

/// <summary>Asks the game centre for the current version and judges the answer. Null means that start-up has stopped at a prompt.</summary>
internal static class VersionRequest
{
    private const int ServerFailed = VersionCommonConst.download_file_failed;
    private const int DeviceFailed = VersionCommonConst.cache_data_error;

    public static GameVersion? Ask()
    {
        string address = GameCenterAddress();
        LogManager.LogDebug("gameCenterURL:" + address);
        try
        {
            return Read(GameCenter.GetClientUrl(address, AppConst.Platform, AppConst.AppVersion), address);
        }
        catch (Exception exception)
        {
            StartUpScreen.Fail("gameVersion. " + exception.Message, ServerFailed, " 502");
            return null;
        }
    }

    /// <summary>Whether to compare the lists. A higher first number asks for a new application; the second never counts.</summary>
    public static bool? NeedsUpdate(GameVersion offer)
    {
        string? remoteText = offer.clientVersion;
        string? currentText = DataFolder.ReadInstalledVersion();
        var (remote, current) = (ContentVersion.Parse(remoteText), ContentVersion.Parse(currentText));
        (string Cause, int Text, string Code)? fault =
            currentText is null ? ("The file is not existed. perisistentDataVersionPath:" + DataFolder.InstalledVersion, DeviceFailed, "")
            : string.IsNullOrEmpty(remoteText) ? ("_clientVersion is null or empty.", ServerFailed, " 1")
            : currentText.Length == 0 ? ("curVersion is null or empty.", DeviceFailed, " 2")
            : remote is null ? ("remoteVersionArgs.Length != 3", ServerFailed, " 3")
            : current is null ? ("curVersionArgs.Length != 3", DeviceFailed, " 4")
            : null;
        if (fault is var (cause, text, code))
        {
            StartUpScreen.Fail(cause, text, code);
            return null;
        }

        if (remote?.First > current?.First)
        {
            LogManager.LogAlertDebug($"remoteFirstVersion > curFirstVersion. _clientVersion:{remoteText} curVersion:{currentText}");
            StartUpScreen.Prompt(StartUpScreen.Text(VersionCommonConst.hard_update), () => DownApp(offer.downloadAppUrl), Application.Quit);
            return null;
        }

        if (current?.Third > remote?.Third)
        {
            LogManager.LogAlertDebug($"curThirdVersion > remoteThirdVersion. _clientVersion:{remoteText} curVersion:{currentText}");
            return false;
        }

        return true;
    }

    private static string GameCenterAddress()
    {
        if (AppConst.DefaultNet is not (GameConst.INTERNET or GameConst.INTERNAL_NET))
        {
            LogManager.LogError("invalid DefaultNet:" + AppConst.DefaultNet);
        }

        return AppConst.DefaultNet == GameConst.INTERNAL_NET ? AppConst.InternalNetGameCenterURL : AppConst.InternetGameCenterURL;
    }

    private static GameVersion? Read(string? answer, string address)
    {
        if (answer is null)
        {
            StartUpScreen.Fail(
                $"gameVersionStr is null. gameCenterURL:{address} AppConst.Platform:{AppConst.Platform} AppConst.AppVersion:{AppConst.AppVersion}",
                ServerFailed,
                " 492");
            return null;
        }

        if (Json.Read<GameVersion>(answer) is not { } offer)
        {
            StartUpScreen.Fail("gameVersion is null. clientURL:" + answer, ServerFailed, " 493");
            return null;
        }

        LogManager.LogDebug("_clientVersion:" + offer.clientVersion);
        LogManager.LogDebug($"_updateResUrl:{offer.clientPath}/");
        LogManager.LogDebug("_downAppURL:" + offer.downloadAppUrl);
        return offer;
    }

    private static void DownApp(string? address)
    {
        if (string.IsNullOrEmpty(address))
        {
            LogManager.LogError("DownApp failed. _downAppURL is null or empty.");
            Application.Quit();
        }
        else
        {
            Device.Current.OpenUrl(address);
        }
    }
}
