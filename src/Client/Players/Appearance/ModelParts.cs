using Engine.Rendering;

namespace Client.Players;

/// <summary>What holds for anything that is put on a model: clothes, weapons, wings, dragons and mounts.</summary>
internal static class ModelParts
{
    /// <summary>The layer on which the model is, or to which it returns when it is no longer hidden.</summary>
    public static int OwnLayer(Node model) => ProxyUtil.AvatarProxy is { } looks && looks.GetAvatarLayer(model.InstanceId, out int own) ? own : model.Layer;

    /// <summary>Weapon effects, wings and dragons have a layer of their own in the world.</summary>
    public static int OrnamentLayer(Node model) => OwnLayer(model) == Layers.UI_PLAYER ? Layers.UI_PLAYER : Layers.APPEARANCE;

    /// <summary>Puts a new part on its layer. On a hidden model, such as a transformed player's, it hides too and gets that layer when the model is shown.</summary>
    public static void SetLayer(Node part, Node model, int layer)
    {
        bool isHidden = OwnLayer(model) != model.Layer;
        part.Layer = isHidden ? model.Layer : layer;
        if (isHidden)
        {
            ProxyUtil.AvatarProxy?.SetAvatarLayer(part.InstanceId, layer);
        }
    }

    /// <inheritdoc cref="SetLayer"/>
    public static void SetLayerInChildren(Node part, Node model, int layer) =>
        part.GetComponentsInChildren<Transform>(includeInactive: true).ForEach(child => SetLayer(child.Node, model, layer));

    /// <summary>What the visible budget says of another player in the world, or null where it has no say.</summary>
    public static bool? ShownByBudget(int objID) =>
        !EntityUtil.IsMaster(objID) && ManagerUtil.MySceneManager?.CurScene is HubScene or BattleScene && ProxyUtil.PlayerProxy is { } players
            ? players.IsPlayerVisible(objID) || EntityUtil.IsMirrorPlayer(objID)
            : null;

    /// <summary>Binds a skinned mesh to the bones of the same names in another skeleton.</summary>
    public static void Rebind(SkinnedRenderer skin, List<Transform> skeleton, Action<int, string?> missing)
    {
        var bones = new Transform?[skin.Bones.Length];
        for (int i = 0; i < bones.Length; i++)
        {
            string? name = skin.Bones[i]?.Name;
            bones[i] = skeleton.FindLast(bone => bone.Name == name);
            if (bones[i] is null)
            {
                missing(i, name);
            }
        }

        skin.Bones = bones;
    }

    /// <summary>Gives the shader to all of a renderer's materials but those whose own shader is their look.</summary>
    public static void SetShader(Renderer renderer, Shader shader)
    {
        foreach (var material in renderer.Materials.Where(material => material.Shader.Name is not ("Kit/Glow" or "Kit/Wood")))
        {
            material.Shader = shader;
        }
    }
}
