/*
 * Starts the scripts once the resources are ready. It records the installed data version, asks for
 * the default views, runs the two entry scripts, sets up the network and then hands over to
 * PermanentResources, whose last step looks for the global Game.
 */
namespace Client.Resources;

/// <summary>The stage after the manifest: default views, the scripts, and what stays in memory for the whole run.</summary>
internal static class ScriptStart
{
    public static void OnResourceInitialized()
    {
        LogManager.LogDebug("Initialize OK!!!");
        InitDataVersion();
        AppFacade.Instance.SendNotification(NotiConst.DEFAULT_VIEW, null, "PushDefaultViews");
        if (ManagerUtil.LuaManager is not { } lua)
        {
            return;
        }

        lua.InitStart();
        lua.DoFile("Logic/Game");
        lua.DoFile("Logic/Net/Network");
        if (ManagerUtil.NetworkManager is { } network)
        {
            network.Init();
            // Must follow the start of the scripts, because it also passes the start-up texts to a
            // Lua manager that is already Inited.
            MetaDataManager.Instance.InitVersionCommonMetaData();
            PermanentResources.LoadPermanentRes();
        }
    }

    private static void InitDataVersion()
    {
        if (AppConst.RES_MODE == AppResMode.ASSET_BUNDLE)
        {
            // A missing version is only logged: DataVersion keeps its value and start-up goes on.
            if (DataFolder.ReadInstalledVersion() is { } version)
            {
                AppConst.DataVersion = version;
                LogManager.LogDebug("DataVer:" + version);
            }
            else
            {
                LogManager.LogError("The file is not existed. perisistentDataVersionPath:" + DataFolder.InstalledVersion);
            }
        }

        AppFacade.Instance.SendNotification(NotiConst.START_UP, null, "InitGUI");
        AppFacade.Instance.SendNotification(NotiConst.SDK, null, "PlatformInited");
    }
}
