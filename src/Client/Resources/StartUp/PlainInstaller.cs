/*
 * Puts the files of a package in place, either all of them on a first install or just those that a
 * check finds missing. Both ways open the installed list, run the files through Restore and hand
 * over to a finishing step that closes the list and tells the game to go on. The list must
 * therefore be open before Restore starts. Disk work runs inside a StorageStep, which has already
 * told the player when it answers false, so the coroutines then simply break off.
 */
using Engine.Platform;

namespace Client.Resources;

/// <summary>For a package of plain files: they are copied one after another, five to a frame.</summary>
internal sealed class PlainInstaller(GameManager game, ResourceManager resources) : Installer(game, resources)
{
    private const int FilesPerFrame = 5;
    private const float AlmostDone = 0.99f;

    /// <summary>
    /// The codes show which step failed: a full disk while copying puts 7 behind the prompt and
    /// another error 71, while work on the list gives 77 or 771.
    /// </summary>
    private static readonly StorageStep Copying = new("OnExtractRes. ", " 7", " 71");
    private static readonly StorageStep Listing = new("OnExtractRes. ", " 77", " 771");
    private static readonly StorageStep Relisting = new("OnVerifyRes. ", "", " 1");

    private static string PackagedList => DataFolder.Packaged(GameConst.FILES_NAME);

    public override IEnumerator<Wait> OnExtractRes()
    {
        LogManager.LogDebug("开始释放数据。");
        LogManager.LogDebug("数据存放目录。persistentDataPath:" + Util.PersistentDataPath);
        // The order counts, and the first failure skips the rest: the old data is wiped, the
        // packaged list is read, and only then is the new list opened for writing.
        if (!Copying.Try(DataFolder.Wipe) || ReadPackagedList(Listing) is not { } packaged || !Listing.Try(() => BeginList(packaged)))
        {
            yield break;
        }

        // The other files need no copying; BeginList has already passed the whole list to
        // RegisterAndList.
        var copiedOut = packaged.Files.Where(file => file.IsCopiedOut).ToList();
        yield return Wait.For(Restore(copiedOut, _ => Copying, then: FinishExtraction));
    }

    public override IEnumerator<Wait> OnVerifyRes()
    {
        LogManager.LogDebug($"app data path is {Util.AppContentPath()}.");
        LogManager.LogDebug($"persistent data path is {Util.PersistentDataPath}.");
        if (!File.Exists(DataFolder.InstalledList))
        {
            LogManager.LogError("OnVerifyRes failed. The file is not existed. persistentFilesPath:" + DataFolder.InstalledList);
            yield break;
        }

        var installed = new FileList();
        if (ReadPackagedList(Relisting) is not { } packaged || !Relisting.Try(() => installed = FileList.Read(DataFolder.InstalledList)))
        {
            yield break;
        }

        var missing = FindMissing(packaged, installed);
        if (missing is [])
        {
            Game.ResourceInited();
        }
        else if (Relisting.Try(() => ReopenList(installed, missing)))
        {
            // The index becomes part of the code: for the third file i is 2, so a full disk shows
            // 1 2 and another error 11 2.
            yield return Wait.For(Restore(missing, i => new("OnVerifyRes. ", $" 1 {i}", $" 11 {i}"), then: FinishVerification));
        }
    }

    /// <summary>
    /// Null when the list is missing and also when reading it throws, since Try swallows the
    /// exception and leaves the variable unset.
    /// </summary>
    private static FileList? ReadPackagedList(StorageStep step)
    {
        FileList? list = null;
        if (File.Exists(PackagedList))
        {
            step.Try(() => list = FileList.Read(PackagedList));
        }
        else
        {
            FailForMissingList();
        }

        return list;
    }

    private static Wait ShowDone()
    {
        LogManager.LogDebug(StartUpScreen.Show(VersionCommonConst.Resource_loading_completed_initializing, AlmostDone));
        return Wait.NextFrame;
    }

    private void BeginList(FileList packaged)
    {
        List.Open(DataFolder.InstalledList);
        RegisterAndList(packaged.Files);
    }

    private IEnumerator<Wait> Restore(List<MyAsset> files, Func<int, StorageStep> stepOf, Func<IEnumerator<Wait>> then)
    {
        foreach (var (index, file) in files.Index())
        {
            if (!stepOf(index).Try(() => Restore(file)))
            {
                yield break;
            }

            StartUpScreen.ShowCopied(index + 1, files.Count);
            // Pauses after files 5, 10 and so on, so 12 files take two pauses. An empty list goes
            // straight to the follow-up.
            if ((index + 1) % FilesPerFrame == 0)
            {
                yield return Wait.NextFrame;
            }
        }

        yield return Wait.For(then());
    }

    private void Restore(MyAsset file)
    {
        if (file.IsCopiedOut)
        {
            DataFolder.CopyOut(file.Name);
        }
        else
        {
            Resources.AddStreamAsset(file.Name, file);
        }

        // Written only after the file is in place, so a copy that throws leaves no entry for it.
        List.Write(file);
    }

    private IEnumerator<Wait> FinishExtraction()
    {
        string version = DataFolder.Packaged(GameConst.DATA_VERSION);
        if (!Copying.Try(CloseList))
        {
            yield break;
        }

        if (!File.Exists(version))
        {
            // The list is closed first and the version is written last, so an extraction that
            // broke off earlier has not written it.
            FailForMissingVersion(code: "0");
        }
        else if (Copying.Try(() => WholeFile.Write(DataFolder.InstalledVersion, File.ReadAllBytes(version))))
        {
            yield return ShowDone();
            Game.PackageInstalled(AlmostDone, "开始启动更新资源");
        }
    }

    private IEnumerator<Wait> FinishVerification()
    {
        if (Relisting.Try(CloseList))
        {
            yield return ShowDone();
            Game.ResourceInited();
        }
    }
}
