/*
 * Starts the whole client on the real package and an empty folder and runs it until the login
 * scene is up. Each test does its checks inside Start, while the host is still alive; the folder
 * outlives the host, so a second Start finds what the first has installed.
 */
using ContentBuilder;
using Engine.Content;

namespace Play.Tests.StartUp;

/// <summary>The real content and the whole client, from the first scene to the login scene.</summary>
public sealed class StartUpRoadTests : IDisposable
{
    private readonly DirectoryInfo _home = Directory.CreateTempSubdirectory("lantern-river-");

    public void Dispose() => _home.Delete(recursive: true);

    [Fact]
    public void An_empty_folder_leads_to_the_login_scene_and_the_second_start_touches_no_installed_file()
    {
        Start(_ => Assert.NotNull(Node.Find("[RootCanvas]")));
        var installed = Installed();
        Assert.Contains(installed, file => file.Name == "lua_logic.upk");

        // Compares names and times of writing, so a file that is written again with the same
        // content is noticed too.
        Start(_ => Assert.Equal(installed, Installed()));
    }

    [Fact]
    public void What_a_released_bundle_has_brought_stays_whole_when_unused_assets_go()
    {
        Start(host =>
        {
            Loading.UnloadUnused();
            host.Run(1);

            // The bundle is no longer open, yet the meshes that came from it must still be alive.
            Assert.DoesNotContain(Bundle.Opened, bundle => bundle.Name == "map/login.upk");
            var shown = Scenes.FindAll<Engine.Rendering.MeshRenderer>();
            Assert.NotEmpty(shown);
            Assert.All(shown, renderer => Assert.True(renderer.Mesh.IsAlive()));
        });
    }

    private void Start(Action<HeadlessHost> atLogin)
    {
        using var host = new HeadlessHost();
        Assert.True(Launch.Start(Repository.Package, _home.FullName));

        bool arrived = host.RunUntil(() => Scenes.ActiveName == "Login");
        host.Run(3);

        // Problems fail the start even when the scene is reached, and the message names the scene
        // where it stopped.
        Assert.True(arrived && !host.Problems.Any(), string.Join('\n', host.Problems.Prepend($"In scene {Scenes.ActiveName}:")));
        atLogin(host);
    }

    private List<(string Name, DateTime Written)> Installed() =>
        [.. new DirectoryInfo(Path.Combine(_home.FullName, "Files/telvan")).EnumerateFiles("*", SearchOption.AllDirectories)
            .Select(file => (file.Name, file.LastWriteTimeUtc)).Order()];
}
