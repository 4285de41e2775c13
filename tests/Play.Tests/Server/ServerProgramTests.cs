/*
 * Runs the real server program as a process of its own, kills it right after it has confirmed a
 * new character, and looks for that character with the fixture's server on the same folder.
 */
using System.Diagnostics;
using System.Text.RegularExpressions;
using message;
using Server;

namespace Play.Tests.Servers;

public sealed class ServerProgramTests : ServerFixture
{
    [Fact]
    public async Task What_the_program_has_confirmed_survives_its_being_killed()
    {
        string[] arguments = [typeof(LocalServer).Assembly.Location, "--data", Folder, "--login-port", "0", "--gateway-port", "0"];
        using var program = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        try
        {
            // The program names its ports in its first line; port 0 had left the choice to the
            // system.
            string? line = await program.StandardOutput.ReadLineAsync().WaitAsync(HeadlessHost.Patience);
            int port = int.Parse(Regex.Match(line!, @"^Listening on 127\.0\.0\.1: login (\d+), gateway \d+$").Groups[1].Value);
            using var ann = (await ScriptedClient.AtGatewayAsync(port, "ann")).Client;
            await ann.CreateAsync("Ann");
        }
        finally
        {
            program.Kill();
            await program.WaitForExitAsync();
        }

        // Server is first used here and starts only then, so two servers never share the folder.
        var list = await (await LogInAsync("ann")).AskAsync<S2C_GetCharacterList>(new C2S_GetCharacterList());
        Assert.Equal("Ann", Assert.Single(list.characterInfo).characterName);
    }
}
