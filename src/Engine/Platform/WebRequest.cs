/*
 * Fetches the bytes at a web or file address and reports the end through Finish, with null for
 * success or a message for failure. Get and Post both lead to Start, which reads a file before it
 * returns but hands a web address to a background task. There Send waits for the headers and
 * Receive gathers the body, both under the one cancellation source that Dispose also triggers.
 */
using System.Text;

namespace Engine.Platform;

/// <summary>
/// A request that ends by itself, without the frame loop. Failures give <see cref="Operation.Error"/>, never an exception.
/// File addresses (see <see cref="Folders.ToPath"/>) are read inside the call.
/// </summary>
public sealed class WebRequest : Operation, IDisposable
{
    /// <summary>How long the other side may stay silent; a long download that keeps flowing has no limit.</summary>
    public static readonly TimeSpan DefaultPatience = TimeSpan.FromSeconds(15);

    /// <summary>
    /// Shared by all requests. Its own timeout is off because that would be one fixed limit for
    /// everybody; each request's patience works through _end instead.
    /// </summary>
    private static readonly HttpClient Client = WebClients.Create(Timeout.InfiniteTimeSpan);

    private readonly CancellationTokenSource _end = new();

    private WebRequest(string address) => Address = address;

    public string Address { get; }

    /// <summary>0 when no server has answered.</summary>
    public int Status { get; private set; }

    /// <summary>Empty until it is done, and after a failure.</summary>
    public byte[] Bytes { get; private set; } = [];

    /// <summary>
    /// Decoded anew on each call. GetString keeps a byte order mark, so it is trimmed here.
    /// </summary>
    public string Text => Encoding.UTF8.GetString(Bytes).TrimStart('\uFEFF');

    public long BytesReceived { get; private set; }

    public static WebRequest Get(string address, IEnumerable<KeyValuePair<string, string>>? headers = null, TimeSpan? patience = null) =>
        new WebRequest(address).Start(null, headers, patience);

    public static WebRequest Post(
        string address,
        IEnumerable<KeyValuePair<string, string>> form,
        IEnumerable<KeyValuePair<string, string>>? headers = null,
        TimeSpan? patience = null) => new WebRequest(address).Start(new FormUrlEncodedContent(form), headers, patience);

    /// <summary>Whether it is a whole http or https address.</summary>
    public static bool IsWebAddress(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https";

    /// <summary>Gives up a request that is still running.</summary>
    public void Dispose() => _end.Cancel();

    private WebRequest Start(HttpContent? body, IEnumerable<KeyValuePair<string, string>>? headers, TimeSpan? patience)
    {
        if (!IsWebAddress(Address))
        {
            Finish(ReadFile());
            return this;
        }

        var message = new HttpRequestMessage(body is null ? HttpMethod.Get : HttpMethod.Post, Address) { Content = body };
        foreach (var (name, value) in headers ?? [])
        {
            message.Headers.TryAddWithoutValidation(name, value);
        }

        // Finish runs on a pool thread here, but inside the call for a file.
        _ = Task.Run(async () => Finish(await Send(message, patience ?? DefaultPatience)));
        return this;
    }

    private string? ReadFile()
    {
        try
        {
            string path = Folders.ToPath(Address);
            if (!Path.IsPathFullyQualified(path))
            {
                return "This is neither a web address nor a file's.";
            }

            Bytes = File.ReadAllBytes(path);
            BytesReceived = Bytes.Length;
            return null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return exception.Message;
        }
    }

    private async Task<string?> Send(HttpRequestMessage message, TimeSpan patience)
    {
        try
        {
            // Starts the patience for the connection and headers; Receive restarts it after each
            // piece. With 15 seconds, a body that sends something every 10 seconds may take
            // minutes, while 15 silent seconds end it.
            _end.CancelAfter(patience);
            // Returning at the headers leaves the body to Receive. Otherwise SendAsync would
            // buffer it all, under a single span of patience.
            using var response = await Client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, _end.Token);
            Status = (int)response.StatusCode;
            if (Status >= 400)
            {
                return $"{Status} {response.ReasonPhrase}";
            }

            // Assigned only once the whole body is in, so a broken download leaves Bytes empty.
            Bytes = await Receive(response.Content, patience);
            return null;
        }
        catch (Exception exception)
        {
            // Catches everything, because nobody awaits the task: an escaping exception would be
            // lost and Finish would never run.
            return exception is OperationCanceledException ? "The request timed out or was given up." : exception.Message;
        }
        finally
        {
            message.Dispose();
        }
    }

    private async Task<byte[]> Receive(HttpContent content, TimeSpan patience)
    {
        var received = new MemoryStream();
        var buffer = new byte[64 * 1024];
        await using var stream = await content.ReadAsStreamAsync(_end.Token);
        while (await stream.ReadAsync(buffer, _end.Token) is > 0 and var count)
        {
            received.Write(buffer, 0, count);
            BytesReceived = received.Length;
            // 65,536 of 262,144 bytes give 0.25. Without a stated length it stays 0.
            Progress = content.Headers.ContentLength is > 0 and long total ? (float)BytesReceived / total : 0;
            _end.CancelAfter(patience);
        }

        return received.ToArray();
    }
}
