/*
 * Serves an installation's version answer and files over bare HTTP on a loopback port, one request
 * per connection. The constructor starts the listener and an accept loop, and each accepted socket
 * runs in its own Serve task, so held requests do not block others. Answers to .upk paths wait on
 * one shared gate until LetFilesThrough opens it, while the version, file list and other files are
 * answered at once. Wrong replaces the answer to a single request.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Engine.Content;
using Protocol;

namespace Play.Tests.Resources;

/// <summary>A game centre with bad manners: it holds bundles back until it is told otherwise, and may answer one request wrongly.</summary>
internal sealed class UnreliableCentre : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly TaskCompletionSource _gate = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly Installation _game;

    public UnreliableCentre(Installation game)
    {
        _game = game;
        // Port 0 lets the system choose a free port, so Url names the real one only once the
        // listener has started.
        _listener.Start();
        _ = Task.Run(Accept);
    }

    public string Url => $"http://{_listener.LocalEndpoint}";

    /// <summary>"version" or a file's name, and the text to answer with; null stands for status 404.</summary>
    public (string Request, string? Answer) Wrong { get; init; }

    public void LetFilesThrough() => _gate.SetResult();

    public void Dispose() => _listener.Dispose();

    private async Task Accept()
    {
        while (true)
        {
            _ = Serve(await _listener.AcceptSocketAsync());
        }
    }

    private async Task Serve(Socket socket)
    {
        await using var stream = new NetworkStream(socket, ownsSocket: true);
        using var reader = new StreamReader(stream);
        // "GET /files.txt?x=1 HTTP/1.1" yields "/files.txt", as the split at '?' drops the query.
        string path = (await reader.ReadLineAsync())!.Split(' ', '?')[1];
        // Reads the headers away up to the blank line that ends them.
        while (await reader.ReadLineAsync() is [_, ..])
        {
        }

        await (path.EndsWith(".upk") ? _gate.Task : Task.CompletedTask);
        byte[]? body = path.StartsWith(RequestSignature.VersionPath) ? Version() : FileOf(path[1..]);
        string status = body is null ? "404 Not Found" : "200 OK";
        string head = $"HTTP/1.1 {status}\r\nContent-Length: {body?.Length ?? 0}\r\nConnection: close\r\n\r\n";
        await stream.WriteAsync(Encoding.ASCII.GetBytes(head));
        // A null body converts to an empty buffer, so a 404 sends its head alone.
        await stream.WriteAsync(body);
    }

    private byte[]? Version()
    {
        var offer = new GameVersion { clientVersion = "1.0.99", clientPath = Url };
        string? text = Wrong.Request == "version" ? Wrong.Answer : Json.Write(offer);
        // Scrambled with the table from the installation's own build settings, a wrong text
        // included, so that it fails for its content and not for its encoding.
        var scramble = new StringScramble(BuildSettings.Load(Path.Combine(_game.Data, BuildSettings.FileName)).ScrambleTable);
        return text is null ? null : Encoding.UTF8.GetBytes(scramble.Encrypt(text));
    }

    private byte[]? FileOf(string name) =>
        Wrong.Request != name ? File.ReadAllBytes(_game.Served(name)) : Wrong.Answer is null ? null : Encoding.UTF8.GetBytes(Wrong.Answer);
}
