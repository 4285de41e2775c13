/*
 * Checks which effects and shaders the quality level switches on, given the number of running
 * particle emitters and the graphics version of the device. Each test stores a level through
 * Start, which then creates the managers, builds nodes with the controllers under test, and moves
 * to another level through SetGameQuality. The outcome is read from node activity, shader names
 * and a shader keyword.
 */
using Client.Entities;
using Client.Presentation;
using Client.Resources;
using ContentBuilder;
using Engine.Content;
using Engine.Effects;
using Engine.Platform;
using Engine.Rendering;

namespace Client.Tests.Presentation;

public sealed class QualityControllerTests : IDisposable
{
    private readonly TestClient _client = new();

    /// <summary>
    /// Looks the manager up at each use, so it is valid only after Start has created it.
    /// </summary>
    private static QualityManager Levels => ManagerUtil.QualityManager!;

    public void Dispose() => _client.Dispose();

    /// <summary>
    /// The rows stand on both sides of each limit: at MEDIUM 98 emitters still leave room for a
    /// model's effect and 99 do not; at HIGH the step lies between 147 and 148. The scene's effect
    /// ignores the count.
    /// </summary>
    [Theory]
    [InlineData(GameQuality.LOW, 0, false, false)]
    [InlineData(GameQuality.MEDIUM, 98, true, true)]
    [InlineData(GameQuality.MEDIUM, 99, false, true)]
    [InlineData(GameQuality.HIGH, 147, true, true)]
    [InlineData(GameQuality.HIGH, 148, false, true)]
    public void A_models_effects_need_room_in_the_budget_and_a_scenes_only_the_level(GameQuality level, int running, bool onModel, bool inScene)
    {
        // Begins at a different level from the one under test, so that SetGameQuality below is a
        // real change.
        Start(level == GameQuality.LOW ? GameQuality.HIGH : GameQuality.LOW);
        var (modelEffect, sceneEffect, crowd) = (new Node(), new Node(), new Node());
        new Node().Add(new ModelEffectController { ModelEffectGOs = [modelEffect] });
        new Node().Add(new SceneEffectController { SceneEffectGOs = [sceneEffect] });
        for (int i = 0; i < running; i++)
        {
            new Node("Puff", crowd).AddComponent<ParticleEmitter>();
        }

        crowd.AddComponent<ParticleSystemMonitor>();
        Levels.SetGameQuality((int)level);
        Assert.Equal((onModel, inScene), (modelEffect.ActiveSelf, sceneEffect.ActiveSelf));
    }

    [Theory]
    [InlineData("OpenGL ES 3.0", "Terrain/Bumped", true)]
    [InlineData("OpenGL ES 2.0", "Terrain/Diffuse", false)]
    public void Normals_are_mapped_at_the_highest_level_and_on_terrain_only_where_the_device_can(string graphics, string terrainShader, bool mapped)
    {
        // The graphics version is set before the managers and controllers exist, so whatever they
        // read of it is already this one.
        Device.Current.Graphics = Device.Current.Graphics with { Version = graphics };
        Start(GameQuality.MEDIUM);
        var content = new ContentFolder(Repository.Content);
        // The shaders are registered under their own names before the controllers are added,
        // because the controllers replace the material's first shader, Kit/Palette, with one of
        // these.
        foreach (string file in (string[])["Diffuse", "BumpedDiffuse", "TerrainDiffuse", "TerrainBumped"])
        {
            var shader = content.Load<Shader>($"bundles/Shader/Shader/{file}.shader");
            ProxyUtil.ShaderProxy!.AddShader(shader.Name, shader);
        }

        var (model, terrain) = (Governed<ModelNormalController>(), Governed<SceneNormalController>());
        _client.Host.Step();
        // At MEDIUM the terrain's shader already depends on the device, but the keyword stays off
        // until the level is HIGH.
        Assert.Equal(("Mobile/Diffuse", terrainShader, false), (model.Shader.Name, terrain.Shader.Name, terrain.IsKeywordEnabled("ENABLE_NORMAL")));

        Levels.SetGameQuality((int)GameQuality.HIGH);
        Assert.Equal(("Mobile/Bumped Diffuse", mapped), (model.Shader.Name, terrain.IsKeywordEnabled("ENABLE_NORMAL")));
    }

    private static Material Governed<T>() where T : Component, new()
    {
        var renderer = new Node().Add(new MeshRenderer { SharedMaterial = new Material("Kit/Palette") });
        renderer.Node.AddComponent<T>();
        return renderer.Material;
    }

    /// <summary>
    /// The level goes into the preferences first, because the quality manager starts from the
    /// stored value.
    /// </summary>
    private void Start(GameQuality level)
    {
        Preferences.SetInt(SettingConst.GAME_QUALITY, (int)level);
        _client.With(typeof(QualityManager), typeof(ParticleSystemManager), typeof(MySceneManager), typeof(ShaderProxy), typeof(MasterProxy));
    }
}
