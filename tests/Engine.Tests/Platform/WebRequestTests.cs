/*
 * Checks web requests against a plain TCP listener on the own machine, which the tests answer by
 * hand. A test starts a request, accepts its connection, lets Answer read it and write a raw HTTP
 * reply, then waits with Ended until the request is done. No test steps the host, so requests must
 * finish without frames.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Engine.Platform;
using WebRequest = Engine.Platform.WebRequest;

namespace Engine.Tests.Platform;

public sealed class WebRequestTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    /// <summary>
    /// Port 0 lets the system choose a free one, which Address then reads from the started
    /// listener.
    /// </summary>
    private readonly TcpListener _server = new(IPAddress.Loopback, 0);

    public WebRequestTests() => _server.Start();

    private string Address => $"http://{_server.LocalEndpoint}/path";

    public void Dispose()
    {
        _server.Dispose();
        _host.Dispose();
    }

    [Fact]
    public void Five_requests_run_at_once_and_end_without_a_frame()
    {
        var requests = Enumerable.Range(0, 5).Select(_ => WebRequest.Get(Address)).ToList();

        // ConvertAll accepts five connections before ForEach answers the first; with fewer
        // requests at once, accepting would block.
        requests.ConvertAll(_ => _server.AcceptTcpClient()).ForEach(client => Answer(client, "\r\n\r\n", "200 OK", "灯河"));

        Assert.All(requests, request => Assert.Equal((null, "灯河"), (Ended(request).Error, request.Text)));
    }

    [Fact]
    public void A_form_and_headers_arrive_and_a_refusing_status_gives_an_error_text()
    {
        var request = WebRequest.Post(Address, [new("name", "a b")], [new("Authorization", "key a/b=")]);

        // A form has no blank line at its end, so reading stops at its last characters instead.
        string heard = Answer(_server.AcceptTcpClient(), "name=a+b", "403 Forbidden", "page");

        Assert.Contains("Authorization: key a/b=", heard);
        Assert.Equal(("403 Forbidden", ""), (Ended(request).Error, request.Text));
    }

    [Fact]
    public void Silence_a_refused_connection_and_a_missing_file_give_error_texts()
    {
        // Taken before Stop, after which the listener no longer tells the port it had.
        string address = Address;
        Assert.Contains("timed out", Ended(WebRequest.Get(address, patience: TimeSpan.FromMilliseconds(20))).Error);

        _server.Stop();
        string[] hopeless = [address, $"file://{Folders.Persistent}/none", "", "ftp://host/a"];
        Assert.All(hopeless, wrong => Assert.NotNull(Ended(WebRequest.Get(wrong)).Error));
    }

    [Fact]
    public void The_systems_proxy_is_used_for_other_machines_only()
    {
        var usual = HttpClient.DefaultProxy;
        HttpClient.DefaultProxy = new WebProxy($"http://{_server.LocalEndpoint}");
        try
        {
            foreach (var (address, asked) in new[] { ("http://far.invalid/path", "GET http://far.invalid/path "), (Address, "GET /path ") })
            {
                var request = WebRequest.Get(address);
                // Through a proxy the request line carries the whole address, while a direct
                // request has only the path.
                Assert.StartsWith(asked, Answer(_server.AcceptTcpClient(), "\r\n\r\n", "200 OK", ""));
                Assert.Null(Ended(request).Error);
            }
        }
        finally
        {
            // The proxy is static and would otherwise reach later tests.
            HttpClient.DefaultProxy = usual;
        }
    }

    [Fact]
    public void The_inside_of_an_Android_package_is_the_streaming_folder()
    {
        Folders.Data = Folders.Persistent;
        WholeFile.Write($"{Folders.Streaming}/a%20b", "text");

        // The %20 is part of the file's name and must not be decoded; the text is there without
        // waiting.
        Assert.Equal("text", WebRequest.Get($"jar:file://{Folders.Data}!/assets/a%20b").Text);
    }

    private static WebRequest Ended(WebRequest request)
    {
        Assert.True(SpinWait.SpinUntil(() => request.IsDone, HeadlessHost.Patience));
        return request;
    }

    private static string Answer(TcpClient client, string endOfRequest, string status, string body)
    {
        using var stream = client.GetStream();
        string heard = "";
        // Read byte by byte up to the expected end, since the client keeps the connection open and
        // one more read would block.
        while (!heard.EndsWith(endOfRequest, StringComparison.Ordinal) && stream.ReadByte() is >= 0 and var next)
        {
            heard += (char)next;
        }

        // No length is sent; closing the stream on return marks the end of the body.
        stream.Write(Encoding.UTF8.GetBytes($"HTTP/1.1 {status}\r\nConnection: close\r\n\r\n{body}"));
        return heard;
    }
}
