/*
 * Checks the web service that tells a game client its version and hands out the files of its
 * package. The constructor writes a small package and the build's keys into the fixture's folder
 * before it starts the server on it. The tests then ask through the client's own GameCenter,
 * through a plain web client and through a raw socket.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Client.Resources;
using Protocol;
using Server;

namespace Play.Tests.Servers;

public sealed class GameCentreTests : ServerFixture
{
    private readonly BuildSettings _keys = BuildSettings.Generate();
    private readonly GameCentre _centre;

    public GameCentreTests()
    {
        string package = Directory.CreateDirectory(Path.Combine(Folder, "StreamingAssets")).FullName;
        _keys.Save(Path.Combine(Folder, BuildSettings.FileName));
        File.WriteAllText(Path.Combine(package, "DataVersion"), "1.0.7");
        // The list names two files: one with a space and a non-ASCII letter, and one whose path
        // leads out of the package to the keys saved above. That second file exists and is listed,
        // yet must be answered with 404, while "unlisted" exists in the package but is missing
        // here.
        File.WriteAllText(Path.Combine(package, "files.txt"), "灯 a.upk|md5|3\n../BuildSettings.json|md5|1\n");
        File.WriteAllText(Path.Combine(package, "灯 a.upk"), "abc");
        File.WriteAllText(Path.Combine(package, "unlisted"), "abc");
        _centre = Start(options => options with { CentreFolder = Folder }).Centre!;
    }

    [Fact]
    public void Only_a_client_with_the_keys_of_the_build_learns_the_version()
    {
        using var host = new HeadlessHost();
        Services.Set(_keys);
        Assert.Equal(
            $$"""{"clientVersion":"1.0.7","clientPath":"{{_centre.Url}}/res","downloadAppUrl":"","sendLog":0}""",
            GameCenter.GetClientUrl(_centre.Url, "local", "1.0.0"));

        // Only the client's keys change; the centre keeps those it was started with, so the same
        // question now yields null.
        Services.Set(BuildSettings.Generate());
        Assert.Null(GameCenter.GetClientUrl(_centre.Url, "local", "1.0.0"));
    }

    [Fact]
    public async Task A_listed_file_is_served_and_can_be_damaged_once()
    {
        using var web = new HttpClient();
        _centre.Requests = new();
        _centre.CorruptOnce("灯 a.upk");

        Assert.NotEqual("abc", await web.GetStringAsync($"{_centre.Url}/res/灯 a.upk?v=1"));
        Assert.Equal("abc", await web.GetStringAsync($"{_centre.Url}/res/灯 a.upk?v=2"));
        // The log holds decoded paths without their query, so v=1 and v=2 leave equal entries. The
        // damage is spent on the first of them.
        Assert.Equal(["/res/灯 a.upk", "/res/灯 a.upk"], _centre.Requests);
    }

    /// <summary>
    /// The cases are an existing file that is not listed, the way out of the package in plain and
    /// in percent-encoded form, an absolute path, and a listed name with a zero byte after it.
    /// </summary>
    [Theory]
    [InlineData("/res/unlisted")]
    [InlineData("/res/../BuildSettings.json")]
    [InlineData("/res/..%2FBuildSettings.json")]
    [InlineData("/res/%2e%2e%5CBuildSettings.json")]
    [InlineData("/res//etc/passwd")]
    [InlineData("/res/files.txt%00")]
    public async Task Nothing_else_is(string path)
    {
        // By hand, since a web client would tidy the path.
        using var tcp = new TcpClient();
        await tcp.ConnectAsync(IPAddress.Loopback, _centre.Port);
        await tcp.GetStream().WriteAsync(Encoding.ASCII.GetBytes($"GET {path} HTTP/1.1\r\nHost: 127.0.0.1:{_centre.Port}\r\n\r\n"));

        Assert.StartsWith("HTTP/1.1 404", await new StreamReader(tcp.GetStream()).ReadLineAsync());
    }
}
