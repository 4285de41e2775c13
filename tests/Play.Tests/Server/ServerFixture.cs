using message;
using Server;

namespace Play.Tests.Servers;

/// <summary>A server on a clock and in a folder of the test's own. It closes the clients that it has handed out.</summary>
public abstract class ServerFixture : IDisposable
{
    private readonly List<ScriptedClient> _clients = [];
    private readonly List<string> _reported = [];
    private LocalServer? _server;

    protected string Folder { get; } = Directory.CreateTempSubdirectory("lantern-server-").FullName;

    protected ManualClock Clock { get; } = new();

    protected LocalServer Server => _server ?? Start(options => options);

    public void Dispose()
    {
        _server?.Dispose();
        _clients.ForEach(client => client.Dispose());
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
        Assert.Empty(_reported);
    }

    /// <summary>In place of the one that runs, if any.</summary>
    protected LocalServer Start(Func<ServerOptions, ServerOptions> change)
    {
        _server?.Dispose();
        return _server = new LocalServer(change(ServerOptions.ForTests(Folder) with { ContentFolder = ContentBuilder.Repository.Package, Clock = Clock, Report = _reported.Add }));
    }

    protected async Task<ScriptedClient> DialGatewayAsync(bool switchKeyOn = true) =>
        Keep(await ScriptedClient.ConnectAsync(Server.GatewayPort, switchKeyOn));

    protected async Task<ScriptedClient> LogInAsync(string account) =>
        Keep((await ScriptedClient.AtGatewayAsync(Server.LoginPort, account)).Client);

    /// <summary>With a new character that is named like the account.</summary>
    protected async Task<(ScriptedClient Client, XPlayerBasicInfo Character)> EnterGameAsync(string account)
    {
        var client = await LogInAsync(account);
        var data = await client.EnterGameAsync((await client.CreateAsync(account)).characterInfo!.characterGUID);
        return (client, data.OfType<S2C_CharacterBasicInfo>().Single().basicInfo!);
    }

    protected void Pass(TimeSpan time)
    {
        Clock.Advance(time);
        Server.Switches.Sweep();
    }

    private ScriptedClient Keep(ScriptedClient client)
    {
        _clients.Add(client);
        return client;
    }
}
