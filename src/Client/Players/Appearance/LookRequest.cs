using Engine.Rendering;

namespace Client.Players;

/// <summary>A request for another weapon or other clothes, with the rules that both swaps share.</summary>
/// <param name="IsNormal">The model is a player in the world, whose renderers are registered for hiding and for the hit flash.</param>
internal sealed record LookRequest(AvatarProxy Looks, Node Model, int Job, int ObjID, int ItemID, bool IsNormal)
{
    private const int DefaultLook = 0;
    private const int StageLook = -1;

    /// <summary>Models that are no players may share an object id, and go by their own.</summary>
    private int Wearer => IsNormal ? ObjID : -Model.InstanceId;

    /// <summary>Weapon effects, wings and dragons have a layer of their own in the world.</summary>
    public static int OrnamentLayer(Node model) => model.Layer == Layers.UI_PLAYER ? Layers.UI_PLAYER : Layers.APPEARANCE;

    /// <summary>False for a pooled body whose player has left while something loaded: it may be someone else's by now.</summary>
    public static bool StillServes(Node model, int objID) =>
        model.Alive() is not null && (!(EntityUtil.IsPlayer(objID) || EntityUtil.IsMirrorPlayer(objID))
            || model.GetComponent<Player>() is not { } player || (model.ActiveSelf && player.ObjID == objID));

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

    public void CancelOlderLoad(EquipType slot) => Looks.Loads.Cancel(slot, Wearer);

    /// <summary>A load's callback that does nothing once a newer request has come.</summary>
    public Action<T> IfStillWanted<T>(EquipType slot, Action<T> done)
    {
        var isWanted = Looks.Loads.Begin(slot, Wearer);
        return loaded =>
        {
            if (isWanted())
            {
                done(loaded);
            }
        };
    }

    public bool IsWorn(int wornID) => wornID != StageLook && wornID == ItemID;

    /// <summary>The class's own look for the tutorial, the stage or an empty slot; false when the item's row says it.</summary>
    public bool TakesClassLook<T>(T guide, T stage, T plain, out T look)
    {
        bool inGuide = MapUtil.IsGuideCopy();
        look = inGuide ? guide : ItemID == StageLook ? stage : plain;
        return inGuide || ItemID is StageLook or DefaultLook;
    }

    /// <summary>The model to dress now that the load has come. The registry knows no player while the scene changes.</summary>
    public Node? ModelOnArrival(string whenUnregistered)
    {
        if (!IsNormal)
        {
            return Model.Alive();
        }

        if (ProxyUtil.EntityProxy?.GetPlayerGO(ObjID).Alive() is { } current)
        {
            return current;
        }

        LogManager.LogAlertDebug(whenUnregistered);
        return StillServes(Model, ObjID) ? Model : null;
    }

    /// <summary>Gives the shader to all of a renderer's materials but those whose own shader is their look.</summary>
    public static void SetShader(Renderer renderer, Shader shader)
    {
        foreach (var material in renderer.Materials.Where(material => material.Shader.Name is not ("Kit/Glow" or "Kit/Wood")))
        {
            material.Shader = shader;
        }
    }

    /// <summary>The local player is drawn with a shader of its own.</summary>
    public void MarkIfLocal(Renderer renderer)
    {
        if (EntityUtil.IsMaster(ObjID) && ProxyUtil.MaterialProxy?.GetMaterial(MaterialConst.DEFAULT_SHADER_X) is { } own)
        {
            SetShader(renderer, own.Shader);
        }
    }

    /// <summary>Registers a renderer for the hit flash.</summary>
    public void SetAvatarRenderer(Renderer? renderer)
    {
        if (renderer is null)
        {
            LogManager.LogError("SetAvatarRenderer failed. renderer is null. playerObjID:" + ObjID);
            return;
        }

        if (!IsNormal || ProxyUtil.EntityProxy is not { } entities)
        {
            return;
        }

        // In the middle of a flash the material has the flash's colour, which must not become the one it returns to.
        if (!entities.GetEntityDamagedState(ObjID))
        {
            entities.SetEntityOrgColor(ObjID, renderer.MaterialInUse(0).Color);
        }

        var flashing = entities.GetEntityRendererList(ObjID, out var known) ? known : [];
        flashing.RemoveAll(replaced => replaced.Alive() is null);
        if (flashing.Contains(renderer))
        {
            LogManager.LogAlertDebug($"'renderer' is already existed in the rendererList. playerObjID:{ObjID}");
            return;
        }

        flashing.Add(renderer);
        entities.SetEntityRendererList(ObjID, flashing);
    }

    public void FollowUp(Node model, List<Renderer> renderers, List<Node>? effects = null)
    {
        if (!EntityUtil.IsMaster(ObjID))
        {
            if (model.Layer == Layers.PLAYER)
            {
                FollowBudget(renderers, effects);
            }
        }
        else if (ManagerUtil.ShadowManager is { MasterShadowIsInited: true })
        {
            AppFacade.Instance.SendNotification(NotiConst.SHADOW, null, "RefreshMasterShadow");
        }
    }

    public void FollowBudget(List<Renderer> renderers, List<Node>? effects = null)
    {
        if (ShownByBudget(ObjID) is { } shown)
        {
            renderers.ForEach(renderer => renderer.Alive()?.Enabled = shown);
            effects?.ForEach(effect => effect.Alive()?.SetActive(shown));
        }
    }
}
