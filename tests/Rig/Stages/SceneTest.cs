using Client.Entities;
using Client.Resources;
using Client.World;

namespace Fixtures;

/// <summary>A package with a login, a character stage and a town, built once for a class of tests.</summary>
public sealed class ScenePackage : IDisposable
{
    public static readonly string[] Classes = ["YuLong", "FengYu", "HuSha", "XuanLing"];

    public ScenePackage()
    {
        Array.ForEach(Classes, name => Files.Write($"bundles/Character/{name}/{name}Demo.template", "layer: 10"));
        Files.Build().ThrowIfFaulty();
    }

    public FixturePackage Files { get; } = new(
        ("bundles/Map/Login/Login.scene", "River: {}"),
        ("bundles/Map/Town/Town.scene", "Gate: {}"),
        ("bundles/Map/SelectCharacter/SelectCharacter.scene", """
            ModelContainer:
              children: { SelectCharacterContainer: {}, CreateCharacterContainer: {}, CharacterCamera: { Camera: {} } }
            """));

    public void Dispose() => Files.Dispose();
}

/// <summary>A client with the scene changer, and a resource manager on that package.</summary>
public abstract class SceneTest : ClientTest, IClassFixture<ScenePackage>
{
    protected SceneTest(ScenePackage package)
    {
        Client.With(typeof(MasterProxy), typeof(MySceneManager), typeof(ResourceManager), typeof(ResourceCommand));

        // A map waits for the hero's body.
        ProxyUtil.MasterProxy!.MasterGO = new Node("Hero") { KeepOverSceneLoads = true };
        Client.Serve(package.Files.Data);
    }

    protected static MySceneManager Changer => ManagerUtil.MySceneManager!;

    protected static ResourceManager Resources => ManagerUtil.ResourceManager!;

    protected void Enter<T>() where T : BasicScene, new()
    {
        Changer.ChangeScene<T>(false, new SceneData(1, "Town"), false);
        RunChange();
        Client.Host.Run(1);
    }

    protected void RunChange() => Assert.True(Client.Host.RunUntil(() => !Changer.IsChangingState, 60));
}
