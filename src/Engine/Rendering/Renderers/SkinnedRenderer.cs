using System.Buffers;

namespace Engine.Rendering;

/// <summary>Draws a mesh that follows bones. The bones are read as nodes, so they may belong to any hierarchy.</summary>
public sealed class SkinnedRenderer : Renderer
{
    // How many times its own size a thing is away (through a 45° lens) when the lighter meshes take over: 10 and 25 m for a person.
    private const float MidFrom = 4.5f;
    private const float FarFrom = 11;

    // Nearer than this it casts with its full mesh: one would see the lighter one's shadow as blotches on the body.
    private const float CloseUp = 2.5f;

    private readonly (PosedMesh? Pose, int Frame)[] _poses = new (PosedMesh?, int)[3];
    private (Bounds Bounds, int Frame) _measured;
    private int _closeAt;

    public Mesh? Mesh { get; set; }

    /// <summary>A lighter mesh on the same bones, for the middle distance.</summary>
    public Mesh? MidMesh { get; set; }

    /// <summary>The lightest, for far away and for shadows.</summary>
    public Mesh? FarMesh { get; set; }

    /// <summary>One for each bind pose of the mesh; slots may be empty.</summary>
    public Transform?[] Bones { get; set; } = [];

    public Transform? RootBone { get; set; }

    /// <summary>In world space, around the present pose.</summary>
    public Bounds Bounds
    {
        get
        {
            if (Mesh is not { BoneWeights.Length: > 0 } mesh)
            {
                return (Mesh?.Bounds ?? default).Transformed(Transform.LocalToWorld);
            }

            var (min, max) = (new Vector4(float.MaxValue), new Vector4(float.MinValue));
            var scaled = Transform;
            foreach (var bone in Bones)
            {
                if (bone is { IsDestroyed: false })
                {
                    var joint = bone.LocalToWorld.W;
                    (min, max) = (Vector4.MinNative(min, joint), Vector4.MaxNative(max, joint));
                    scaled = bone;
                }
            }

            if (scaled == Transform)
            {
                return mesh.Bounds.Transformed(Transform.LocalToWorld);
            }

            var reach = new Vector3(mesh.Skin.Reach * (RootBone.Alive() ?? scaled).LocalToWorld.Y.Length());
            return new Bounds(min.AsVector3() - reach, max.AsVector3() + reach);
        }
    }

    /// <summary>
    /// Writes the present pose into <paramref name="target"/>, reusing its arrays. The result is relative to this node's
    /// position and rotation and has its scale in it: draw it at scale 1.
    /// </summary>
    public void Bake(Mesh target)
    {
        if (Mesh.Alive() is not { BoneWeights.Length: > 0 } mesh)
        {
            return;
        }

        int count = mesh.VertexCount;
        var posed = ArrayPool<PosedVertex>.Shared.Rent(count);
        Posed(0, mesh, frame: -1).Write(posed);
        var positions = target.Positions.Length == count ? target.Positions : new Vector3[count];
        var normals = target.Normals.Length == count ? target.Normals : new Vector3[count];
        var (origin, back) = (Transform.Position, Quaternion.Conjugate(Transform.Rotation));
        for (int i = 0; i < count; i++)
        {
            positions[i] = back * (posed[i].Position.AsVector3() - origin);
            normals[i] = (back * posed[i].Normal.AsVector3()).Normalized;
        }

        ArrayPool<PosedVertex>.Shared.Return(posed);
        (target.Positions, target.Normals, target.Colors, target.Uvs) = (positions, normals, mesh.Colors, mesh.Uvs);
        (target.Indices, target.SubMeshes) = (mesh.Indices, mesh.SubMeshes);
    }

    protected override void Submit(DrawList list)
    {
        if (Mesh.Alive() is not { } full)
        {
            return;
        }

        if (_measured.Frame != list.Stamp)
        {
            _measured = (Bounds, list.Stamp);
        }

        var bounds = _measured.Bounds;
        if (!list.Sees(bounds))
        {
            return;
        }

        float sizesAway = list.SizesAway(bounds.Center, full.Bounds.Size.Length() * Transform.LocalToWorld.Y.Length());
        _closeAt = sizesAway < CloseUp ? list.Stamp : _closeAt;
        sizesAway = _closeAt == list.Stamp ? 0 : sizesAway;
        var (level, mesh) = sizesAway > FarFrom && FarMesh.IsAlive() ? (2, FarMesh) : sizesAway > MidFrom && MidMesh.IsAlive() ? (1, MidMesh) : (0, full);
        var pose = mesh.BoneWeights.Length > 0 ? Posed(level, mesh, list.Stamp) : null;
        pose?.IsCloseUp = _closeAt == list.Stamp;
        list.Add(this, mesh, pose, pose is null ? Transform.LocalToWorld : Matrix4x4.Identity, bounds, isStill: false);
    }

    // Cameras and shadows of one frame share the pose.
    private PosedMesh Posed(int level, Mesh mesh, int frame)
    {
        ref var slot = ref _poses[level];
        if (slot.Pose?.Mesh != mesh)
        {
            slot = (new PosedMesh(mesh), -1);
        }

        if (slot.Frame != frame || frame < 0)
        {
            slot.Pose.Follow(Bones, Transform, like: frame < 0 ? null : PosedIn(frame));
            slot.Frame = frame;
        }

        return slot.Pose;
    }

    private PosedMesh? PosedIn(int frame)
    {
        foreach (var slot in _poses)
        {
            if (slot.Frame == frame)
            {
                return slot.Pose;
            }
        }

        return null;
    }
}
