using Engine.Rendering;

namespace Client.World;

/// <summary>
/// Thins out whatever part of the map stands between the camera and the local player or their target: all of it, or it would leave a stump.
/// Only those few are drawn with a shader that can, since discarding pixels is dear.
/// </summary>
public sealed class SeeThrough : Component
{
    private const float LeastHeight = 2.1f;
    private const float WidestPart = 30;
    private const float ForegroundRadius = 2.5f;
    private const float OpeningSeconds = 0.25f;
    private const float ChestHeight = 1.1f;

    private static readonly PropertyId Peephole = "_Peephole";

    private readonly List<Part> _parts = [];
    private readonly PropertyBlock _block = new();

    /// <summary>Takes the place of a lit material meanwhile.</summary>
    public Material? Lit { get; set; }

    public Material? SelfLit { get; set; }

    /// <summary>Beginnings of the names of what never hides anybody, or is walked on.</summary>
    public string[] Except { get; set; } = [];

    /// <summary>Where the ground has walls, it takes the place of all materials of a tile. Such a tile may lie on all sides of the player, and gets only a hole.</summary>
    public Material? Rock { get; set; }

    protected override void OnStart() => _parts.AddRange(Node.GetComponentsInChildren<MeshRenderer>()
        .Where(renderer => renderer is { Enabled: true, Bounds.Size: { Y: > LeastHeight, X: < WidestPart } })
        .Where(renderer => !Except.Any(name => renderer.Name.StartsWith(name, StringComparison.Ordinal)))
        .Select(renderer => new Part(renderer, isRock: Rock is not null && renderer.Name.StartsWith("Ground", StringComparison.Ordinal))));

    protected override void OnLateFrame()
    {
        if (!AppFacade.Instance.HasProxy(MasterProxy.NAME) || ProxyUtil.MasterProxy?.MasterGO.Alive() is not { } player
            || ManagerUtil.CameraManager?.MainCamera is not { } camera)
        {
            return;
        }

        var (chest, eye) = (player.Transform.Position + Vector3.Up * ChestHeight, camera.Transform.Position);
        var foe = ProxyUtil.MasterProxy.MasterCtrl is { IsFighting: true, SkillTrackedTarget: { } target } ? target.Transform.Position + Vector3.Up * ChestHeight : (Vector3?)null;
        foreach (var part in _parts)
        {
            // Talks and cutscenes are seen through other cameras, and want the map whole at once.
            bool hidesPlayer = Hides(part, chest, eye);
            bool hidesFoe = !hidesPlayer && foe is { } point && part.IsBetween(point, eye);
            float opening = !camera.Enabled ? 0
                : Maths.Clamp01(part.Opening + (hidesPlayer || hidesFoe ? 1 : -1) * Time.UnscaledDelta / OpeningSeconds);
            if (opening > 0 || part.Opening > 0)
            {
                // While it closes, a hole stays where it was.
                part.Sight = hidesFoe ? foe!.Value : hidesPlayer || part.Opening == 0 ? chest : part.Sight;
                Open(part, opening, part.Sight);
            }
        }
    }

    // A house that the hero stands in front of may reach round them with its bounds, but hides nothing.
    private bool Hides(Part part, Vector3 chest, Vector3 eye) =>
        part.IsNear(Vector3.Lerp(eye, chest, 0.25f))
        || (part.IsBetween(chest, eye) && (part.IsRock || Vector3.Dot(part.Renderer.Bounds.Center - chest, (eye - chest).Flat.Normalized) > -0.5f));

    private void Open(Part part, float opening, Vector3 chest)
    {
        if (opening == 0)
        {
            part.Renderer.SharedMaterials = part.Materials;
        }
        else if (part.Opening == 0)
        {
            part.Renderer.SharedMaterials = Array.ConvertAll(part.Materials, material => part.IsRock ? Rock : material?.Shader.Name == "Kit/Glow" ? SelfLit : Lit);
        }

        part.Opening = opening;
        _block.SetVector(Peephole, new Vector4(chest, opening));
        part.Renderer.SetPropertyBlock(opening > 0 ? _block : null);
    }

    private sealed class Part(MeshRenderer renderer, bool isRock)
    {
        private readonly Bounds _reach = Bounds.Around(renderer.Bounds.Center, renderer.Bounds.Size / 2 + new Vector3(1.2f, 0.3f, 0.3f));

        public MeshRenderer Renderer => renderer;

        public bool IsRock => isRock;

        public Material?[] Materials { get; } = renderer.SharedMaterials;

        /// <summary>From 0, whole, to 1.</summary>
        public float Opening { get; set; }

        /// <summary>What is seen through it.</summary>
        public Vector3 Sight { get; set; }

        public bool IsNear(Vector3 point) => Vector3.Distance(Vector3.Clamp(point, _reach.Min, _reach.Max), point) < ForegroundRadius;

        /// <summary>The slab test of a segment against a box.</summary>
        public bool IsBetween(Vector3 from, Vector3 to)
        {
            var (a, b) = ((_reach.Min - from) / (to - from), (_reach.Max - from) / (to - from));
            var (enters, leaves) = (Vector3.Min(a, b), Vector3.Max(a, b));
            return MathF.Max(MathF.Max(enters.X, enters.Y), MathF.Max(enters.Z, 0.03f)) <= MathF.Min(MathF.Min(leaves.X, leaves.Y), MathF.Min(leaves.Z, 1));
        }
    }
}
