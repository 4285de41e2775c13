/*
 * Sets up a client for tests of pooled effects and animated bodies, without content files on disk.
 * The constructor registers the pools, particle commands, quality and camera managers, then makes
 * a camera and sets the lowest quality. Tests then pass template text to Read, which loads it from
 * a folder in memory, and look with Out for the nodes in use.
 */
using Client.Presentation;
using Client.Resources;
using Engine.Animation;
using Engine.Content;
using Engine.Pooling;

namespace Fixtures;

/// <summary>Pools, timers and a quality, and templates written on the spot. Their animator's clips all last a second.</summary>
public abstract class CombatTest : ClientTest
{
    private const string Controller = "clips: clips.glb\nstates: { Idle:, Loop: { clip: Idle }, A: { clip: Once }, B: { clip: Once }, C: { clip: Once } }";

    protected CombatTest()
    {
        // The order written here does not matter, as With registers in start-up order. The
        // global:: is needed because Client alone means the inherited property.
        Client.WithTimers().With(
            typeof(ObjectPoolManager), typeof(ObjectPoolCommand), typeof(ParticleSystemManager), typeof(ParticleSystemCommand),
            typeof(QualityManager), typeof(CameraManager), typeof(global::Client.Entities.MasterProxy));
        Layers.SetContacts();
        new Node("Render Camera", new Node("CutsceneCamera")).AddComponent<Engine.Rendering.Camera>();
        ManagerUtil.QualityManager!.SetGameQuality((int)GameQuality.LOW);
    }

    protected static Template Read(string template) => new Folder(("Test.template", template), ("body.animator", Controller)).Load<Template>("Test.template");

    /// <summary>What is out of the pool "Fx" under that name.</summary>
    protected static List<Node> Out(string name) =>
        [.. Scenes.FindAll<Transform>().Select(place => place.Node).Where(node => node.Name.StartsWith(name) && Pools.Find("Fx")?.IsActive(node) == true)];

    private sealed class Folder(params (string, string)[] files) : ContentFolder(files)
    {
        /// <summary>
        /// Makes the clips that Controller names whenever clips.glb is asked for; other paths go to
        /// the base.
        /// </summary>
        protected override IReadOnlyList<Asset>? Follow(AssetFile from, string path) =>
            path == "clips.glb" ? [Clip("Idle", loops: true), Clip("Once", loops: false)] : base.Follow(from, path);

        private static AnimationClip Clip(string name, bool loops) =>
            new(name, 1, [new("Hips", BoneProperty.Position)], [Vector4.Zero, Vector4.Zero]) { Loops = loops, Strikes = [0.25f, 0.75f] };
    }
}
