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
        return ModelParts.StillServes(Model, ObjID) ? Model : null;
    }

    /// <summary>The local player is drawn with a shader of its own.</summary>
    public void MarkIfLocal(Renderer renderer)
    {
        if (EntityUtil.IsMaster(ObjID) && ProxyUtil.MaterialProxy?.GetMaterial(MaterialConst.DEFAULT_SHADER_X) is { } own)
        {
            ModelParts.SetShader(renderer, own.Shader);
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
            if (ModelParts.OwnLayer(model) == Layers.PLAYER)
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
        if (ModelParts.ShownByBudget(ObjID) is { } shown)
        {
            renderers.ForEach(renderer => renderer.Alive()?.Enabled = shown);
            effects?.ForEach(effect => effect.Alive()?.SetActive(shown));
        }
    }
}
