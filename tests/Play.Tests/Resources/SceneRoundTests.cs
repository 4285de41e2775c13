/*
 * Goes from the login to the character stage and back several times and checks that neither open
 * bundles nor live components pile up. The state after the first change is the yardstick, since by
 * then what the stage needs has been loaded once. Change sends the request, and AwaitScene steps
 * the host until the scene is active and settled.
 */
using ContentBuilder;
using Engine.Content;

namespace Play.Tests.Resources;

/// <summary>The real content and the whole client, back and forth between the login and the character stage.</summary>
public sealed class SceneRoundTests : IDisposable
{
    private readonly DirectoryInfo _home = Directory.CreateTempSubdirectory("lantern-river-");
    private readonly HeadlessHost _host = new();

    public void Dispose()
    {
        _host.Dispose();
        _home.Delete(recursive: true);
    }

    [Fact]
    public void Ten_scene_changes_later_the_same_bundles_are_loaded_and_the_same_components_live_as_after_the_first()
    {
        Launch.Start(Repository.Package, _home.FullName);
        AwaitScene("Login");
        Change("LoginSuccess", "SelectCharacter");
        string[] afterFirst = OpenBundles();
        string[] components = Components();

        // Five rounds of two changes make the ten, and end in the scene where the yardstick was
        // taken.
        for (int round = 0; round < 5; round++)
        {
            Change("ReturnToLogin", "Login");
            Change("LoginSuccess", "SelectCharacter");
        }

        Assert.Equal(afterFirst, OpenBundles());
        Assert.Equal(components, Components());
        Assert.DoesNotContain(afterFirst, name => name.StartsWith("map/"));
    }

    /// <summary>
    /// Sorted, as the order of opening doesn't matter; a bundle listed twice would still show.
    /// </summary>
    private static string[] OpenBundles() => [.. Bundle.Opened.Select(bundle => bundle.Name).Order()];

    private static string[] Components() =>
        [.. Scenes.FindAll<Component>(includeInactive: true).Select(part => $"{part.Node.Path} {part.GetType().Name}").Order()];

    private void Change(string request, string scene)
    {
        AppFacade.Instance.SendNotification(NotiConst.GAME_MAIN, null, request);
        AwaitScene(scene);
    }

    private void AwaitScene(string scene)
    {
        Assert.True(_host.RunUntil(() => Scenes.ActiveName == scene, frame: 0.11f), string.Join('\n', _host.Problems));
        // The scene is active before everything in it has settled, so three more seconds pass
        // before anything is counted.
        _host.Run(3, frame: 0.11f);
    }
}
