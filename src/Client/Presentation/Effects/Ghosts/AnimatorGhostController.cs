using Engine.Content;
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Leaves after-images: tinted copies of a figure in its present pose, which stay where they are and fade.</summary>
public sealed class AnimatorGhostController : Component
{
    private static readonly PropertyId RimColor = "_RimColor";
    private static readonly PropertyId Intension = "_Intension";

    private readonly List<MotionGhost> _ghostList = [];
    private Material? _ghostMat;

    /// <summary>One ghost for each mesh that is shown on or below <paramref name="go"/>, so also for what it holds.</summary>
    /// <param name="fadeTime">The last seconds of <paramref name="durationTime"/>.</param>
    public void AddGhost(Node? go, Color color, float durationTime, float fadeTime, float intension)
    {
        if (!go.IsAlive() || !_ghostMat.IsAlive())
        {
            LogManager.LogError(go.IsAlive() ? "_ghostMat is null." : "go is null.");
            return;
        }

        foreach (var (i, renderer) in go.GetComponentsInChildren<Renderer>().Index())
        {
            if (renderer.Enabled && Freeze(renderer) is var (mesh, scale))
            {
                mesh.Name = $"{go.Name}_{i}{Time.SinceSceneLoad.ToText()}";
                var material = new Material(_ghostMat);
                material.SetColor(RimColor, color);
                material.SetFloat(Intension, intension);

                var node = new Node("ghostGo");
                node.Transform.SetLocalPose(renderer.Transform.Position, renderer.Transform.Rotation, scale);
                node.Add(new MeshRenderer { Mesh = mesh, Material = material });
                _ghostList.Add(new(node, color, durationTime, fadeTime) { Mesh = mesh, materialList = { material } });
            }
        }
    }

    protected override void OnCreate() => _ghostMat = BuiltIn.Load<Material>("Materials/MotionGhost");

    protected override void OnFrame()
    {
        for (int i = _ghostList.Count - 1; i >= 0; i--)
        {
            var ghost = _ghostList[i];
            ghost.time -= Time.Delta;
            if (ghost.time <= 0)
            {
                ghost.Release();
                _ghostList.RemoveAt(i);
            }
            else if (ghost.time < ghost.fadeTime)
            {
                Dim(ghost);
            }
        }
    }

    // Without its frame hook they would hang in the air for good.
    protected override void OnDisable() => ReleaseAll();

    protected override void OnDestroy() => ReleaseAll();

    /// <summary>A mesh of one part, for the one material, and the scale at which it covers the original.</summary>
    private static (Mesh Mesh, Vector3 Scale)? Freeze(Renderer renderer)
    {
        switch (renderer)
        {
            case SkinnedRenderer skin:
                var baked = new Mesh();
                skin.Bake(baked);
                baked.SubMeshes = [];
                return (baked, Vector3.One);
            case MeshRenderer { Mesh: { } rigid }:
                return (new Mesh { Positions = rigid.Positions, Normals = rigid.Normals, Indices = rigid.Indices }, renderer.Transform.WorldScale);
            default:
                return null;
        }
    }

    // Each frame dims what the last one left, so a ghost is all but gone well before its time is up.
    private static void Dim(MotionGhost ghost)
    {
        foreach (var material in ghost.materialList)
        {
            material.SetVector(RimColor, material.GetVector(RimColor) * (ghost.time / ghost.fadeTime));
        }
    }

    private void ReleaseAll()
    {
        _ghostList.ForEach(static ghost => ghost.Release());
        _ghostList.Clear();
    }
}
