using Engine.Platform;

namespace Client.Resources;

/// <summary>Downloads a set of files, five at a time, and lists and registers each whose checksum is right.</summary>
internal sealed class DownloadRound(
    GameManager game, Action<MyAsset> register, ResourceServer server, DownloadMeter meter, Action onFailures)
{
    private static readonly StorageStep Listing = new("OnUpdateResource. ", " 10", " 101");
    private static readonly StorageStep Checking = new("", " 11", " 11");
    private static readonly StorageStep Saving = new("OnDownloadFile. ", " 2", " 21");
    private static readonly StorageStep SavingVersion = new("StartToUpdate. ", " 12", " 121");

    private readonly HashSet<string> _downloadingFiles = [];
    private readonly HashSet<string> _downloadedFiles = [];
    private int _needToDownloadFileCount;
    private int _downloadedFileCount;
    private int _failedFileCount;

    public IEnumerator<Wait> StartToUpdateFiles(List<MyAsset> kept, List<MyAsset> toFetch)
    {
        meter.StartTimer();
        if (!Listing.Try(() => BeginList(kept)))
        {
            yield break;
        }

        _needToDownloadFileCount = toFetch.Count;
        foreach (var file in toFetch)
        {
            if (!Checking.Try(() => DeleteIfWrong(file)))
            {
                yield break;
            }

            if (File.Exists(PathOf(file)))
            {
                UpdateDownloaded(file.File);
                Accept(file, downloaded: false);
                continue;
            }

            while (!CanUpdateFile())
            {
                yield return Wait.NextFrame;
            }

            LogManager.LogDebug("Begin download: " + server.AddressOf(file.Name));
            yield return Wait.NextFrame;
            game.StartRoutine(OnDownloadFile(file));
        }
    }

    public bool IsDownOK(string file) => _downloadedFiles.Contains(file);

    private static string PathOf(MyAsset file) => DataFolder.Installed(file.Name);

    private static void DeleteIfWrong(MyAsset file)
    {
        if (File.Exists(PathOf(file)) && Util.MD5file(PathOf(file)) != file.Md5)
        {
            File.Delete(PathOf(file));
        }
    }

    private bool CanUpdateFile() => _downloadingFiles.Count < GameManager.DOWNLOAD_FILE_COUNT_ONE_TIME;

    private void UpdateDownloaded(string file)
    {
        if (IsDownOK(file))
        {
            LogManager.LogAlertDebug("The file is already downloaded. file:" + file);
        }

        _downloadedFiles.Add(file);
        if (!_downloadingFiles.Remove(file))
        {
            LogManager.LogAlertDebug("The file is not downloading now. file:" + file);
        }
    }

    // The new list is in place before the first file changes, so that it never vouches for a file that is not what it says.
    private void BeginList(List<MyAsset> kept)
    {
        game.ListWriter.Open(UpdateCheck.UpdateList);
        game.ListWriter.Write(kept);
        game.ListWriter.Publish();
        kept.ForEach(register);
    }

    // A failed request leaves an empty file, which the checksum then refuses like any other wrong one.
    private IEnumerator<Wait> OnDownloadFile(MyAsset file)
    {
        _downloadingFiles.Add(PathOf(file));
        LogManager.LogDebug("OnDownloadFile. fileName:" + file.Name);
        using var request = WebRequest.Get(server.AddressOf(file.Name));
        yield return request;
        if (!Saving.Try(() => WholeFile.Write(PathOf(file), request.Bytes)))
        {
            yield break;
        }

        UpdateDownloaded(PathOf(file));
        yield return Wait.NextFrame;
        if (DataFolder.Holds(file))
        {
            Accept(file, downloaded: true);
        }
        else
        {
            LogManager.LogDebug("_failedFileCount " + ++_failedFileCount);
            LogManager.LogError($"download file failed. fileUrl:{request.Address} failedFileCount:{_failedFileCount}");
            CheckDownloadFilesDone();
        }
    }

    private void Accept(MyAsset file, bool downloaded)
    {
        if ((downloaded ? Saving : Checking).Try(() => game.ListWriter.Write(file)))
        {
            register(file);
            meter.Count(file, downloaded);
            _downloadedFileCount++;
            CheckDownloadFilesDone();
        }
    }

    private void CheckDownloadFilesDone()
    {
        meter.Show();
        LogManager.LogDebug("_downloadedFiles.Count  " + _downloadedFiles.Count);
        LogManager.LogDebug("_needToDownloadfileCount " + _needToDownloadFileCount);
        if (_downloadedFileCount + _failedFileCount == _needToDownloadFileCount)
        {
            OnDownloadFilesDone();
        }
    }

    private void OnDownloadFilesDone()
    {
        game.ListWriter.Dispose();
        meter.StopTimer();
        if (_failedFileCount > 0)
        {
            onFailures();
            return;
        }

        game.StartRoutine(server.AdoptVersion(" 7", SavingVersion, () =>
        {
            StartUpScreen.Show(VersionCommonConst.update_done, 0.99f);
            LogManager.LogDebug("资源更新完成");
            game.ResourceInited();
        }));
    }
}
