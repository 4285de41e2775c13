using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Gives skinned meshes another material when it is told to.</summary>
public sealed class ChangeMaterial : Component
{
    public Material? newMaterial;

    /// <summary>Without any, the first skinned mesh on its own node or below.</summary>
    public List<Node?> targets = [];
    public List<SkinnedRenderer> sMeshRenderers = [];

    public void Change()
    {
        foreach (var renderer in sMeshRenderers.Where(renderer => renderer.Alive()?.SharedMaterial is not null))
        {
            renderer.SharedMaterial = newMaterial;
        }
    }

    protected override void OnStart()
    {
        var found = targets.Count == 0
            ? [Node.GetComponentInChildren<SkinnedRenderer>()]
            : targets.Select(target => target.Alive()?.GetComponent<SkinnedRenderer>());
        sMeshRenderers.AddRange(found.OfType<SkinnedRenderer>());
    }
}
