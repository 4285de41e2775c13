/*
 * Puts a wing or a dragon on a model, exchanges it, or takes it off when the item ID is 0. SetWing
 * and SetDragon follow the same path: cancel the slot's pending load, look up the resource names,
 * then spawn from the cached template or load it first. The model's Outfit remembers the present
 * wing and dragon, and the spawn methods give the old one back to its pool before they take a new
 * one. A wing also needs an Equipment piece, whose bone it hangs on, while a dragon hangs on the
 * model itself.
 */
using Engine.Content;

namespace Client.Players;

/// <summary>Wings and dragons: pooled objects that hang on a model until they are replaced or taken off.</summary>
internal static class Ornaments
{
    private const string WingPool = "Wing";
    private const string DragonPool = "Fx";

    public static void SetWing(Node? playerOrgGO, int objID, int itemID)
    {
        if (playerOrgGO.Alive() is not { } model)
        {
            LogManager.LogError($"SetWing failed. playerOrgGO is null. playerObjID:{objID} wingMetaID:{itemID}");
            return;
        }

        LogManager.LogDebug($"Start to SetWing. playerOrgGO:{model.Name}; playerObjID:{objID}; wingMetaID:{itemID}.");
        var outfit = Outfit.Of(model);
        // Comes before the branches, so that an earlier wing still loading cannot arrive after
        // this request has taken the wing off or put on another.
        outfit.Loads.Cancel(EquipType.WING);
        if (itemID == 0)
        {
            LogManager.LogDebug("'wingMetaID' is 0. Despawn wing", "AvatarCommand.SetWing");
            TakeOffWing(outfit);
        }
        else if (Resources(itemID, 2, "'itemData.resource ' is null. wingID: ", "'itemData.resource.Count' is 0. wingID: ", "'wingResNames' is null.") is not [var group, var name, ..]
            || ProxyUtil.AvatarProxy is not { } looks)
        {
            // The wing worn so far stays on here, because only the zero case and SpawnWing take it
            // off.
            return;
        }
        else if (looks.GetWingPrefab(name).Alive() is { } cached)
        {
            SpawnWing(cached, outfit, objID);
        }
        else
        {
            var use = outfit.Loads.Begin<Template>(EquipType.WING, template => SpawnWing(template, outfit, objID));
            ResUtil.LoadPrefab(ResConst.EQUIPMENT_CATEGORY, $"{ResConst.WING}/{group}", name, loaded =>
            {
                if (Require.That(loaded as Template, $"wingPrefab is null. wingName:{name}", out var template))
                {
                    // Cached before use is called, so the template serves later requests even if
                    // this one has been cancelled in the meantime.
                    looks.AddWingPrefab(name, template);
                    use(template);
                }
            });
        }
    }

    public static void SetDragon(Node? playerOrgGO, int objID, int itemID)
    {
        if (playerOrgGO.Alive() is not { } model)
        {
            LogManager.LogError("SetDragon failed. playerOrgGO is null.");
            return;
        }

        LogManager.LogDebug($"Start to SetDragon. playerOrgGO:{model.Name}; playerObjID:{objID}; dragonMetaID:{itemID}.");
        var outfit = Outfit.Of(model);
        outfit.Loads.Cancel(EquipType.DRAGON);
        if (itemID == 0)
        {
            LogManager.LogDebug("'dragonMetaID' is 0. Despawn dragon", "AvatarCommand.SetDragon");
            TakeOffDragon(outfit);
        }
        else if (Resources(itemID, 1, "'itemData.resource ' is null. dragonID: ", "'itemData.resource.Count' is 0. dragonID: ", "'dragonResNames' is null.") is not [var name, ..]
            || ProxyUtil.AvatarProxy is not { } looks)
        {
            return;
        }
        else if (looks.GetDragonPrefab(name).Alive() is { } cached)
        {
            SpawnDragon(cached, outfit, objID);
        }
        else
        {
            var use = outfit.Loads.Begin<Template>(EquipType.DRAGON, template => SpawnDragon(template, outfit, objID));
            ResUtil.LoadPrefab(ResConst.EFFECT_CATEGORY, "EF_Long", name, loaded =>
            {
                // Another request for the same dragon may have filled the cache while this one was
                // loading; that entry is then kept and used below.
                if (looks.GetDragonPrefab(name) is null && loaded is Template fresh)
                {
                    looks.AddDragonPrefab(name, fresh);
                }

                if (Require.That(looks.GetDragonPrefab(name), $"dragonPrefab is null. dragonName:{name}", out var template))
                {
                    use(template);
                }
            });
        }
    }

    /// <summary>
    /// Gives a list of at least count names: a wing needs two, its group and its name, and a dragon
    /// one. A missing item row gives null without a message from here, while a null or short list
    /// gives null and logs two.
    /// </summary>
    private static List<string>? Resources(int itemID, int count, string whenNull, string whenShort, string inEitherCase)
    {
        if (MetaDataManager.Instance.GetItemMetaData(itemID) is not { } item)
        {
            return null;
        }

        if (item.resource?.Count >= count)
        {
            return item.resource;
        }

        LogManager.LogError((item.resource is null ? whenNull : whenShort) + itemID);
        LogManager.LogError(inEitherCase);
        return null;
    }

    private static void SpawnWing(Template template, Outfit outfit, int objID)
    {
        // Done before the spawn, so the model ends up without a wing if no piece is found or the
        // pool gives nothing.
        TakeOffWing(outfit);
        if (WingPiece(outfit.Node) is { AttachTF: { } back } piece && ObjectPoolUtil.Spawn(template, back.Position, back.Rotation, WingPool) is { } wing)
        {
            var pose = template.Root.Transform;
            piece.EquipmentGO = outfit.Wing = wing;
            wing.Transform.SetParent(back);
            // Only the height of the template's position counts: (0.2, 1.5, -0.3) becomes (0, 1.5,
            // 0). The pose is relative to the bone, so it has to follow SetParent.
            wing.Transform.SetLocalPose(Vector3.Up * pose.LocalPosition.Y, Quaternion.Identity, pose.LocalScale);
            Settle(wing, outfit.Node, objID);
        }
    }

    /// <summary>
    /// Finds the piece by the first entry of AvatarInfo.wingNames; further entries are not looked
    /// at. A null or empty list gives null without a message, and the model then gets no wing.
    /// </summary>
    private static Equipment? WingPiece(Node wearer)
    {
        if (wearer.GetComponent<EquipmentManager>() is not { } pieces)
        {
            LogManager.LogAlertDebug($"'equipmentManager' is null. playerGO {wearer.Name}", "AvatarSystem.SetWing");
        }
        else if (wearer.GetComponent<AvatarInfo>() is not { } avatar)
        {
            LogManager.LogAlertDebug("'avatarInfo' is null.", "AvatarSystem.GetWingNameList");
        }
        else if (avatar.wingNames is [var name, ..])
        {
            if (pieces.GetEquipment(name) is { } piece)
            {
                return piece;
            }

            LogManager.LogError("'equipment' is null. equipmentName " + name);
        }

        return null;
    }

    private static void SpawnDragon(Template template, Outfit outfit, int objID)
    {
        TakeOffDragon(outfit);
        if (ObjectPoolUtil.Spawn(template, Vector3.Zero, Quaternion.Identity, DragonPool) is { } dragon)
        {
            outfit.Dragon = dragon;
            dragon.Transform.SetParent(outfit.Transform);
            // Unlike a wing, a dragon takes neither height nor scale from its template.
            dragon.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity, Vector3.One);
            Settle(dragon, outfit.Node, objID);
        }
    }

    /// <summary>
    /// A null from ShownByBudget is not false, so the local player's ornament, or one in a scene
    /// without a budget, stays active.
    /// </summary>
    private static void Settle(Node ornament, Node wearer, int objID)
    {
        ModelParts.SetLayerInChildren(ornament, wearer, ModelParts.OrnamentLayer(wearer));
        if (ModelParts.OwnLayer(wearer) == Layers.PLAYER && ModelParts.ShownByBudget(objID) == false)
        {
            ornament.SetActive(false);
        }
    }

    /// <summary>
    /// Can be called on a model that has no wing or no EquipmentManager; both cases pass through
    /// without effect.
    /// </summary>
    private static void TakeOffWing(Outfit outfit)
    {
        // The pool may hand the wing to somebody else.
        foreach (var piece in outfit.GetComponent<EquipmentManager>()?.GetEquipments(EquipmentType.WING) ?? [])
        {
            piece.EquipmentGO = null;
        }

        GiveBack(outfit.Wing, WingPool);
        outfit.Wing = null;
    }

    private static void TakeOffDragon(Outfit outfit)
    {
        GiveBack(outfit.Dragon, DragonPool);
        outfit.Dragon = null;
    }

    private static void GiveBack(Node? ornament, string pool)
    {
        // Outfit reads a destroyed wing or dragon as null, so such a node is not handed to the
        // pool.
        if (ornament is not null)
        {
            // Settle may have hidden it for the budget, and Settle never turns an ornament on
            // again for its next wearer, so it must go back active.
            ornament.SetActive(true);
            ObjectPoolUtil.Despawn(ornament, pool, returnToPool: true);
        }
    }
}
