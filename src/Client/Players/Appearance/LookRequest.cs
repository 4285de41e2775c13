using Engine.Rendering;

namespace Client.Players;

/// <summary>A request for another weapon or other clothes, with the rules that both swaps share.</summary>
/// <param name="IsNormal">The model is a player in the world, whose renderers are registered for hiding and for the hit flash.</param>
internal sealed record LookRequest(Node Model, int Job, int ObjID, int ItemID, bool IsNormal)
{
    private const int DefaultLook = 0;
    private const int StageLook = -1;

    public Outfit Outfit => Outfit.Of(Model);

    public bool IsWorn(int? wornID) => ItemID != StageLook && wornID == ItemID;

    /// <summary>The class's own look for the tutorial, the stage or an empty slot; false when the item's row says it.</summary>
    public bool TakesClassLook<T>(T guide, T stage, T plain, out T look)
    {
        bool inGuide = MapUtil.IsGuideCopy();
        look = inGuide ? guide : ItemID == StageLook ? stage : plain;
        return inGuide || ItemID is StageLook or DefaultLook;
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

        if (IsNormal && !HitFlash.List(renderer, renderer.MaterialInUse(0).Color))
        {
            LogManager.LogAlertDebug($"'renderer' is already existed in the rendererList. playerObjID:{ObjID}");
        }
    }

    public void FollowUp(List<Renderer> renderers, List<Node>? effects = null)
    {
        if (!EntityUtil.IsMaster(ObjID))
        {
            if (ModelParts.OwnLayer(Model) == Layers.PLAYER)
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
