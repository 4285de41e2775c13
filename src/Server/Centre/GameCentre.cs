/*
 * Answers HTTP requests with a signed version notice and with files of a package. The constructor
 * loads the keys, binds the listener and starts AcceptAsync, which runs until Dispose closes the
 * listener. Each request goes through RespondAsync on a pool thread, and Answer picks the status
 * and body by the path. Requests can therefore overlap, and what they share must bear parallel
 * use.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Server;

/// <summary>The web service that tells a client which version is current, and serves that version's files.</summary>
public sealed class GameCentre : IDisposable
{
    /// <summary>
    /// Needs both slashes: AnswerFile gets what follows the prefix, and the announced clientPath is
    /// the prefix without its last slash.
    /// </summary>
    private const string FilesPath = "/res/";
    private const int PortTries = 10;

    /// <summary>
    /// Used as a set, whose values mean nothing. Removal is atomic, so of several parallel
    /// downloads just one takes the mark.
    /// </summary>
    private readonly ConcurrentDictionary<string, bool> _toCorrupt = new();
    private readonly ServerOptions _options;
    private readonly BuildSettings _keys;
    private readonly Package _package;
    private readonly HttpListener _listener;

    /// <summary>Serves <see cref="ServerOptions.CentreFolder"/> from now on.</summary>
    public GameCentre(ServerOptions options)
    {
        string content = options.CentreFolder ?? throw new ArgumentException("There is no content to serve.", nameof(options));
        _options = options;
        _keys = BuildSettings.Load(Path.Combine(content, BuildSettings.FileName));
        _package = new Package(Path.Combine(content, "StreamingAssets"));
        (_listener, Port) = Listen(options.Address, options.CentrePort);
        // Started last, because a request may arrive at once and needs the keys, the package and
        // the port. The task is not awaited, as it ends with the listener.
        _ = AcceptAsync();
    }

    /// <summary>
    /// The port that was really bound, which differs from the option when that is 0.
    /// </summary>
    public int Port { get; }

    /// <summary>The base address for a client on this machine.</summary>
    public string Url => $"http://{new IPEndPoint(IsEveryAddress(_options.Address) ? IPAddress.Loopback : _options.Address, Port)}";

    /// <summary>Announced in place of the package's own version.</summary>
    public string? ClientVersion { get; set; }

    /// <summary>Where a client is sent that is too old for an update.</summary>
    public string DownloadAppUrl { get; set; } = "";

    /// <summary>For tests: while it is set, it gets the path of each request, without the query.</summary>
    public ConcurrentQueue<string>? Requests { get; set; }

    /// <summary>For tests: the next download of the file with this listed name is damaged.</summary>
    public void CorruptOnce(string name) => _toCorrupt[name] = true;

    /// <summary>
    /// Closing makes the pending GetContextAsync throw, which is how the loop in AcceptAsync ends.
    /// </summary>
    public void Dispose() => _listener.Close();

    /// <summary>
    /// Such an address can be listened on but is no destination, so Url puts loopback in its place
    /// and Listen uses the wildcard host.
    /// </summary>
    private static bool IsEveryAddress(IPAddress address) => address.Equals(IPAddress.Any) || address.Equals(IPAddress.IPv6Any);

    // The listener cannot ask the system for a port, so one is borrowed first, and somebody else may be quicker.
    private static (HttpListener, int Port) Listen(IPAddress address, int wantedPort)
    {
        // With a wanted port of 0, failures 1 to 9 lead to another borrowed port and the tenth is
        // thrown. With a fixed port the first failure is thrown, since another try would meet the
        // same port.
        for (int tries = 1; ; tries++)
        {
            int port = wantedPort == 0 ? BorrowPort(address) : wantedPort;
            // IPEndPoint writes the brackets that a URL needs around an IPv6 address, as in
            // [::1]:8091.
            string host = IsEveryAddress(address) ? $"*:{port}" : new IPEndPoint(address, port).ToString();
            var listener = new HttpListener { Prefixes = { $"http://{host}/" } };
            try
            {
                listener.Start();
                return (listener, port);
            }
            catch (HttpListenerException) when (wantedPort == 0 && tries < PortTries)
            {
                listener.Close();
            }
        }
    }

    private static int BorrowPort(IPAddress address)
    {
        // Binding to port 0 makes the system choose a free one. The socket is released on return,
        // so that the listener can have the port, and in that gap another program may take it.
        using var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(new IPEndPoint(address, 0));
        return ((IPEndPoint)socket.LocalEndPoint!).Port;
    }

    private async Task AcceptAsync()
    {
        try
        {
            while (true)
            {
                var context = await _listener.GetContextAsync().ConfigureAwait(false);
                // Not awaited, so that a slow download does not hold up the next request.
                _ = Task.Run(() => RespondAsync(context));
            }
        }
        catch (Exception fault) when (fault is HttpListenerException or InvalidOperationException)
        {
            // The listener was closed.
        }
    }

    private async Task RespondAsync(HttpListenerContext context)
    {
        try
        {
            var (status, body) = Answer(context.Request);
            // Status and length belong to the headers, so they must be set before the first byte
            // of the body is written.
            context.Response.StatusCode = (int)status;
            context.Response.ContentLength64 = body.Length;
            await context.Response.OutputStream.WriteAsync(body);
            context.Response.Close();
        }
        catch (Exception fault) when (fault is HttpListenerException or IOException or ObjectDisposedException)
        {
            // The client has gone.
            context.Response.Abort();
        }
    }

    private (HttpStatusCode, byte[]) Answer(HttpListenerRequest request)
    {
        // Unescaped so that names match the package's list: "/res/a%20b" asks for "a b". The
        // version's signature is checked against this same unescaped path.
        string path = Uri.UnescapeDataString(request.Url?.AbsolutePath ?? "");
        Requests?.Enqueue(path);
        try
        {
            // The first arm that fits decides, so anything but GET gets 405 whatever its path.
            return path switch
            {
                _ when request.HttpMethod != "GET" => (HttpStatusCode.MethodNotAllowed, []),
                _ when path.StartsWith(RequestSignature.VersionPath, StringComparison.Ordinal) => AnswerVersion(request, path),
                _ when path.StartsWith(FilesPath, StringComparison.Ordinal) => AnswerFile(path[FilesPath.Length..]),
                _ => (HttpStatusCode.NotFound, []),
            };
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // An unreadable package costs this one request a 500, and the next one reads the disk
            // again.
            _options.Report($"The game centre cannot read its package: {fault.Message}");
            return (HttpStatusCode.InternalServerError, []);
        }
    }

    private (HttpStatusCode, byte[]) AnswerVersion(HttpListenerRequest request, string path)
    {
        // The client must send the header that both keys yield for this path. A missing header is
        // compared as empty text. The comparison's time does not tell where two values of equal
        // length differ.
        byte[] expected = Encoding.UTF8.GetBytes(RequestSignature.Header(_keys.AccessKey, _keys.SigningSecret, path));
        if (!CryptographicOperations.FixedTimeEquals(expected, Encoding.UTF8.GetBytes(request.Headers[RequestSignature.HeaderName] ?? "")))
        {
            return (HttpStatusCode.Unauthorized, "error"u8.ToArray());
        }

        // Without a public host, the client is sent back to the address at which it reached this
        // machine, which fits whichever network it came by.
        string host = _options.PublicHost is null ? request.LocalEndPoint.ToString() : $"{_options.PublicHost}:{Port}";
        string version = JsonSerializer.Serialize(new
        {
            clientVersion = ClientVersion ?? _package.Version,
            clientPath = $"http://{host}{FilesPath.TrimEnd('/')}",
            downloadAppUrl = DownloadAppUrl,
            sendLog = 0,
        });
        return (HttpStatusCode.OK, Encoding.UTF8.GetBytes(new StringScramble(_keys.ScrambleTable).Encrypt(version)));
    }

    private (HttpStatusCode, byte[]) AnswerFile(string name)
    {
        if (_package.Read(name) is not { } content)
        {
            return (HttpStatusCode.NotFound, []);
        }

        // The length is tested first, so an empty file does not use up its mark.
        if (content.Length > 0 && _toCorrupt.TryRemove(name, out _))
        {
            // Inverting every bit makes sure that the byte changes, while the length stays right:
            // of 5 bytes, the one at index 2. The array was read from disk for this request, so
            // later downloads are whole.
            content[content.Length / 2] ^= 0xFF;
        }

        return (HttpStatusCode.OK, content);
    }
}
