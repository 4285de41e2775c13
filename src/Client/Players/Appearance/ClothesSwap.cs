/*
 * Fetches the template for a request's clothes and moves its skinned body onto the model. Begin
 * decides whether anything changes and starts the load; LoadClothesDone builds a copy, PutOn takes
 * body and effects from it, and the rest of the copy is destroyed. The Outfit records the item
 * worn, its renderers and the pending load, while AvatarInfo points to the present body and
 * effects, from which the next change starts.
 */
using Engine.Animation;
using Engine.Content;
using Engine.Effects;
using Engine.Rendering;

namespace Client.Players;

/// <summary>Changes clothes by skinning another body onto the model's own skeleton.</summary>
internal static class ClothesSwap
{
    public static void Begin(LookRequest? request)
    {
        if (request?.Outfit is not { } outfit)
        {
            return;
        }

        // Before both early exits, so that a load left from an earlier request does not put older
        // clothes on after this one is settled.
        outfit.Loads.Cancel(EquipType.CLOTHES);
        if (request.IsWorn(outfit.Clothes))
        {
            // A pooled body wears them from its last owner, and its new one has no renderers on record yet.
            if (request.IsNormal && outfit.ClothesRenderers is null)
            {
                RegisterUnchanged(request);
            }

            return;
        }

        // Stays null while the load runs and is set again only in PutOn. A missing name, a failed
        // load or an unfit template therefore leaves no item on record.
        outfit.Clothes = null;
        if (ResourceName(request) is { } name)
        {
            // A failed load, or an asset that is no template, reaches LoadClothesDone as null and
            // is logged there.
            ResUtil.LoadPrefab(ResConst.EQUIPMENT_CATEGORY, $"{ResConst.CLOTHES}/{PlayerUtil.JobName(request.Job)}", name,
                outfit.Loads.Begin<Asset?>(EquipType.CLOTHES, loaded => LoadClothesDone(loaded as Template, request)));
        }
    }

    /// <summary>
    /// Puts the present body and its effects on record without swapping anything. For a model that
    /// is not normal it only makes the checks and logs what is missing.
    /// </summary>
    public static void RegisterUnchanged(LookRequest request)
    {
        var model = request.Model;
        if (model.GetComponent<AvatarInfo>() is not { } avatar)
        {
            LogManager.LogError("avatarInfo is null. playerGO:" + model.Name);
        }
        else if (avatar.body.Alive() is not { } body)
        {
            LogManager.LogError("originalClothesRenderer is null. playerGO:" + model.Name);
        }
        else if (request.IsNormal)
        {
            List<Renderer> renderers = [body, .. RenderersOf(avatar.ClothesEffects)];
            request.Outfit.ClothesRenderers = renderers;
            request.SetAvatarRenderer(body);
            request.FollowBudget(renderers);
        }
    }

    /// <summary>
    /// Skips effects that were destroyed meanwhile and those without a renderer.
    /// </summary>
    private static IEnumerable<Renderer> RenderersOf(List<Node> effects) => effects.Select(effect => effect.Alive()?.GetComponent<Renderer>()).OfType<Renderer>();

    /// <summary>
    /// Null means that nothing is to be loaded. The class look takes precedence; otherwise the
    /// first entry of the item's resource list counts, so a list of a and b gives a.
    /// </summary>
    private static string? ResourceName(LookRequest request)
    {
        if (MetaDataManager.Instance.GetRoleMetaData(request.Job) is not { } role)
        {
            return null;
        }

        if (!request.TakesClassLook(role.YDSz, role.XuanRenSz, role.MoRenSz, out string? name))
        {
            if (MetaDataManager.Instance.GetItemMetaData(request.ItemID) is not { } item)
            {
                return null;
            }

            name = item.resource?.FirstOrDefault();
            if (name is null)
            {
                LogManager.LogError(item.resource is null ? "'itemData.resource ' is null." : "'itemData.resource.Count' is 0.");
            }
        }

        // Also catches an empty class look, and a missing or empty resource list, which is then
        // logged twice.
        if (string.IsNullOrEmpty(name))
        {
            LogManager.LogError("'clothesResName' is null or empty.");
            return null;
        }

        return name;
    }

    private static void LoadClothesDone(Template? template, LookRequest request)
    {
        if (template is null)
        {
            LogManager.LogError($"LoadClothesDone failed. clothesPrefab is null. playerObjID:{request.ObjID} clotherMetaID:{request.ItemID}");
            return;
        }

        var copy = template.Instantiate();
        var renderers = PutOn(copy, request.Model, request);
        // PutOn has already moved the body out of the copy and cloned its effects; destroyed
        // earlier, the copy would take them along.
        copy.SetActive(false);
        copy.Destroy();
        if (renderers is not null)
        {
            request.FollowUp(renderers);
        }
    }

    private static List<Renderer>? PutOn(Node copy, Node model, LookRequest request)
    {
        // The three checks precede any change, so a null return leaves the model in its old body.
        if (copy.GetComponentInChildren<SkinnedRenderer>() is not { } body)
        {
            LogManager.LogError("newClothesRenderer is null. The clothes have no skinned renderer. clothes:" + copy.Name);
            return null;
        }

        if (model.GetComponent<AvatarInfo>() is not { } avatar)
        {
            LogManager.LogError("'avatarInfo' is null. Can not find the component 'AvatarInfo'.");
            return null;
        }

        // The parent is required too, because the new body is hung there.
        if (avatar.body.Alive() is not { Transform.Parent: { } holder } old)
        {
            LogManager.LogError("originalClothesRenderer is null. playerGO:" + model.Name);
            return null;
        }

        var skeleton = Reskin(body, holder, model);
        // A local pose is relative to the parent, so it is copied after Reskin has moved the body
        // under the holder.
        body.Transform.SetLocalPose(old.Transform.LocalPosition, old.Transform.LocalRotation, old.Transform.LocalScale);
        request.MarkIfLocal(body);
        old.Node.SetActive(false);

        // A pooled body changes clothes for as long as its scene lasts, and would gather an empty node each time.
        (old.Transform.ChildCount == 0 ? old.Node : (EngineObject)old).Destroy();
        old.Destroy();
        avatar.body = body;
        MoveEffects(copy, model, skeleton, avatar.ClothesEffects);

        // Built after MoveEffects, which destroys the old effects and refills the list.
        List<Renderer> renderers = [body, .. RenderersOf(avatar.ClothesEffects)];
        if (request.IsNormal)
        {
            request.Outfit.ClothesRenderers = renderers;
            request.SetAvatarRenderer(body);
        }

        request.Outfit.Clothes = request.ItemID;
        // Comes last, so that the animator binds to the hierarchy with the new body and effects in
        // it.
        holder.Node.GetComponentInParent<Animator>()?.Rebind();
        return renderers;
    }

    /// <summary>
    /// Hangs the body under the holder, points it at the wearer's bones and returns those bones,
    /// which MoveEffects needs to place the effects.
    /// </summary>
    private static List<Transform> Reskin(SkinnedRenderer body, Transform holder, Node model)
    {
        // Not those of a mount or of wings, whose bones may have the same names.
        var wearer = holder.Node.GetComponentInParent<Animator>();
        // Gathered before the body is moved here, so its own nodes are not among the candidates.
        var skeleton = holder.Node.GetComponentsInChildren<Transform>(includeInactive: true);
        skeleton.RemoveAll(bone => MoverOf(bone, holder) is { } mover && mover != wearer);

        body.Transform.SetParent(holder);
        ModelParts.SetLayer(body.Node, model, ModelParts.OwnLayer(model));
        body.LightProbes = ModelParts.OwnLayer(model) == Layers.UI_PLAYER ? LightProbeMode.Off : body.LightProbes;
        // Bones are matched by name, because those of the copy are destroyed with it. If no bone
        // has the name, the root becomes null.
        body.RootBone = skeleton.Find(bone => bone.Name == body.RootBone?.Name);
        ModelParts.Rebind(body, skeleton, (i, name) => LogManager.LogAlertDebug($"newBones[i] is null. i:{i}; name:{name}."));
        return skeleton;
    }

    /// <summary>
    /// Finds the nearest mover from the bone upwards, stopping short of the holder. Null means that
    /// the bone hangs there without a mover of its own, and it is kept; a bone below a wing's
    /// animator yields that animator and is dropped.
    /// </summary>
    private static Mover? MoverOf(Transform bone, Transform holder)
    {
        for (var node = bone; node is not null && node != holder; node = node.Parent)
        {
            if (node.GetComponent<Mover>() is { } mover)
            {
                return mover;
            }
        }

        return null;
    }

    private static void MoveEffects(Node copy, Node model, List<Transform> skeleton, List<Node> worn)
    {
        worn.ForEach(effect => effect.Alive()?.Destroy());
        worn.Clear();
        foreach (var emitter in copy.GetComponentsInChildren<ParticleEmitter>(includeInactive: true))
        {
            // One clone for each bone named like the emitter's parent: two such bones give two
            // effects, and none gives no effect.
            foreach (var bone in skeleton.Where(bone => bone.Name == emitter.Transform.Parent?.Name))
            {
                var effect = emitter.Node.Instantiate();
                effect.Transform.SetParent(bone);
                effect.Transform.LocalPosition = emitter.Transform.LocalPosition;
                // Takes the layer from the bone that carries the effect, which may differ from the
                // model's.
                ModelParts.SetLayerInChildren(effect, model, ModelParts.OwnLayer(bone.Node));
                worn.Add(effect);
            }
        }
    }
}
