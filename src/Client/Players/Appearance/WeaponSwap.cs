/*
 * Exchanges the weapon on a model by loading the new templates and moving their parts onto the
 * weapon nodes that are already there. Begin decides whether a swap is needed: an unchanged weapon
 * only has its renderers and effects registered again, and another one is loaded and handed to
 * Swap. Swap makes a temporary copy per piece, SwapPiece takes the body and effects from it, and
 * the rest of the copy is destroyed. One instance serves one request and gathers the renderers in
 * _renderers, while Outfit carries the result from one request to the next.
 */
using Engine.Content;
using Engine.Rendering;

namespace Client.Players;

/// <summary>Changes a weapon on the model's equipment pieces, which stay: only their bodies and effects are exchanged.</summary>
internal sealed class WeaponSwap(LookRequest request)
{
    private readonly Node _model = request.Model;
    private readonly Outfit _outfit = request.Outfit;
    private readonly List<Renderer> _renderers = [];

    public static void Begin(LookRequest? request)
    {
        if (request?.Outfit is not { } outfit)
        {
            return;
        }

        outfit.Loads.Cancel(EquipType.WEAPON);
        // The stage look, item ID -1, never counts as worn and so is swapped each time. For a worn
        // item the registration is still needed, because a pooled body keeps its weapon while
        // OnDespawn drops its renderer lists.
        if (request.IsWorn(outfit.Weapon))
        {
            new WeaponSwap(request).RegisterUnchanged();
            ClothesSwap.RegisterUnchanged(request);
            return;
        }

        // Null equals no item ID, not even 0, so asking for the same weapon again after a failed
        // load or swap starts afresh instead of passing as worn.
        outfit.Weapon = null;
        if (ResourceNames(request) is { } names)
        {
            string group = $"{ResConst.WEAPON}/{PlayerUtil.JobName(request.Job)}";
            ManagerUtil.ResourceManager?.LoadPrefab(ResConst.EQUIPMENT_CATEGORY, group, [.. names],
                outfit.Loads.Begin<Dictionary<int, Asset?>>(EquipType.WEAPON, new WeaponSwap(request).Swap));
        }
    }

    /// <summary>
    /// Chooses between the class's lists and the item's row. Outside the guide copy, item 0 gives
    /// role.MoRenWq, -1 gives role.XuanRenWq, and any other ID gives item.resource; inside it,
    /// role.YDWq wins whatever the ID. A null or empty list ends as null, so Begin loads nothing.
    /// </summary>
    private static List<string>? ResourceNames(LookRequest request)
    {
        if (MetaDataManager.Instance.GetRoleMetaData(request.Job) is not { } role)
        {
            return null;
        }

        if (!request.TakesClassLook(role.YDWq, role.XuanRenWq, role.MoRenWq, out var names))
        {
            if (MetaDataManager.Instance.GetItemMetaData(request.ItemID) is not { } item)
            {
                return null;
            }

            names = item.resource is [_, ..] ? item.resource : null;
            if (names is null)
            {
                LogManager.LogError((item.resource is null ? "'itemData.resource ' is null. weaponID: " : "'itemData.resource.Count' is 0. weaponID: ") + request.ItemID);
            }
        }

        if (names is not [_, ..])
        {
            LogManager.LogError(names is null ? "'weaponResNames' is null." : "'weaponResNames.Count' is 0.");
            return null;
        }

        return names;
    }

    /// <summary>
    /// A piece without a node, as a wing's is until one is spawned, counts as not found, so callers
    /// may rely on EquipmentGO being set.
    /// </summary>
    private static Equipment? PieceOf(EquipmentManager pieces, string name)
    {
        if (pieces.GetEquipment(name) is { EquipmentGO: not null } piece)
        {
            return piece;
        }

        LogManager.LogError("'equipment' is null. equipmentName " + name);
        return null;
    }

    private static WeaponAvatarInfo? BodiesOf(Node piece) =>
        Require.Found(piece.GetComponent<WeaponAvatarInfo>(), "originalWeaponAvatarInfo is null. originalWeapon:" + piece.Name);

    /// <summary>
    /// The paths are relative to the weapon's root and are looked up with Transform.Find. A weapon
    /// without the component has none, so callers need no null check.
    /// </summary>
    private static string[] EffectPathsOf(Node weapon) => weapon.GetComponent<EquipmentEffects>()?.effectPaths ?? [];

    private List<string>? GetEquipNames() => Require.Found(_model.GetComponent<AvatarInfo>(), "avatarInfo is null. playerGO:" + _model.Name)?.weaponNames;

    private void RegisterUnchanged()
    {
        if (GetEquipNames() is not { } names || Require.Found(_model.GetComponent<EquipmentManager>(), "equipmentManager is null. playerGO:" + _model.Name) is not { } pieces)
        {
            return;
        }

        // The list is emptied without destroying anything: the effects still hang on the weapon
        // and are found again by their paths below.
        _outfit.WeaponEffects.Clear();
        foreach (string name in names)
        {
            if (PieceOf(pieces, name) is not { EquipmentGO: { } weapon } piece || BodiesOf(weapon) is not { } bodies)
            {
                // One incomplete piece does not keep the others from being registered.
                continue;
            }

            Register(bodies.weaponBody);
            Register(bodies.skinWeaponBody);
            RegisterFx(piece);
            foreach (string path in EffectPathsOf(weapon))
            {
                RegisterEffect(Require.Found(weapon.Transform.Find(path), "effectTF is null. path:" + path));
            }
        }

        if (request.IsNormal)
        {
            // Fills the list only when it is null, as after a stay in the pool; a list that is
            // already there is kept.
            _outfit.WeaponRenderers ??= _renderers;
            request.FollowBudget(_renderers, _outfit.WeaponEffects);
        }
    }

    private void Swap(Dictionary<int, Asset?> templates)
    {
        // The old look is first touched here, on arrival, so the old weapon stays whole while the
        // new one loads.
        _outfit.DestroyWeaponEffects();
        _outfit.WeaponRenderers = null;
        if (_model.GetComponent<EquipmentManager>() is not { } pieces)
        {
            LogManager.LogAlertDebug($"'equipmentManager' is null. playerGO:{_model.Name}");
            return;
        }

        if (GetEquipNames() is not { } names)
        {
            return;
        }

        for (int i = 0; i < names.Count; i++)
        {
            // Template i goes on the piece called weaponNames[i], so the two orders must agree. A
            // missing piece or template ends the swap with Weapon still null, even if earlier
            // pieces have already been changed.
            if (PieceOf(pieces, names[i]) is not { } piece || Require.Found(templates.GetValueOrDefault(i) as Template, "weaponPrefab is null. i:" + i) is not { } template)
            {
                return;
            }

            var copy = template.Instantiate();
            SwapPiece(piece, copy, template.Root.Name);
            // By now the parts worth keeping hang on the held weapon, so this must stay behind
            // SwapPiece.
            copy.SetActive(false);
            copy.Destroy();
        }

        _outfit.WeaponRenderers = request.IsNormal ? _renderers : null;
        _outfit.Weapon = request.ItemID;
        request.FollowUp(_renderers, _outfit.WeaponEffects);
    }

    private void SwapPiece(Equipment piece, Node copy, string name)
    {
        var weapon = piece.EquipmentGO!;
        weapon.Name = name;
        // On the UI layer the weapon gives up the scale it was built with.
        if (ModelParts.OwnLayer(_model) == Layers.UI_PLAYER)
        {
            weapon.Transform.LocalScale = Vector3.One;
        }

        if (BodiesOf(weapon) is not { } held || Require.Found(copy.GetComponent<WeaponAvatarInfo>(), "newWeaponAvatarInfo is null. newWeaponGO:" + copy.Name) is not { } fresh)
        {
            return;
        }

        // The registry does not know what an earlier owner of this pooled body has left on it.
        piece.WeaponFx.Alive()?.DestroyImmediate();
        // Removed at once, so that lookups by path further down no longer meet the old effects
        // when the new ones use the same paths.
        Array.ForEach(EffectPathsOf(weapon), path => weapon.Transform.Find(path)?.Node.DestroyImmediate());
        // Three outcomes: an invalid job keeps its old body but still receives the new effects, a
        // successful body swap goes on to them, and a failed one returns before any effect is
        // moved.
        if (request.Job is < (int)PlayerJob.YU_LONG or > (int)PlayerJob.XUAN_LING)
        {
            LogManager.LogError("Invalid playerJob: " + request.Job);
        }
        else if ((request.Job == (int)PlayerJob.HU_SHA ? SwapMesh(held, fresh) : SwapSkin(held, fresh)) is var (body, seat))
        {
            ModelParts.SetLayer(body.Node, _model, ModelParts.OwnLayer(_model));
            // The shader has to be set before Register, which reads the colour of the material in
            // use for the hit flash.
            request.MarkIfLocal(body);
            Register(body);
            AddFx(piece, fresh.FX_Weapon, seat);
        }
        else
        {
            return;
        }

        // MoveEffect does its work while the filter runs, once per path, and only paths that were
        // really moved are kept. The next swap uses this list to find what it must remove.
        weapon.GetOrAddComponent<EquipmentEffects>().effectPaths = [.. EffectPathsOf(copy).Where(path => MoveEffect(copy, weapon, path))];
    }

    /// <summary>Gives the new body, and the node whose place the weapon's effect takes.</summary>
    private static (Renderer Body, Transform Seat)? SwapSkin(WeaponAvatarInfo held, WeaponAvatarInfo fresh)
    {
        if (Require.Found(held.skinWeaponBody, "originalWeaponRenderer is null. originalWeapon:" + held.Name) is not { } old
            || Require.Found(fresh.skinWeaponBody, "newWeaponRenderer is null. newWeaponGO:" + fresh.Name) is not { } body
            || Require.Found(old.Transform.Parent, "originalWeaponRendererParent is nil. originalWeaponRendererTF:" + old.Name) is not { } holder)
        {
            return null;
        }

        body.Transform.SetParent(holder, keepWorldPose: false);
        // The new skin still points at bones of the copy, which is about to be destroyed, so it is
        // bound to the bones of the same names under the held weapon.
        ModelParts.Rebind(body, holder.Node.GetComponentsInChildren<Transform>(includeInactive: true), (_, _) => LogManager.LogError("(tempWeaponBones[j] is null."));
        old.Node.SetActive(false);
        old.Node.Destroy();
        old.Destroy();
        // Later swaps and RegisterUnchanged find the body through this field, which would
        // otherwise still name the destroyed one.
        held.skinWeaponBody = body;
        // AddFx still reads the old body's pose after this, so the old node must not be removed
        // with DestroyImmediate above.
        return (body, old.Transform);
    }

    /// <summary>
    /// Here the held renderer stays and takes over materials, mesh and local pose, so
    /// held.weaponBody needs no update and the source can go with the copy. The seat is the
    /// renderer's own transform, already in its new pose.
    /// </summary>
    private static (Renderer Body, Transform Seat)? SwapMesh(WeaponAvatarInfo held, WeaponAvatarInfo fresh)
    {
        if (Require.Found(held.weaponBody, "originalWeaponRenderer is null. originalWeapon:" + held.Name) is not { } body
            || Require.Found(fresh.weaponBody, "newWeaponRenderer is null. newWeaponGO:" + fresh.Name) is not { } source)
        {
            return null;
        }

        body.SharedMaterials = source.SharedMaterials;
        if (Require.Found(body.Mesh, "originalWeaponMeshFilter is null. originalWeapon:" + held.Name) is null)
        {
            return null;
        }

        body.Mesh = source.Mesh;
        body.Transform.SetLocalPose(source.Transform.LocalPosition, source.Transform.LocalRotation, source.Transform.LocalScale);
        return (body, body.Transform);
    }

    private void AddFx(Equipment piece, Template? template, Transform seat)
    {
        // Assigned even when there is no template, so the piece does not keep pointing at the
        // effect that SwapPiece destroyed.
        piece.WeaponFx = template.Alive()?.Instantiate();
        if (piece.WeaponFx is { } effect)
        {
            effect.Transform.SetParent(piece.EquipmentTF);
            effect.Transform.SetLocalPose(seat.LocalPosition, seat.LocalRotation, template!.Root.Transform.LocalScale);
            ModelParts.SetLayerInChildren(effect, _model, ModelParts.OrnamentLayer(_model));
            RegisterFx(piece);
        }
    }

    /// <summary>
    /// Moves one effect to the same place on the held weapon, keeping its local pose. A path of
    /// "Grip/" plus WEAPON_EFFECT has the parent "Grip"; a path that is WEAPON_EFFECT alone has no
    /// slash to cut at, so it goes to the weapon's root. False keeps the path out of the weapon's
    /// list.
    /// </summary>
    private bool MoveEffect(Node copy, Node weapon, string path)
    {
        string parentPath = path.Replace("/" + AvatarCommand.WEAPON_EFFECT, "", StringComparison.Ordinal);
        if (Require.Found(copy.Transform.Find(path), "effectTF is null. path:" + path) is not { } effect
            || Require.Found(path == AvatarCommand.WEAPON_EFFECT ? weapon.Transform : weapon.Transform.Find(parentPath), "orgParent is null. parentPath:" + parentPath) is not { } parent)
        {
            return false;
        }

        effect.SetParent(parent, keepWorldPose: false);
        RegisterEffect(effect);
        return true;
    }

    /// <summary>
    /// Null and destroyed bodies are passed over, so RegisterUnchanged can offer both kinds of body
    /// without knowing which one the weapon has.
    /// </summary>
    private void Register(Renderer? body)
    {
        if (body.Alive() is { } renderer)
        {
            _renderers.Add(renderer);
            request.SetAvatarRenderer(renderer);
        }
    }

    /// <summary>
    /// These renderers are shown and hidden with the weapon, but are not registered for the hit
    /// flash as a body is.
    /// </summary>
    private void RegisterFx(Equipment piece) => _renderers.AddRange(piece.WeaponFx.Alive()?.GetComponentsInChildren<Renderer>() ?? []);

    private void RegisterEffect(Transform? effect)
    {
        if (effect is not null)
        {
            ModelParts.SetLayerInChildren(effect.Node, _model, ModelParts.OrnamentLayer(_model));
            // Outfit needs the node later, to hide it for the budget and to destroy it at the next
            // swap.
            _outfit.WeaponEffects.Add(effect.Node);
        }
    }
}
