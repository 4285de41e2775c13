namespace Engine.Rendering;

/// <summary>Says whose shadow the <see cref="Projector"/> on its node shows, and keeps the node with them wherever it hangs.</summary>
public sealed class ShadowDrawTarget : Component
{
    private readonly List<Renderer> _renderers = [];
    private bool _dirty = true;

    /// <summary>The meshes on and below it cast the shadow.</summary>
    public Transform? Target
    {
        get => field.Alive();
        set => (field, _dirty) = (value, true);
    }

    public bool FollowsTarget { get; set; } = true;

    /// <summary>From the target to the middle of the projector's picture, in the world's axes.</summary>
    public Vector3 Offset { get; set; } = Vector3.Up;

    /// <summary>Meshes have come: they are looked for again before the next frame is drawn.</summary>
    public void MarkCommandsDirty() => _dirty = true;

    /// <summary>Just before drawing, when nothing moves any more. Returns the casters.</summary>
    internal List<Renderer> Prepare()
    {
        if (_dirty)
        {
            _dirty = false;
            _renderers.Clear();
            Target?.Node.GetComponentsInChildren(_renderers, includeInactive: true);
            _renderers.RemoveAll(static renderer => renderer is not (MeshRenderer or SkinnedRenderer));
        }

        if (FollowsTarget && Target is { } target)
        {
            Transform.Position = target.Position + Offset;
        }

        return _renderers;
    }
}
