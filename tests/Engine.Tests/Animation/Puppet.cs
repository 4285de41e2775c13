/*
 * Supplies the animation tests with a figure whose controller comes from text and whose clips are
 * made in code. The constructor builds the nodes, then Read loads the text through an in-memory
 * folder, where the path "clips.glb" is answered with the clip set below. Clip keys are listed
 * frame by frame, with one value for each bone in a frame.
 */
using Engine.Animation;
using Engine.Content;

namespace Engine.Tests.Animation;

/// <summary>A figure of two bones, Hips and Arm below it, with clips whose poses are easy to read back.</summary>
internal sealed class Puppet
{
    public Puppet(string controller, string model = "")
    {
        Node = new Node("Puppet");
        Hips = new Node("Hips", Node).Transform;
        Arm = new Node("Arm", Hips.Node).Transform;
        Animator = Node.Add(new Animator { Controller = Read(controller, model) });
    }

    public Node Node { get; }

    public Transform Hips { get; }

    public Transform Arm { get; }

    public Animator Animator { get; }

    /// <summary>
    /// Looks up the name by testing each of the controller's state names; Single throws unless just
    /// one matches.
    /// </summary>
    public string Current => Animator.Controller!.StateNames().Single(Animator.CurrentState().Is);

    /// <param name="model">The file "model.animator" beside it.</param>
    public static AnimatorController Read(string controller, string model = "") =>
        new Folder(("puppet.animator", $"clips: clips.glb\n{controller}"), ("model.animator", model)).Load<AnimatorController>("puppet.animator");

    /// <summary>Both bones go from one height to another.</summary>
    public static AnimationClip Clip(string name, float length, float from, float to, bool loops, float gait = 0) => new(
        name,
        length,
        [new("Hips", BoneProperty.Position), new("Arm", BoneProperty.Position)],
        [new(0, from, 0, 0), new(0, from, 0, 0), new(0, to, 0, 0), new(0, to, 0, 0)])
    {
        Loops = loops,
        GaitSpeed = gait,
    };

    /// <summary>
    /// A single key makes a constant pose, and only the arm's rotation is touched.
    /// </summary>
    private static AnimationClip Turn(string name, float degrees) =>
        new(name, 1, [new("Arm", BoneProperty.Rotation)], [Quaternion.Euler(0, degrees, 0).AsVector4()]);

    private sealed class Folder(params (string, string)[] files) : ContentFolder(files)
    {
        /// <summary>
        /// Only the clip file is replaced; other paths, such as "./model.animator", take the
        /// folder's normal way.
        /// </summary>
        protected internal override IReadOnlyList<Asset>? Follow(AssetFile from, string path) =>
            path == "clips.glb" ? Clips() : base.Follow(from, path);

        /// <summary>
        /// The tests' expected numbers come from these heights, lengths and gait speeds, so a
        /// change here shifts them. Leap isn't set to loop and moves its bone up by 1 and forward
        /// by 3.
        /// </summary>
        private static Asset[] Clips() =>
        [
            Clip("Idle", 2, 0, 0, loops: true),
            Clip("Walk", 1, 1, 1, loops: true, gait: 1),
            Clip("Run", 0.5f, 3, 3, loops: true, gait: 4),
            Clip("Attack", 1, 10, 20, loops: false),
            Clip("Death", 1, -8, -8, loops: false),
            new AnimationClip("Leap", 1, [new("Hips", BoneProperty.Position)], [Vector4.Zero, new(0, 1, 3, 0)]),
            Turn("Left", 350),
            Turn("Right", 30),
        ];
    }
}
