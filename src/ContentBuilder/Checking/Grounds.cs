using System.Numerics;

namespace ContentBuilder;

/// <summary>Where one can walk in the scenes.</summary>
internal sealed class Grounds(AssetChecker checker)
{
    /// <summary>The game drops a point onto the ground only if that is less far to the side.</summary>
    public const float SnapDistance = 0.5f;

    /// <summary>An NPC is not dropped, and may stand on a plinth beside the ground. What one gathers may lie in the water beside it.</summary>
    public const float ReachFromGround = 2.5f;

    private readonly Dictionary<string, WalkMesh?> _known = [];
    private readonly WalkPath _path = new();

    public WalkMesh? Of(string scene) => _known.TryGetValue(scene, out var known)
        ? known
        : _known[scene] = checker.Grounds.FirstOrDefault(ground => ground.Scene == scene).Bytes is { } bytes ? WalkMeshBuilder.FromBytes(bytes).Build() : null;

    public bool HasWay(WalkMesh ground, Vector3 from, Vector3 to)
    {
        ground.FindPath(from, to, _path);
        var end = _path.Corners is [.., var last] ? last : from;
        return (end - to).Flat.Length() < SnapDistance;
    }
}
