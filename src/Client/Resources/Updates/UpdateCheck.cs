namespace Client.Resources;

/// <summary>Compares the server's files with the device's and has the difference downloaded. The game centre is asked only once.</summary>
internal sealed class UpdateCheck(GameManager game, ResourceManager resources)
{
    // The device keeps these for itself; a server's list that names them does not replace them by way of a download.
    private static readonly string[] Bookkeeping =
        [GameConst.FILES_NAME, GameConst.DATA_VERSION, GameManager.UPDATE_FILES_NAME, GameManager.TEMP_FILES_NAME];

    private readonly DownloadMeter _meter = new();
    private GameVersion? _offer;

    /// <summary>The list of the downloaded files that are in use.</summary>
    public static string UpdateList => DataFolder.Installed(GameManager.UPDATE_FILES_NAME);

    public IEnumerator<Wait> CheckToUpdateResource(bool showPrompt)
    {
        _offer ??= VersionRequest.Ask();
        if (_offer is null || VersionRequest.NeedsUpdate(_offer) is not { } needsUpdate)
        {
            yield break;
        }

        var installed = FileList.Read(DataFolder.InstalledList);
        var downloaded = FileList.Read(UpdateList);
        foreach (var file in installed.Files.Where(file => !resources.ContainsStreamAsset(file.Name)))
        {
            resources.AddStreamAssetImmediately(file.Name, file);
        }

        if (needsUpdate || !downloaded.Files.All(IsIntact))
        {
            var server = new ResourceServer(_offer.clientPath);
            yield return Wait.For(server.FetchList(offered => Compare(server, offered, installed, downloaded, showPrompt)));
        }
        else
        {
            Finish(downloaded.Files);
        }
    }

    // A start with updates switched off has put the package's own scripts and archives back.
    private static bool IsIntact(MyAsset file) => file.IsCopiedOut ? DataFolder.Holds(file) : File.Exists(DataFolder.Installed(file.Name));

    private void Compare(ResourceServer server, FileList offered, FileList installed, FileList downloaded, bool showPrompt)
    {
        var files = offered.Files.ExceptBy(Bookkeeping, file => file.Name).ToList();
        var kept = files.FindAll(file => downloaded.Contains(file) && IsIntact(file));
        var toFetch = files.Except(kept).Where(file => !installed.Contains(file) || (file.IsCopiedOut && !DataFolder.Holds(file)))
            .ToList();
        if (toFetch is [])
        {
            game.StartRoutine(server.AdoptVersion(" 6", new("StartToUpdate. ", " 9", " 91"), () => Finish(kept)));
            return;
        }

        _meter.Reset(toFetch.Sum(file => (double)file.Bytes));
        var round = new DownloadRound(game, Register, server, _meter, onFailures: () => game.StartRoutine(CheckToUpdateResource(false)));
        if (!showPrompt)
        {
            Start();
            return;
        }

        StartUpScreen.Prompt(StartUpScreen.Text(VersionCommonConst.check_update, _meter.TotalText), Confirm, Application.Quit);

        void Confirm()
        {
            AppFacade.Instance.SendNotification(NotiConst.PANEL, "Prompt", "ClosePanel");
            Start();
        }

        void Start() => game.StartRoutine(round.StartToUpdateFiles(kept, toFetch));
    }

    private void Finish(IEnumerable<MyAsset> downloaded)
    {
        foreach (var file in downloaded)
        {
            Register(file);
        }

        game.ResourceInited();
    }

    // A repeated round meets the files of the one before.
    private void Register(MyAsset file)
    {
        resources.TryToRemoveStreamAsset(file.Name);
        if (!resources.ContainsPersistentAsset(file.Name))
        {
            resources.AddPersistentAsset(file.Name, file);
        }
    }
}
