using System.Diagnostics;
using Engine.Platform;

namespace Client.Resources;

/// <summary>One download of the worker, straight into a file. Several may overlap: each has its own name and its own watch.</summary>
internal sealed class FileDownload(string url, string file, Action<NotiData> report)
{
    private static readonly HttpClient Http = WebClients.Create(WebRequest.DefaultPatience);

    private readonly Stopwatch _stopWatch = Stopwatch.StartNew();

    public async Task OnDownloadFile(CancellationToken stop)
    {
        try
        {
            LogManager.Log($"DownloadFileAsync. _currDownFile:{file} url {url}", isShowTime: false);
            await using (var source = await Http.GetStreamAsync(url, stop))
            await using (var target = File.Create(file))
            {
                await Copy(source, target, stop);
            }

            report(new NotiData(ThreadManager.UPDATE_DOWNLOAD, file));
        }
        catch (Exception exception)
        {
            if (!stop.IsCancellationRequested)
            {
                LogManager.LogError($"OnDownloadFile. _currDownFile:{file} {exception.Message}");
            }
        }
    }

    private async Task Copy(Stream source, Stream target, CancellationToken stop)
    {
        var buffer = new byte[64 * 1024];
        while (await source.ReadAsync(buffer, stop).AsTask().WaitAsync(WebRequest.DefaultPatience, stop) is > 0 and var count)
        {
            await target.WriteAsync(buffer.AsMemory(0, count), stop);
            ProgressChanged(target.Position);
        }
    }

    private void ProgressChanged(long bytesReceived) =>
        report(new NotiData(ThreadManager.UPDATE_PROGRESS, DownloadMeter.SpeedText(bytesReceived, _stopWatch.Elapsed.TotalSeconds)));
}
