/*
 * Checks how a renderer's look is put together from a shared material, a copy of its own and a
 * property block, and how shader texts are parsed, found by name and refused. The constructor
 * gives two balls one material, so each test can change the nearer one and see whether the other
 * is affected. Looks draws a frame and reads back the values that reached the device.
 */
using Engine.Content;
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class MaterialTests : Studio
{
    private static readonly Color Red = new(1, 0, 0);

    private readonly Material _fur;
    private readonly MeshRenderer _hit;

    public MaterialTests()
    {
        _fur = new Material(ShaderOf("Body", "color _Color #FFFFFF\nfloat _Amount 0"));
        _hit = Ball("Hit", Vector3.Forward * 5, _fur);
        Ball("Other", Vector3.Forward * 6, _fur);
    }

    [Fact]
    public void One_of_two_that_share_a_material_flashes_and_dissolves_alone_and_can_look_as_before()
    {
        // Asking for Material gives this renderer its own copy; what follows must leave _fur and
        // the other ball alone.
        var own = _hit.Material;
        own.Color = Red;
        own.EnableKeyword("BURNING");
        // Colour and keyword were set before this shader came and must carry over by name. BURNING
        // is the second declared keyword, so its bit is 1 << 1 = 2.
        own.Shader = ShaderOf("Dissolve", "color _Color #000000\nfloat _Amount 0\nkeywords WET BURNING");
        var block = new PropertyBlock();
        block.SetFloat("_Amount", 0.5f);
        _hit.SetPropertyBlock(block);
        // The renderer keeps the values as they were when the block was set, so this change must
        // not show: 0.5 is still expected.
        block.SetFloat("_Amount", 1);
        Assert.Equal([("Body", 0u, Color.White, 0f), ("Dissolve", 2u, Red, 0.5f)], Looks());
        // The block overrides the drawing without writing into the material, whose own amount
        // stays 0.
        Assert.Equal((0, false), (own.GetFloat("_Amount"), _fur.IsKeywordEnabled("BURNING")));

        _hit.SharedMaterial = _fur;
        _hit.SetPropertyBlock(null);
        Assert.Equal([("Body", 0u, Color.White, 0f), ("Body", 0u, Color.White, 0f)], Looks());

        _hit.Node.DestroyImmediate();
        Assert.Equal((false, true), (own.IsAlive(), _fur.IsAlive()));
    }

    [Fact]
    public void A_block_copies_no_material_so_that_the_shared_one_still_shows_through()
    {
        var block = new PropertyBlock();
        _hit.GetPropertyBlock(block);
        block.SetFloat("_Amount", 0.5f);
        _hit.SetPropertyBlock(block);
        // Changed after the block was set: both balls turn red, which a hidden copy of the
        // material would prevent.
        _fur.Color = Red;

        Assert.Equal([("Body", 0u, Red, 0.5f), ("Body", 0u, Red, 0f)], Looks());
    }

    [Fact]
    public void The_blend_properties_change_the_drawing_only_where_the_shader_declares_them()
    {
        _fur.SetFloat("_SrcBlend", 5);
        _fur.SetFloat("_DstBlend", 10);
        _fur.SetFloat("_ZWrite", 0);
        // The copy is taken after the three values were set on _fur and so carries them. Body
        // declares none of them and stays opaque, while Standard does and turns 5, 10 and 0 into
        // blending without depth writes.
        _hit.Material.Shader = ShaderOf("Standard", "float _SrcBlend 1\nfloat _DstBlend 0\nfloat _ZWrite 1");
        Host.Step();

        var blended = DrawState.Opaque with { Source = BlendFactor.SrcAlpha, Destination = BlendFactor.OneMinusSrcAlpha, WritesDepth = false };
        Assert.Equal([DrawState.Opaque, blended], Device.Drawn.Select(item => item.State));
    }

    [Fact]
    public void A_material_finds_its_shader_by_the_declared_name_while_that_is_loaded()
    {
        var material = new Material("Kit/Wet Stone");
        Assert.Same(Shader.Fallback, material.Shader);

        // The file is named differently on purpose: the name in the shader's first line is what
        // counts, and the existing material picks the shader up without being told.
        var shader = new ContentFolder(("Other.shader", "shader Kit/Wet Stone\nfloat _Wet 0.5\n---\n")).Load<Shader>("Other.shader");
        Assert.Equal((shader, true, 0.5f), (material.Shader, material.HasProperty("_Wet"), material.GetFloat("_Wet")));

        shader.DestroyImmediate();
        Assert.Same(Shader.Fallback, material.Shader);
    }

    [Theory]
    [InlineData("shader A\nvoid main() {}", "---")]
    [InlineData("float _A 1\n---\n", "its name")]
    [InlineData("shader A\nblend One Maybe\n---\n", "blend One Maybe")]
    [InlineData("shader A\nblend One 77\n---\n", "blend One 77")]
    [InlineData("shader A\nfloat _A much\n---\n", "float _A much")]
    [InlineData("shader A\nqueue first\n---\n", "queue first")]
    [InlineData("shader A\n---\n#include \"Gone.glsl\"", "Gone.glsl")]
    public void A_faulty_shader_is_refused_with_the_place(string text, string named)
    {
        Assert.Contains(named, Assert.Throws<FormatException>(() => Shader.Parse(text)).Message);
        // A refused text must leave no half-made shader behind under its name.
        Assert.Null(Shader.Find("A"));
    }

    [Fact]
    public void Files_that_include_each_other_go_in_once() =>
        Assert.Equal("b a", Shader.Parse("shader A\n---\n#include \"a\"", file => file == "a" ? "#include \"b\" a" : "#include \"a\"b").Source);

    /// <summary>
    /// The frame runs at once, but the items are read only when the result is enumerated, so
    /// compare it before drawing another frame.
    /// </summary>
    private IEnumerable<(string, uint, Color, float)> Looks()
    {
        Host.Step();
        return Device.Drawn.Select(item =>
            (item.Material.Shader.Name, item.Material.KeywordMask, Color.FromVector(item.ValueOf("_Color")), item.ValueOf("_Amount").X));
    }
}
