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
        if (ProxyUtil.AvatarProxy is not { } looks)
        {
            return;
        }

        looks.Loads.Cancel(EquipType.WING, objID);
        if (itemID == 0)
        {
            LogManager.LogDebug("'wingMetaID' is 0. Despawn wing", "AvatarCommand.SetWing");
            TakeOffWing(looks, objID);
        }
        else if (Resources(itemID, 2, "'itemData.resource ' is null. wingID: ", "'itemData.resource.Count' is 0. wingID: ", "'wingResNames' is null.") is not [var group, var name, ..])
        {
            return;
        }
        else if (looks.GetWingPrefab(name).Alive() is { } cached)
        {
            SpawnWing(looks, cached, model, objID);
        }
        else
        {
            var isWanted = looks.Loads.Begin(EquipType.WING, objID);
            ResUtil.LoadPrefab(ResConst.EQUIPMENT_CATEGORY, $"{ResConst.WING}/{group}", name, loaded => LoadWingDone(looks, loaded, name, isWanted() ? model : null, objID));
        }
    }

    public static void SetDragon(Node? playerOrgGO, int objID, int itemID)
    {
        if (playerOrgGO.Alive() is not { } model)
        {
            LogManager.LogError("SetDragon failed. playerOrgGO is null.");
            return;
        }

        objID = objID == 0 ? model.InstanceId : objID;
        LogManager.LogDebug($"Start to SetDragon. playerOrgGO:{model.Name}; playerObjID:{objID}; dragonMetaID:{itemID}.");
        if (ProxyUtil.AvatarProxy is not { } looks)
        {
            return;
        }

        looks.Loads.Cancel(EquipType.DRAGON, objID);
        if (itemID == 0)
        {
            LogManager.LogDebug("'dragonMetaID' is 0. Despawn dragon", "AvatarCommand.SetDragon");
            TakeOffDragon(looks, objID);
        }
        else if (Resources(itemID, 1, "'itemData.resource ' is null. dragonID: ", "'itemData.resource.Count' is 0. dragonID: ", "'dragonResNames' is null.") is not [var name, ..])
        {
            return;
        }
        else if (looks.GetDragonPrefab(name).Alive() is { } cached)
        {
            SpawnDragon(looks, cached, model, objID);
        }
        else
        {
            var isWanted = looks.Loads.Begin(EquipType.DRAGON, objID);
            ResUtil.LoadPrefab(ResConst.EFFECT_CATEGORY, "EF_Long", name, loaded => LoadDragonDone(looks, loaded, name, isWanted() ? model : null, objID));
        }
    }

    // Without a model the request has been overtaken, and the template is only kept for the next.
    private static void LoadWingDone(AvatarProxy looks, Asset? loaded, string name, Node? model, int objID)
    {
        var template = loaded as Template;
        if (!Require.That(template, $"wingPrefab is null. wingName:{name}"))
        {
            return;
        }

        looks.AddWingPrefab(name, template);
        if (model is not null)
        {
            SpawnWing(looks, template, model, objID);
        }
    }

    private static void LoadDragonDone(AvatarProxy looks, Asset? loaded, string name, Node? model, int objID)
    {
        if (looks.GetDragonPrefab(name) is null && loaded is Template fresh)
        {
            looks.AddDragonPrefab(name, fresh);
        }

        var template = looks.GetDragonPrefab(name);
        if (Require.That(template, $"dragonPrefab is null. dragonName:{name}") && model is not null)
        {
            SpawnDragon(looks, template, model, objID);
        }
    }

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

    // Only a player's id names a body of the world: the id of a figure on the stage or an image may look like anything.
    private static Node? Wearer(Node model, int objID)
    {
        if (model.Alive()?.GetComponent<Entity>() is null)
        {
            return model.Alive();
        }

        if (EntityUtil.GetEntityGOByObjID(objID).Alive() is { } body)
        {
            return body;
        }

        LogManager.LogAlertDebug("'playerObj' is null.");
        return ModelParts.StillServes(model, objID) ? model : null;
    }

    private static void SpawnWing(AvatarProxy looks, Template template, Node model, int objID)
    {
        if (Wearer(model, objID) is not { } wearer)
        {
            return;
        }

        TakeOffWing(looks, objID);
        if (WingPiece(wearer) is { AttachTF: { } back } piece && ObjectPoolUtil.Spawn(template, back.Position, back.Rotation, WingPool) is { } wing)
        {
            var pose = template.Root.Transform;
            piece.EquipmentGO = wing;
            wing.Transform.SetParent(back);
            wing.Transform.SetLocalPose(Vector3.Up * pose.LocalPosition.Y, Quaternion.Identity, pose.LocalScale);
            looks.AddWingGO(objID, wing);
            Settle(wing, wearer, objID);
        }
    }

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

    private static void SpawnDragon(AvatarProxy looks, Template template, Node model, int objID)
    {
        if (Wearer(model, objID) is not { } wearer)
        {
            LogManager.LogAlertDebug($"SetDragon failed. playerGO is null. playerObjID:{objID}");
            return;
        }

        TakeOffDragon(looks, objID);
        if (ObjectPoolUtil.Spawn(template, Vector3.Zero, Quaternion.Identity, DragonPool) is { } dragon)
        {
            dragon.Transform.SetParent(wearer.Transform);
            dragon.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity, Vector3.One);
            looks.AddDragonGO(objID, dragon);
            Settle(dragon, wearer, objID);
        }
    }

    private static void Settle(Node ornament, Node wearer, int objID)
    {
        ModelParts.SetLayerInChildren(ornament, wearer, ModelParts.OrnamentLayer(wearer));
        if (ModelParts.OwnLayer(wearer) == Layers.PLAYER && ModelParts.ShownByBudget(objID) == false)
        {
            ornament.SetActive(false);
        }
    }

    private static void TakeOffWing(AvatarProxy looks, int objID)
    {
        if (looks.GetWingGO(objID) is { } wing)
        {
            GiveBack(wing, WingPool);
            looks.RemoveWingGO(objID);
        }
    }

    private static void TakeOffDragon(AvatarProxy looks, int objID)
    {
        if (looks.GetDragonGO(objID) is { } dragon)
        {
            GiveBack(dragon, DragonPool);
            looks.RemoveDragonGO(objID);
        }
    }

    private static void GiveBack(Node ornament, string pool)
    {
        ornament.SetActive(true);
        ObjectPoolUtil.Despawn(ornament, pool, returnToPool: true);
    }
}
