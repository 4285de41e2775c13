namespace Engine.Animation;

/// <summary>Ties the slots of a channel table to the nodes of those names under one root.</summary>
internal sealed class BoneBinding
{
    private readonly Channel[] _channels;
    private readonly Transform?[] _bones;
    private readonly Vector4[] _rest;
    private readonly Vector4[] _values;

    /// <param name="earlier">Knows the rest pose of bones that it has moved since.</param>
    public BoneBinding(ChannelTable table, Transform root, BoneBinding? earlier = null)
    {
        Dictionary<string, Transform> byName = [];
        Collect(root, byName);
        byName.TryAdd(root.Name, root);
        earlier?.Rest();
        _channels = table.Channels;
        _bones = [.. _channels.Select(channel => byName.GetValueOrDefault(channel.Bone))];
        _rest = [.. _channels.Select((channel, slot) => Read(_bones[slot], channel.Property))];
        _values = new Vector4[_rest.Length];
    }

    /// <summary>The rest pose, for poses to be laid over before <see cref="Write"/>.</summary>
    public Span<Vector4> Begin()
    {
        _rest.CopyTo(_values, 0);
        return _values;
    }

    public void Write()
    {
        // Children before their parents, as far as the clip has them in order: then no write has to walk a whole limb to mark it.
        for (int slot = _bones.Length - 1; slot >= 0; slot--)
        {
            if (_bones[slot] is not { } bone)
            {
                continue;
            }

            switch (_channels[slot].Property)
            {
                case BoneProperty.Rotation: bone.LocalRotation = _values[slot].AsQuaternion(); break;
                case BoneProperty.Position: bone.LocalPosition = _values[slot].AsVector3(); break;
                default: bone.LocalScale = _values[slot].AsVector3(); break;
            }
        }
    }

    /// <summary>The slots of these bones and of all bones below them.</summary>
    public bool[] MaskOf(IReadOnlyList<string> tops) => [.. _bones.Select(bone => IsAtOrBelow(bone, tops))];

    private void Rest()
    {
        Begin();
        Write();
    }

    private static bool IsAtOrBelow(Transform? bone, IReadOnlyList<string> tops) =>
        bone is not null && (tops.Contains(bone.Name) || IsAtOrBelow(bone.Parent, tops));

    // What has an animator of its own (a mount, a wing) is left alone: its bones may bear the same names.
    private static void Collect(Transform parent, Dictionary<string, Transform> byName)
    {
        foreach (var child in parent.Children)
        {
            if (!child.Node.IsDoomed && child.GetComponent<Mover>() is null)
            {
                byName.TryAdd(child.Name, child);
                Collect(child, byName);
            }
        }
    }

    private static Vector4 Read(Transform? bone, BoneProperty property) => bone is null ? default : property switch
    {
        BoneProperty.Rotation => bone.LocalRotation.AsVector4(),
        BoneProperty.Position => bone.LocalPosition.AsVector4(),
        _ => bone.LocalScale.AsVector4(),
    };
}
