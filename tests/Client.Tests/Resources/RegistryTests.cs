/*
 * Covers the registries of atlases, shaders and materials: what a second registration does, how
 * long entries last and what happens once their objects are destroyed. Atlases are added and
 * cleared by notifications and read through the proxy, while shaders and materials are added to
 * their proxies directly.
 */
using Client.Resources;
using Engine.Rendering;

namespace Client.Tests.Resources;

public sealed class RegistryTests : IDisposable
{
    private readonly TestClient _client =
        new TestClient().With(typeof(AtlasProxy), typeof(AtlasCommand), typeof(ShaderProxy), typeof(MaterialProxy));

    private static AtlasProxy Atlases => ProxyUtil.AtlasProxy!;

    public void Dispose() => _client.Dispose();

    [Fact]
    public void An_atlas_keeps_its_first_sprites_and_gives_the_first_that_still_exists()
    {
        Sprite[] twins = [NewSprite("knob"), NewSprite("knob")];
        AddAtlas("MainCoursesAtlas", true, twins);
        // The name is taken, so this sprite is refused and logged, and the lookups below must
        // still find the twins.
        AddAtlas("MainCoursesAtlas", true, [NewSprite("knob")]);

        Assert.Same(twins[0], Atlases.GetSprite("MainCoursesAtlas", "knob"));
        twins[0].DestroyImmediate();
        // Sprites of one name are all kept in order, and a destroyed one is passed over.
        Assert.Same(twins[1], Atlases.GetSprite("MainCoursesAtlas", "knob"));
        Assert.Equal(2, _client.Notifications.Count(sent => sent.Name == "SetJoypadSprite"));
        Faults.AssertSingle("The atlas is already existed.");
    }

    [Fact]
    public void Permanent_atlases_outlast_a_scene_and_only_shaders_and_materials_a_logout()
    {
        AddAtlas("Permanent", true, []);
        AddAtlas("Temporary", false, []);
        ProxyUtil.ShaderProxy!.AddShader("Plain", Shader.Parse("shader Plain\n---\n"));
        ProxyUtil.MaterialProxy!.AddMaterial("Grey", new Material("Plain"));

        // This clears the atlases whose second argument was false; the permanent one goes with the
        // Dispose notification further down.
        _client.Send(NotiConst.ATLAS, "ClearTempAtlas");
        Assert.Equal((true, false), (Atlases.ContainsAtlas("Permanent"), Atlases.ContainsAtlas("Temporary")));

        _client.Send(NotiConst.START_UP, "Dispose");
        Assert.False(Atlases.ContainsAtlas("Permanent"));
        Assert.NotNull(ProxyUtil.ShaderProxy.GetShader("Plain"));
        Assert.NotNull(ProxyUtil.MaterialProxy.GetMaterial("Grey"));
    }

    [Fact]
    public void A_destroyed_shader_or_material_makes_room_for_a_new_one()
    {
        var (shaders, materials) = (ProxyUtil.ShaderProxy!, ProxyUtil.MaterialProxy!);
        // The second round would log a duplicate if a destroyed object still held its name. The
        // one error expected comes from the lookup after the loop.
        for (int round = 0; round < 2; round++)
        {
            shaders.AddShader("Plain", Shader.Parse("shader Plain\n---\n"));
            materials.AddMaterial("Grey", new Material("Plain"));
            shaders.GetShader("Plain")!.DestroyImmediate();
            materials.GetMaterial("Grey")!.DestroyImmediate();
        }

        Assert.Null(materials.GetMaterial("Grey"));
        Faults.AssertSingle("Material(Grey) is not existed.");
    }

    /// <summary>
    /// The rows spoil one argument each: their number, the name, the permanence flag and the sprite
    /// array. The arguments after the error text are gathered into the body.
    /// </summary>
    [Theory]
    [InlineData("args.Length != 3", "Icons", true)]
    [InlineData("atlasName is null.", 1, true, 3)]
    [InlineData("args[1] is not bool", "Icons", 1, 3)]
    [InlineData("objs is null. atlasName:Icons", "Icons", true, 3)]
    public void A_faulty_atlas_is_refused(string error, params object[] body)
    {
        _client.Send(NotiConst.ATLAS, "AddAtlas", body);

        Faults.AssertSingle(error);
        Assert.False(Atlases.ContainsAtlas("Icons"));
    }

    private static Sprite NewSprite(string name) => new(new Texture(1, 1)) { Name = name };

    /// <summary>
    /// The body must hold name, flag and sprites in this order, as the command checks them by
    /// position.
    /// </summary>
    private void AddAtlas(string name, bool permanent, Sprite[] sprites) =>
        _client.Send(NotiConst.ATLAS, "AddAtlas", new object[] { name, permanent, sprites });
}
