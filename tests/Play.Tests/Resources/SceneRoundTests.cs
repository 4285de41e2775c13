using Client.Framework;
using Client.World;
using ContentBuilder;
using Engine.Content;
using Engine.Pooling;
using Framwork.Patterns;

namespace Play.Tests.Resources;

/// <summary>The real content and the whole client, back and forth between the login, the character stage and the practice yard.</summary>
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

        for (int round = 0; round < 5; round++)
        {
            Change("ReturnToLogin", "Login");
            Change("LoginSuccess", "SelectCharacter");
        }

        Assert.Equal(afterFirst, OpenBundles());
        Assert.Equal(components, Components());
        Assert.DoesNotContain(afterFirst, name => name.StartsWith("map/"));
    }

    [Fact]
    public void Ten_changes_later_a_map_has_the_same_bundles_pools_and_particle_counts_as_at_first()
    {
        Launch.Start(Repository.Package, _home.FullName);
        AwaitScene("Login");
        Change("LoginSuccess", "SelectCharacter");
        string[] atFirst = VisitYard();
        Assert.Contains("Fx/Summons 3", atFirst);
        Assert.Contains("Monster/Golem 1", atFirst);
        Assert.Contains("systems 0/9", atFirst);

        for (int round = 0; round < 5; round++)
        {
            ManagerUtil.MySceneManager!.ChangeScene<SelectCharacterScene>(true, null, true);
            AwaitScene("SelectCharacter");
            Assert.Equal((null, 0), (Pools.Find("Fx"), ManagerUtil.ParticleSystemManager!.TotalParticleSystemCount));
            Assert.Equal(atFirst, VisitYard());
        }

        Assert.Empty(_host.Problems);
    }

    // Long enough for the opening, the partners' arrival and the end of its effects.
    private string[] VisitYard()
    {
        ManagerUtil.MySceneManager!.ChangeScene<Map>(true, new SceneData(0, "Practice"), true);
        AwaitScene("Practice");
        _host.Run(8, frame: 0.11f);
        var particles = ManagerUtil.ParticleSystemManager!;
        return
        [
            .. OpenBundles(),
            .. Scenes.FindAll<Pool>().SelectMany(pool => pool.TemplatePools).Select(kept => $"{kept.Pool.PoolName}/{kept.Template.Name} {kept.InstanceCount}").Order(),
            $"systems {particles.ActiveParticleSystemCount}/{particles.TotalParticleSystemCount}",
        ];
    }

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
        _host.Run(3, frame: 0.11f);
    }

    private sealed class Map : BasicScene
    {
        public override SceneType SceneType => SceneType.HUB;
    }
}
