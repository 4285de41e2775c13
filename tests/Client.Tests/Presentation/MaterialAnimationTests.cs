/*
 * Runs material effects and rotators on a headless host and reads back what they leave on
 * materials, property blocks and transforms. Each test puts components on fresh nodes, lets _host
 * play a stretch of simulated time, and compares the result with speed times time. Time passes
 * only through _host, so the frame length passed to Run decides how coarse a result may be.
 * Several tests also look at _shared, which must keep a zero offset while a renderer's own copy
 * moves.
 */
using Client.Presentation;
using ContentBuilder;
using Engine.Content;
using Engine.Rendering;

namespace Client.Tests.Presentation;

public sealed class MaterialAnimationTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly Material _shared = new(Load("Rimlight"));

    public void Dispose() => _host.Dispose();

    [Fact]
    public void A_texture_scrolls_on_its_own_material_for_the_time_given_and_stays_where_it_stopped()
    {
        var renderer = new Node().Add(new MeshRenderer { SharedMaterial = _shared });
        var controller = new Node().Add(new UVAnimationController { playObj = renderer.Node });
        List<float> ends = [];

        // At 0.6 a second for 2 seconds the texture travels 1.2, and 0.2 is what remains after the
        // whole turn. The run lasts 5 seconds, so a scroll that did not stop in time would miss
        // that value.
        controller.StartUVAnimation(new(0.6f, 0), 2, () => ends.Add(Time.Now));
        _host.Run(5, frame: 0.01f);

        Assert.Equal(2, Assert.Single(ends), tolerance: 0.03f);
        Assert.Equal(0.2f, renderer.Material.GetTextureOffset(PropertyId.MainTexture).X, tolerance: 0.03f);
        Assert.Equal(Vector2.Zero, _shared.GetTextureOffset(PropertyId.MainTexture));
    }

    [Fact]
    public void A_scroller_gives_the_shared_materials_back_and_frees_its_copies()
    {
        var renderer = new Node().Add(new MeshRenderer { SharedMaterial = _shared });
        var scroller = renderer.Node.Add(new UVScroller { lastMtlG = [_shared] });
        _host.Run(2);
        // The copy has to be picked up before the scroller goes, because afterwards the renderer
        // holds _shared again and nothing here would lead to the copy.
        var copy = renderer.SharedMaterial!;
        Assert.Equal(0.2f, copy.GetTextureOffset(PropertyId.MainTexture).Y, tolerance: 0.01f);

        scroller.Destroy();
        _host.Run(0.1f);

        Assert.Equal((_shared, Vector2.Zero, true), (renderer.SharedMaterial, _shared.GetTextureOffset(PropertyId.MainTexture), copy.IsDestroyed));
    }

    [Fact]
    public void A_rim_is_switched_on_and_pulses_along_its_curve()
    {
        var body = new Material(Load("TintedDiffuse"));
        // The shader is switched on the material itself before any renderer uses it, so the
        // control added below finds the rim already on.
        new Node().Add(new RimLightSwitcher { materials = [body] }).ShaderToRimlight();
        var renderer = new Node().Add(new SkinnedRenderer { SharedMaterial = body });
        renderer.Node.AddComponent<RimLightControl>().AddControlKey(0, 0.5f);

        _host.Step();

        Assert.Equal((4.25f, 0.6f), (renderer.Material.GetFloat("_RimPower"), renderer.Material.GetFloat("_TintDiffuse")));
    }

    [Fact]
    public void A_ripples_clock_starts_anew_when_it_is_enabled_again()
    {
        var renderer = new Node().Add(new MeshRenderer { SharedMaterial = new Material(Load("Ripple")) });
        var picture = new ContentFolder(Repository.Content).Load<Texture>("art/effects/png/glow.png");
        var ripple = renderer.Node.Add(new RippleEffectControl { mask = picture, grad = picture });
        _host.Run(1, frame: 0.25f);
        // The last component follows the clock: four frames of 0.25 seconds make 1. After the
        // component is disabled and enabled it must read 0 with no frame in between.
        Assert.Equal(new Vector4(1, 1, 3, 1), Pushed());

        ripple.Enabled = false;
        ripple.Enabled = true;
        Assert.Equal(new Vector4(1, 1, 3, 0), Pushed());

        Vector4 Pushed()
        {
            var block = new PropertyBlock();
            renderer.GetPropertyBlock(block);
            return block.GetVector("_Params2");
        }
    }

    [Fact]
    public void Rotators_differ_in_their_axes_and_their_clocks()
    {
        // The last rotator has a given speed, which makes its clock readable: 10 times the 2
        // seconds passed to Run is the expected 20, although the time scale is halved.
        Transform[] tilted = [Tilted(new Rotate()), Tilted(new Client.Presentation.Turntable.Rotate()), Tilted(new RotateObject()), Tilted(new EffectRotate { SpeedZ = 10 })];
        Time.Scale = 0.5f;

        _host.Run(2, frame: 0.1f);

        Assert.Equal([new(30, 80, 0), new(30, 100, 0), new(30, 0, 30), new Vector3(30, 0, 20)], tilted.Select(node => Vector3.Round(node.EulerAngles)).Select(Wrapped));

        // Starts with a tilt about X, since without one the local and world axes coincide and a
        // turn about either would look the same.
        static Transform Tilted(Component rotator)
        {
            var node = new Node();
            node.Transform.EulerAngles = new(30, 0, 0);
            return node.Add(rotator).Transform;
        }

        // Takes whole turns off, so 380 becomes 20. The remainder keeps its sign, so a negative
        // angle stays negative.
        static Vector3 Wrapped(Vector3 angles) => new(angles.X % 360, angles.Y % 360, angles.Z % 360);
    }

    private static Shader Load(string name) => new ContentFolder(Repository.Content).Load<Shader>($"bundles/Shader/Shader/{name}.shader");
}
