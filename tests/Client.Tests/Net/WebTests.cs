/*
 * Runs NetworkManager's scrambling, signing and HTTP requests, the last against loopback sockets
 * on ports that the system picks. xUnit builds a new instance for each test, so TestClient and the
 * generated BuildSettings are in place before its body runs. Serve answers one request in the
 * background, and the test checks the returned text, the request that arrived or the log kept by
 * _client.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Protocol;

namespace Client.Tests.Net;

public sealed class WebTests : IDisposable
{
    private readonly TestClient _client = new();

    public WebTests() => Services.Set(BuildSettings.Generate());

    public void Dispose() => _client.Dispose();

    [Theory]
    [InlineData("")]
    [InlineData("灯")]
    [InlineData("{\"河\":\"𠮷\"}𠮷")]
    public void Unscrambling_gives_the_text_back(string text) =>
        Assert.Equal(text, NetworkManager.StringDecrypt(NetworkManager.StringEncrypt(text)));

    [Fact]
    public void The_last_unit_chooses_the_key_and_what_is_not_Base64_gives_null()
    {
        // The key has 64 characters, with its one space at index 61. '}' is 125, and 125 modulo 64
        // is 61; XOR with a space turns ab into AB. The last unit stays as it is, so a lone a
        // comes out unchanged.
        var scramble = new StringScramble(new string('#', 61) + " ##");
        Assert.Equal(Convert.ToBase64String("AB}"u8), scramble.Encrypt("ab}"));
        Assert.Equal("YQ==", scramble.Encrypt("a"));

        Assert.Null(NetworkManager.StringDecrypt("?"));
        _client.AssertLogged("StringDecrypt failed. e:");
    }

    /// <summary>
    /// HMAC-SHA-256, key first and text second. The 32 hex digits cover the first 16 bytes.
    /// </summary>
    [Fact]
    public void The_signature_is_that_of_the_second_test_case_of_RFC_4231() => Assert.StartsWith(
        "5BDCC146BF60754E6A042426089575C7",
        Convert.ToHexString(Convert.FromBase64String(NetworkManager.Signature("Jefe", "what do ya want for nothing?"))));

    /// <summary>
    /// The list item 'first' beside the named one is enough to drop the headers. In the form a
    /// space becomes + and &amp; becomes %26.
    /// </summary>
    [Theory]
    [InlineData("'', { Authorization = 'a b' }", "GET /", true)]
    [InlineData("'', { 'first', Authorization = 'a b' }", "GET /", false)]
    [InlineData("'x y&', nil", "msg=x+y%26", false)]
    public async Task A_message_makes_a_form_and_only_a_plain_table_makes_headers(string arguments, string part, bool signed)
    {
        _client.With(typeof(LuaManager));
        var (url, request) = Serve("200 OK", "fine");

        Assert.Equal("fine", LuaManager.State!.DoString($"return NetworkManager.HttpRequestForLua('{url}', {arguments})"));
        Assert.Contains(part, await request);
        Assert.Equal(signed, (await request).Contains("Authorization: a b"));
    }

    [Theory]
    [InlineData("500 Broken", "oops", "Http request ERROR:500")]
    [InlineData("200 OK", "", "Http request:data is null or empty")]
    public void A_failure_or_an_empty_reply_gives_null(string status, string body, string logged)
    {
        Assert.Null(NetworkManager.HttpRequest(Serve(status, body).Url, null, null));
        _client.AssertLogged(logged);
    }

    [Fact]
    public void A_server_that_never_answers_holds_the_caller_only_for_a_while()
    {
        // Nothing accepts here, yet the system completes the connection, so the client waits for a
        // reply until the 50 ms limit ends it.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();

        Assert.Null(NetworkManager.HttpRequestWithin(TimeSpan.FromMilliseconds(50), $"http://{silent.LocalEndpoint}/", null, null));
        _client.AssertLogged("Http request ERROR:The request timed out.");
    }

    [Fact]
    public void The_debug_log_shows_a_request_without_its_secrets()
    {
        LogManager.IsDebug = true;
        // The key holds an escaped quote; masking that stopped there would leave its tail in the
        // log.
        NetworkManager.HttpRequest(Serve("200 OK", """{"name":"ann","sessionKey":"s3\"cret"}""").Url + "?token=s3cret&page=2", null, null);

        _client.AssertLogged("?token=***&page=2");
        _client.AssertLogged("""Http request:{"name":"ann","sessionKey":"***"}""");
    }

    /// <summary>Answers one request and gives its text.</summary>
    private static (string Url, Task<string> Request) Serve(string status, string body)
    {
        var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return ($"http://{listener.LocalEndpoint}/", Task.Run(async () =>
        {
            using (listener)
            using (var peer = await listener.AcceptSocketAsync())
            {
                // Length counts characters, so the body has to be ASCII to match the bytes sent.
                string reply = $"HTTP/1.1 {status}\r\nConnection: close\r\nContent-Length: {body.Length}\r\n\r\n{body}";
                await peer.SendAsync(Encoding.UTF8.GetBytes(reply));
                // The read ends when the client closes its side.
                return await new StreamReader(new NetworkStream(peer)).ReadToEndAsync();
            }
        }));
    }
}
