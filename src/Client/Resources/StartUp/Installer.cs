namespace Client.Resources;

/// <summary>
/// Makes the persistent folder agree with the package, and tells the resource manager which files it reads in place.
/// Extraction wipes the folder and rebuilds it; verification restores what it lacks.
/// </summary>
internal abstract class Installer(GameManager game, ResourceManager resources)
{
    protected GameManager Game => game;

    protected ResourceManager Resources => resources;

    protected ListWriter List => game.ListWriter;

    public static void FailForMissingVersion(string code) => StartUpScreen.Fail(
        "The file is not existed. internalDataVersionPath:" + DataFolder.Packaged(GameConst.DATA_VERSION),
        VersionCommonConst.data_version_not_existed,
        code);

    public abstract IEnumerator<Wait> OnExtractRes();

    public abstract IEnumerator<Wait> OnVerifyRes();

    protected static void FailForMissingList() => StartUpScreen.Fail(
        "The file is not existed. internalFilesPath:" + DataFolder.Packaged(GameConst.FILES_NAME), VersionCommonConst.files_not_existed);

    protected void RegisterAndList(IEnumerable<MyAsset> files)
    {
        foreach (var file in files.Where(file => !file.IsCopiedOut))
        {
            resources.AddStreamAsset(file.Name, file);
            List.Write(file);
        }
    }

    /// <summary>Registers what is in order. Missing are new or changed lines, and copied-out files that are gone or differ.</summary>
    protected List<MyAsset> FindMissing(FileList packaged, FileList installed)
    {
        List<MyAsset> missing = [];
        foreach (var file in packaged.Files)
        {
            if (!installed.Contains(file) || (file.IsCopiedOut && !DataFolder.Holds(file)))
            {
                missing.Add(file);
            }
            else if (!file.IsCopiedOut)
            {
                resources.AddStreamAsset(file.Name, file);
            }
        }

        return missing;
    }

    /// <summary>Begins the new installed list with the old one's lines, except those that are about to be written again.</summary>
    protected void ReopenList(FileList installed, List<MyAsset> missing)
    {
        List.Open(DataFolder.InstalledList);
        List.Write(installed.Files.ExceptBy(missing.Select(file => file.File), file => file.File));
    }

    protected void CloseList()
    {
        List.Dispose();
        List.Publish();
    }
}
