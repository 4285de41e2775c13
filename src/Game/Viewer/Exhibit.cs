/*
 * Builds a scene around the first asset of a content file and loads it on request. The constructor
 * instantiates the asset under a dormant Root, removes game logic, measures the rest and adds
 * light, floor and walkable ground where they are lacking. The order matters: Eye is chosen before
 * the cameras go, and the bounds are taken before the floor could widen them. Enter then offers
 * Root as a scene and loads it.
 */
using Engine.Animation;
using Engine.Audio;
using Engine.Content;
using Engine.Graphs;
using Engine.Navigation;
using Engine.Physics;
using Engine.Rendering;

namespace Game.Viewer;

/// <summary>One file as a scene of its own, with a floor and light unless it brings them, and without anything that would play the game.</summary>
internal sealed class Exhibit
{
    private const string SceneName = "Exhibit";
    private const float WidestWithFloor = 30;

    /// <exception cref="ContentException">Nothing has changed then.</exception>
    public Exhibit(ContentFolder content, string path)
    {
        var assets = content.LoadAll(path) ?? throw new ContentException(path, 0, "There is no such file.");
        Clips = [.. assets.OfType<AnimationClip>()];
        // The first asset alone decides what is built; Build gives null for a kind it cannot
        // place.
        Subject = Build(assets[0]) ?? throw new ContentException(path, 0, "The viewer shows templates, scenes, models and sounds.");
        Subject.Transform.SetParent(Root.Transform, keepWorldPose: false);
        // Only the transform is kept, which stays when the loop below destroys the camera. An
        // orthographic camera does not count, and walkable ground in the file rules out all of
        // them.
        Eye = All<Camera>().Find(camera => !camera.Orthographic && All<WalkableGround>() is [])?.Transform;
        foreach (var component in All<Component>().Where(IsGameLogic))
        {
            component.DestroyImmediate();
        }

        // Clips that carry movement would otherwise take the figure out of view.
        All<Animator>().ForEach(animator => animator.AppliesRootMotion = false);
        Bounds = Measure();
        Furnish(content);
    }

    public Node Subject { get; }

    /// <summary>Those that the file itself holds.</summary>
    public AnimationClip[] Clips { get; }

    public Bounds Bounds { get; }

    /// <summary>Where a view's own camera stood. A map is looked at from above instead.</summary>
    public Transform? Eye { get; }

    private Node Root { get; } = Node.CreateDormant(SceneName);

    public List<T> All<T>() where T : class => Root.GetComponentsInChildren<T>(includeInactive: true);

    public void Enter()
    {
        Scenes.Offer(SceneName, () => [Root]);
        Scenes.Load(SceneName);
    }

    /// <summary>
    /// Whatever is defined outside the engine's assembly counts as game logic. Cameras and
    /// listeners go too, since the viewer's node has its own.
    /// </summary>
    private static bool IsGameLogic(Component component) =>
        component is StateMachine or Camera or SoundListener || component.GetType().Assembly != typeof(Node).Assembly;

    private Node? Build(Asset asset)
    {
        switch (asset)
        {
            case Template template:
                return template.Instantiate(Root);
            case SceneAsset scene:
                return scene.Holder.Instantiate(Root);
            case AudioClip clip:
                return new Node(clip.Name, Root).Add(new SoundSource { Clip = clip }).Node;
            default:
                return null;
        }
    }

    // Of a map the ground that one can walk on counts: its horizon lies hundreds of metres away.
    private Bounds Measure()
    {
        var meshes = All<MeshRenderer>();
        var parts = meshes.Find(mesh => mesh.Name == "NavMesh") is { } ground
            ? [ground.Bounds]
            : meshes.Select(mesh => mesh.Bounds).Concat(All<SkinnedRenderer>().Select(AtRest)).ToList();
        // A sound or a bare effect has no meshes, and gets a default box so that the view has
        // something to frame.
        return parts.Count == 0 ? Bounds.Around(Vector3.Up * 0.6f, Vector3.One * 1.2f) : parts.Aggregate((all, part) => all.Including(part));

        // Uses the mesh's bounds where the node stands, whatever pose an animation gives it.
        static Bounds AtRest(SkinnedRenderer skin) => (skin.Mesh?.Bounds ?? default).Transformed(skin.Transform.LocalToWorld);
    }

    private void Furnish(ContentFolder content)
    {
        float width = MathF.Max(Bounds.Size.X, Bounds.Size.Z);
        if (All<Atmosphere>() is [])
        {
            var sun = content.Load<Template>("shared/viewer/Sun.template").Instantiate(Root);
            // Eight times the width within limits: 1 gives 16, 5 gives 40, and from 20 on it stays
            // at 160.
            sun.GetComponent<Atmosphere>()!.ShadowRange = Math.Clamp(8 * width, 16, 160);
        }

        if (width < WidestWithFloor)
        {
            var floor = new Node("Floor", Root);
            // Just under the lowest point, so that surfaces do not flicker, and never above the
            // origin: a lowest point of 0.5 gives -0.01, one of -2 gives -2.01.
            floor.Transform.SetLocalPose(Bounds.Center with { Y = MathF.Min(0, Bounds.Min.Y) - 0.01f }, Quaternion.Identity, new Vector3(60));
            var slate = new Material("Kit/Palette") { Color = new Color(0.36f, 0.38f, 0.4f) };
            floor.Add(new MeshRenderer { Mesh = Shapes.Floor(), SharedMaterial = slate });
        }

        if (All<WalkableGround>() is [] && Subject.FindChild("NavMesh") is { } ground)
        {
            ground.GetOrAddComponent<MeshCollider>();
            ground.AddComponent<WalkableGround>();
        }
    }
}
