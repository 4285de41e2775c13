using System.Globalization;
using Engine.Platform;

namespace Client.Resources;

/// <summary>The files that the game centre has pointed to, as one check sees them: a time stamp in each address defeats caches.</summary>
internal sealed class ResourceServer(string? clientPath)
{
    private readonly string _curDataTime = Time.Clock.GetLocalNow().ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture);

    public string AddressOf(string name) =>
        $"{clientPath}/{string.Join('/', name.Split('/').Select(Uri.EscapeDataString))}?v={_curDataTime}";

    /// <summary>Hands on the list, or ends start-up. An error page that comes with status 200 has no valid line.</summary>
    public IEnumerator<Wait> FetchList(Action<FileList> onFetched) => Fetch(GameConst.FILES_NAME, " 5", request =>
    {
        FileList? list = null;
        if (new StorageStep("OnUpdateResource. ", " 8", " 81").Try(() => list = FileList.ReadForeign(request.Bytes)))
        {
            if (list is { Files.Count: > 0 })
            {
                onFetched(list);
            }
            else
            {
                OnUpdateFailed("The answer is no file list.", request.Address, " 5");
            }
        }
    });

    /// <summary>Makes the server's version the installed one, or ends start-up.</summary>
    public IEnumerator<Wait> AdoptVersion(string code, StorageStep saving, Action then) => Fetch(GameConst.DATA_VERSION, code, request =>
    {
        if (ContentVersion.Parse(request.Text) is null)
        {
            OnUpdateFailed("The answer is no version.", request.Address, code);
        }
        else if (saving.Try(() => WholeFile.Write(DataFolder.InstalledVersion, request.Bytes)))
        {
            then();
        }
    });

    private static void OnUpdateFailed(string error, string address, string code) =>
        StartUpScreen.Fail($"更新失败!>{error} {address}", VersionCommonConst.download_file_failed, code);

    private IEnumerator<Wait> Fetch(string name, string code, Action<WebRequest> onAnswer)
    {
        string address = AddressOf(name);
        LogManager.LogDebug("LoadUpdate---->>>" + address);
        if (!WebRequest.IsWebAddress(address))
        {
            OnUpdateFailed("Only http and https addresses are opened.", address, code);
            yield break;
        }

        using var request = WebRequest.Get(address);
        yield return request;
        if (request.Error is { } error)
        {
            OnUpdateFailed(error, address, code);
        }
        else
        {
            onAnswer(request);
        }
    }
}
