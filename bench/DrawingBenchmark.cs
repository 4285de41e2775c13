using Engine.Animation;
using Engine.Content;
using Engine.Desktop;
using Engine.Rendering;

namespace Bench;

/// <summary>Draws the art kit in a real window of 1280 × 720; on a virtual display where there is none.</summary>
internal sealed class DrawingBenchmark : IBenchmark
{
    // A whole one is measured, so that the figure does not depend on where the camera was when the warm-up ended.
    private const int FramesOfASway = 269;

    // On a shared machine the neighbours take up to a third of the speed, for seconds or minutes.
    private const int Rounds = 3;

    private static readonly string[] Classes = ["YuLong", "FengYu", "HuSha", "XuanLing"];

    public string Name => "drawing";

    public IEnumerable<Figure> Run()
    {
        using var display = VirtualDisplay.IfNeeded();
        return [.. Town(), .. Crowd()];
    }

    /// <summary>The median frame of the town with its twenty figures and no game, with all that the game's medium quality switches on.</summary>
    public static double MediumTownMilliseconds()
    {
        using var host = OpenTown();
        Quality.Current.Apply(QualityPreset.Medium);
        Quality.Current.Bloom = Quality.Current.Antialiasing = true;
        return 1000 / FrameTimes.PerSecond(host, FramesOfASway);
    }

    private static DesktopHost OpenTown()
    {
        var host = Open(out var content);
        content.Load<Template>("art/world/RiverTown.glb").Instantiate();
        new Node().Add(new Atmosphere { Mood = MoodOf(content, "RiverTown"), FogGround = -0.8f });
        var square = new Vector3(-190, 0, 244);
        var camera = Look(at: square + Vector3.Up, Quaternion.Euler(35, 180, 0), distance: 14);
        var walkers = Enumerable.Range(0, 20).Select(i => Walker(content, $"art/figures/{Classes[i % 4]}.glb", i)).ToList();

        // They walk in rings on the square, and the camera sways far enough for the kept shadow map to be drawn anew.
        Frame.On(FramePhase.Routines, () =>
        {
            camera.Position += Vector3.Forward * MathF.Cos(Time.Now * 0.7f) * 4 * Time.Delta;
            for (int i = 0; i < walkers.Count; i++)
            {
                var turn = Quaternion.Euler(0, i * 137 + Time.Now * 30, 0);
                walkers[i].SetPositionAndRotation(square - turn * Vector3.Right * (1.5f + i * 0.25f), turn);
            }
        });
        return host;
    }

    private static Figure[] Town()
    {
        using var host = OpenTown();
        (QualityPreset Preset, double Limit)[] levels =
            [(QualityPreset.High, 45), (QualityPreset.Medium, 60), (QualityPreset.Low, 75), (QualityPreset.Lowest, 90)];
        var rates = Enumerable.Range(0, Rounds).SelectMany(_ => levels).ToLookup(level => level, level =>
        {
            Quality.Current.Apply(level.Preset);
            return FrameTimes.PerSecond(host, FramesOfASway);
        });
        return
        [
            .. rates.Select(level => Figure.AtLeast(
                $"RiverTown, 20 figures, {level.Key.Preset}: median of {Rounds} ({level.Min():0} to {level.Max():0})",
                level.Order().ElementAt(Rounds / 2),
                level.Key.Limit,
                "fps")),
        ];
    }

    private static Figure[] Crowd()
    {
        using var host = Open(out var content);
        new Node().Add(new Atmosphere { Mood = MoodOf(content, "Evening") });
        Look(at: Vector3.Up, Quaternion.Euler(40, 180, 0), distance: 28);
        int triangles = 0;
        for (int i = 0; i < 200; i++)
        {
            // Every figure shows its middle mesh however far away it is; the lightest casts its shadow.
            var walker = Walker(content, $"art/figures/{Classes[i % 4]}.glb", i);
            walker.Position = new Vector3(i % 20 - 9.5f, 0, i / 20 - 4.5f) * 1.4f;
            foreach (var skin in walker.Node.GetComponentsInChildren<SkinnedRenderer>())
            {
                skin.Mesh = skin.MidMesh ?? skin.Mesh;
                triangles += skin.Mesh!.TriangleCount;
            }
        }

        Quality.Current.MeshDetail = 3;
        return
        [
            Figure.AtMost($"200 figures of {triangles / 200} triangles with shadows, driver apart", FrameTimes.OwnWork(host), 3, "ms"),
            Figure.AtMost("  allocated in a frame", Measure.Bytes(3, () => host.Step(FrameTimes.FrameLength)), 0, "bytes"),
        ];
    }

    private static DesktopHost Open(out ContentFolder content)
    {
        const string Shaders = "bundles/Shader/Shader";
        var host = FrameTimes.OpenWindow();
        content = new ContentFolder(ContentBuilder.Repository.Content);
        foreach (string file in Directory.GetFiles(Path.Combine(ContentBuilder.Repository.Content, Shaders), "*.shader"))
        {
            content.Load<Shader>($"{Shaders}/{Path.GetFileName(file)}");
        }

        return host;
    }

    private static Mood MoodOf(ContentFolder content, string name) =>
        new Binder().Read<Mood>(DataNode.Parse(content.Load<TextAsset>("art/stages/light.json").Text, "light.json").Required(name));

    private static Transform Look(Vector3 at, Quaternion rotation, float distance)
    {
        var camera = new Node().Add(new Camera { FieldOfView = 45, Near = 0.5f, Far = 600 }).Transform;
        camera.SetPositionAndRotation(at - rotation * Vector3.Forward * distance, rotation);
        return camera;
    }

    private static Transform Walker(ContentFolder content, string model, int number)
    {
        var player = content.Load<Template>(model).Instantiate().Add(new ClipPlayer { Clip = content.Load<AnimationClip>("art/motion/YuLong.glb#Move") });
        player.Position = number * 0.13f;
        return player.Transform;
    }
}
