using Engine.Platform;

namespace Client.Resources;

/// <summary>For a package that is read through requests: up to five copies overlap, and the last to end finishes the stage.</summary>
internal sealed class AndroidInstaller(GameManager game, ResourceManager resources) : Installer(game, resources)
{
    private const string Verifying = "OnVerifyResForAndroid. ";

    private static readonly StorageStep SavingList = new("OnExtractResForAndroid. ", " 5", " 51");
    private static readonly StorageStep Listing = new("OnExtractRes. ", " 55", " 551");
    private static readonly StorageStep Copying = new("OnLoadFileForAndroid. ", " 6", " 61");
    private static readonly StorageStep SavingVersion = new("OnExtractFileDoneForAndroid. ", " 4", " 41");
    private static readonly StorageStep SavingListCopy = new(Verifying, " 2", " 21");
    private static readonly StorageStep Relisting = new(Verifying, " 3", " 31");
    private static readonly StorageStep ListingRestored = new(Verifying, " 33", " 331");

    private int _needExtractedFileCount;
    private int _curExtractedFileCount;
    private int _curExtractingFileCount;

    public override IEnumerator<Wait> OnExtractRes()
    {
        LogManager.LogDebug("OnExtractResForAndroid. persistentDataPath:" + Util.PersistentDataPath);
        LogManager.LogDebug("OnExtractResForAndroid. appFataPath:" + Util.AppContentPath());
        if (!SavingList.Try(DataFolder.Wipe))
        {
            yield break;
        }

        using var request = Request(GameConst.FILES_NAME);
        yield return request;
        if (ReadPackagedList(request, SavingList) is { } packaged
            && Listing.Try(() => List.Open(DataFolder.InstalledList))
            && Listing.Try(() => RegisterAndList(packaged.Files)))
        {
            yield return Wait.For(CopyOut(packaged.Files));
        }
    }

    public override IEnumerator<Wait> OnVerifyRes()
    {
        LogManager.LogDebug("OnVerifyResForAndroid. persistentDataPath:" + Util.PersistentDataPath);
        LogManager.LogDebug("OnVerifyResForAndroid. appDataPath:" + Util.AppContentPath());
        if (!File.Exists(DataFolder.InstalledList))
        {
            LogManager.LogError("OnVerifyResForAndroid failed. persistentFilesPath:" + DataFolder.InstalledList);
            yield break;
        }

        using var request = Request(GameConst.FILES_NAME);
        yield return request;
        var installed = new FileList();
        if (ReadPackagedList(request, SavingListCopy) is not { } packaged
            || !Relisting.Try(() => installed = FileList.Read(DataFolder.InstalledList)))
        {
            yield break;
        }

        var missing = FindMissing(packaged, installed);
        if (missing is [])
        {
            Game.ResourceInited();
        }
        else if (Relisting.Try(() => ReopenList(installed, missing)) && ListingRestored.Try(() => RegisterAndList(missing)))
        {
            yield return Wait.For(CopyOut(missing));
        }
    }

    private static WebRequest Request(string name) => WebRequest.Get(DataFolder.Packaged(name));

    private static FileList? ReadPackagedList(WebRequest request, StorageStep step)
    {
        FileList? list = null;
        if (request.Error is null)
        {
            step.Try(() => list = FileList.ReadForeign(request.Bytes));
        }
        else
        {
            FailForMissingList();
        }

        return list;
    }

    private bool CanExtractFile() => _curExtractingFileCount < GameManager.EXTRACT_FILE_COUNT_ONE_TIME;

    private IEnumerator<Wait> CopyOut(IEnumerable<MyAsset> files)
    {
        var copiedOut = files.Where(file => file.IsCopiedOut).ToList();
        _needExtractedFileCount = copiedOut.Count;
        if (copiedOut is [])
        {
            Game.StartRoutine(OnExtractFileDoneForAndroid());
        }

        foreach (var file in copiedOut)
        {
            while (!CanExtractFile())
            {
                yield return Wait.NextFrame;
            }

            Game.StartRoutine(OnLoadFileForAndroid(file));
        }
    }

    private IEnumerator<Wait> OnLoadFileForAndroid(MyAsset file)
    {
        _curExtractingFileCount++;
        LogManager.LogDebug("正在解包文件:>" + DataFolder.Packaged(file.Name));
        using var request = Request(file.Name);
        yield return request;
        if (!Copying.Try(() => Save(file, request)))
        {
            yield break;
        }

        _curExtractingFileCount--;
        StartUpScreen.ShowCopied(++_curExtractedFileCount, _needExtractedFileCount);
        if (_curExtractedFileCount == _needExtractedFileCount)
        {
            Game.StartRoutine(OnExtractFileDoneForAndroid());
        }
    }

    private void Save(MyAsset file, WebRequest request)
    {
        WholeFile.Write(DataFolder.Installed(file.Name), request.Error is null ? request.Bytes : throw new IOException(request.Error));
        List.Write(file);
    }

    private IEnumerator<Wait> OnExtractFileDoneForAndroid()
    {
        if (!SavingVersion.Try(CloseList))
        {
            yield break;
        }

        using var request = Request(GameConst.DATA_VERSION);
        yield return request;
        if (request.Error is not null)
        {
            FailForMissingVersion(code: "0");
        }
        else if (SavingVersion.Try(() => WholeFile.Write(DataFolder.InstalledVersion, request.Bytes)))
        {
            LogManager.LogDebug(StartUpScreen.Show(VersionCommonConst.Resource_loading_completed_initializing, 1));
            Game.PackageInstalled(0, "开始启动更新资源.");
        }
    }
}
