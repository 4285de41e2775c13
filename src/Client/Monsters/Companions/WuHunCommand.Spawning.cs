/*
 * Turns an item ID into a companion's body: read the item's row, get the template from the cache
 * or by loading it, then spawn and set up the body. The path into the world starts in
 * CreateWuHunInstance, which may first poll until the owner has a body, and ends in SpawnWuHun.
 * The path onto the character stage runs from CreateSelectCharacterWuHun to ShowOnStage. Both pass
 * through WithTemplate and Spawn and register the result in WuHunProxy under the owner's ID. A
 * load may end much later, so the callbacks look up owner and proxy anew.
 */
using System.Collections;
using Engine.Content;

namespace Client.Monsters;

// From an item to a body beside its owner, in the world or on the character stage.
public sealed partial class WuHunCommand
{
    private const float OwnerPollSeconds = 0.1f;

    private static readonly Vector3 PlaceOnStage = new(-3.61f, 25.7f, -19.32f);

    /// <summary>
    /// One timer serves the whole command object, so it can wait for one owner at a time; NoTimer
    /// means that it waits for nobody.
    /// </summary>
    private int _waitingOwnerTimer = TimerManager.NoTimer;

    private static void CreateWuHun(int ownerID, int itemID)
    {
        if (Tables.GetItemMetaData(itemID) is { } item)
        {
            LogManager.LogDebug($"CreateWuHun. playerObjID:{ownerID}; wuHunMetaID:{itemID}; wuHunName:{item.name}.");
            WithTemplate(ownerID, item, template => SpawnWuHun(template, ownerID, item));
        }
    }

    /// <summary>
    /// With a cached template, use runs before this method returns; otherwise it runs when the load
    /// ends, possibly with null, so use must cope with both.
    /// </summary>
    private static void WithTemplate(int ownerID, ItemMetaData item, Action<Template?> use)
    {
        if (item.resource is not [var group, var name, ..])
        {
            LogManager.LogError(item.resource is null or [] ? $"resource.Count == 0. wuHunMetaID:{item.ID}" : $"resource.Count < 2. wuHunMetaID:{item.ID}");
            return;
        }

        if (ProxyUtil.WuHunProxy is not { } companions)
        {
            return;
        }

        // Reassigned so that the cached and the loaded path both go through the request kept under
        // this owner, which TryDespawn cancels.
        use = companions.Loads.Begin(ownerID, use);
        if (companions.GetWuHunPrefab(name, out var cached))
        {
            if (Require.That(cached, $"wuHunPrefab is null. wuHunModel:{name}"))
            {
                use(cached);
            }
        }
        else if (ManagerUtil.ResourceManager is var resources && Require.That(resources, "resourceManager is null."))
        {
            resources.LoadPrefab(WuHunConst.WU_HUN, group, name, loaded =>
            {
                // Stored before use is called, and whatever has become of the request, so that the
                // next companion with this model finds it in the cache.
                companions.AddWuHunPrefab(name, loaded as Template);
                use(loaded as Template);
            });
        }
    }

    private static void SpawnWuHun(Template? template, int ownerID, ItemMetaData? item)
    {
        if (!Require.That(template, "SpawnWuHun failed. wuHunPrefab is null.") || !Require.That(item, "SpawnWuHun failed. wuHunItemMetaData is null."))
        {
            return;
        }

        var owner = WuHunUtil.GetOwnerTF(ownerID);
        if (!Require.Hoped(owner, $"SpawnWuHun interrupted. ownerTF is null. ownerObjID:{ownerID}") || Spawn(template, ownerID, item) is not { } companion)
        {
            return;
        }

        companion.OwnerObjID = ownerID;
        // A body exists from here on, so a failure must hand it back to the pool. The proxy then
        // holds no trace of it: LearnSkills runs before Register, and a refused Register adds
        // nothing.
        if (!LearnSkills(companion, item) || !Register(companion, ownerID))
        {
            ObjectPoolUtil.Despawn(companion.Node, WuHunConst.WU_HUN);
            return;
        }

        // The argument has no effect: SetAIState copies the companion's own Enabled to the graph,
        // which OnDespawned had switched off.
        companion.SetAIState(false);
        WuHunUtil.SetWuHunSpawnPosition(companion, owner);
        if (OwnerAttributes(ownerID) is { } attributes)
        {
            companion.SetSpeed(attributes.GetAttributeFinalValueByType(AttributeType.MOVE_SPEED));
        }

        // Without a PlayerProxy the comparison is null == false, which does not hold, so the
        // companion stays visible.
        if (!EntityUtil.IsMaster(ownerID) && WuHunUtil.IsOnMap && ProxyUtil.PlayerProxy?.IsPlayerVisible(ownerID) == false)
        {
            companion.IsVisible = false;
        }
    }

    /// <summary>
    /// The body starts at the origin, and the caller places it. If it has no WuHun component, it is
    /// already back in the pool when null is returned.
    /// </summary>
    private static WuHun? Spawn(Template template, int ownerID, ItemMetaData item)
    {
        if (ObjectPoolUtil.Spawn(template, Vector3.Zero, Quaternion.Identity, WuHunConst.WU_HUN) is not { } body)
        {
            return null;
        }

        body.Name = $"{template.Name}_{ownerID}";
        var companion = body.GetComponent<WuHun>();
        if (Require.That(companion, $"wuHun is null. wuHunGO:{body.Name}"))
        {
            companion.MetaID = item.ID;
        }
        else
        {
            ObjectPoolUtil.Despawn(body, WuHunConst.WU_HUN);
        }

        return companion;
    }

    /// <summary>
    /// With connectSkill [101, 202], 101 becomes MorphSkillID and 202 SkillID; with [101] alone
    /// BlowSkillID is null and the spawn is given up.
    /// </summary>
    private static bool LearnSkills(WuHun companion, ItemMetaData item)
    {
        if (item is not { MorphSkillID: { } morphSkillID, BlowSkillID: { } blowSkillID })
        {
            LogManager.LogError($"connectSkill.Count < 2. wuHunMetaID:{item.ID}");
            return false;
        }

        (companion.MorphSkillID, companion.SkillID) = (morphSkillID, blowSkillID);
        return true;
    }

    private static bool Register(WuHun companion, int ownerID) =>
        ProxyUtil.WuHunProxy is var companions && Require.That(companions, "wuHunProxy is null.") && companions.AddWuHun(ownerID, companion);

    /// <summary>
    /// Null if a link on the way to the attributes is missing; SpawnWuHun then leaves the speed as
    /// it is.
    /// </summary>
    private static EntityAttributeInfo? OwnerAttributes(int ownerID)
    {
        if (EntityUtil.IsMaster(ownerID))
        {
            return ProxyUtil.MasterProxy is { } master && Require.That(master.PlayerInfo, "masterInfo is null.")
                && Require.That(master.PlayerInfo.AttributeInfo, "masterAttributeInfo is null.") ? master.PlayerInfo.AttributeInfo : null;
        }

        return ProxyUtil.PlayerProxy?.GetPlayerInfo(ownerID) is { } owner
            && Require.That(owner.AttributeInfo, $"playerAttributeInfo is null. playerObjID:{ownerID}") ? owner.AttributeInfo : null;
    }

    /// <summary>
    /// Holds at all times for the local player, so LookForOwner goes on polling until their body is
    /// there.
    /// </summary>
    private static bool MayStillCome(int ownerID) =>
        EntityUtil.IsMaster(ownerID) || ProxyUtil.PlayerProxy is { } players && (players.PlayerIsAdding(ownerID) || players.GetPlayerInfo(ownerID) is not null);

    /// <summary>
    /// For example, "12|3004" shows item 3004 beside character 12; parts after the second are
    /// ignored.
    /// </summary>
    private static void CreateSelectCharacterWuHun(string? text)
    {
        if (string.IsNullOrEmpty(text))
        {
            LogManager.LogAlertDebug("'str' is null or empty.", "PlayerCommand.UpdatePlayerAvatar");
        }
        else if (text.Split('|') is not [var first, var second, ..] || !int.TryParse(first, out int characterID) || !int.TryParse(second, out int itemID))
        {
            LogManager.LogError($"CreateSelectCharacterWuHun failed. The text is not 'character|item'. str:{text}");
        }
        else if (Tables.GetItemMetaData(itemID) is { } item)
        {
            LogManager.LogDebug($"CreateWuHun. characterObjID:{characterID}; wuHunMetaID:{itemID}; wuHunName:{item.name}.");
            WithTemplate(characterID, item, template => ShowOnStage(template, characterID, item));
        }
    }

    private static void ShowOnStage(Template? template, int characterID, ItemMetaData? item)
    {
        if (ProxyUtil.WuHunProxy is not { } companions)
        {
            return;
        }

        // The character's place must be free first, because AddWuHun refuses a second companion.
        TryDespawn(companions, characterID);
        if (Require.That(template, "wuHunPrefab is null.") && Require.That(item, "wuHunItemMetaData is null.") && Spawn(template, characterID, item) is { } companion)
        {
            companion.Transform.Position = PlaceOnStage;
            companions.AddWuHun(characterID, companion);
        }
    }

    private static void DespawnSelectCharacterWuHun(object? param)
    {
        // The pattern matches a boxed double and not a boxed int; the cast below drops a fraction.
        if (param is not double characterID)
        {
            LogManager.LogError("param is not double.");
        }
        else if (ProxyUtil.WuHunProxy is { } companions)
        {
            TryDespawn(companions, (int)characterID);
        }
    }

    private void CreateWuHunInstance(object? param, bool replace)
    {
        if (param is not IList { Count: 2 } args || args[0] is not int ownerID || args[1] is not int itemID)
        {
            LogManager.LogError(param is IList { Count: not 2 } ? "args.Length is not 2." : "args is null.");
            return;
        }

        // Without replace, a companion that is already there makes Register refuse the new one,
        // whose body then goes back to the pool.
        if (replace)
        {
            DespawnWuHun(ownerID);
        }

        if (WuHunUtil.GetOwnerTF(ownerID).IsAlive())
        {
            CreateWuHun(ownerID, itemID);
        }
        else if (_waitingOwnerTimer != TimerManager.NoTimer)
        {
            LogManager.LogError("_waitOwnerTimer != -1");
        }
        else
        {
            _waitingOwnerTimer = TimerUtil.Every(OwnerPollSeconds, (_, _) => LookForOwner(ownerID, itemID));
        }
    }

    /// <summary>
    /// Each tick has one of three results: the owner has a body, so polling stops and the companion
    /// is created; they may still come, so nothing changes; or they are gone, and polling stops
    /// without a companion.
    /// </summary>
    private void LookForOwner(int ownerID, int itemID)
    {
        if (_waitingOwnerTimer == TimerManager.NoTimer)
        {
            LogManager.LogDebug("_waitOwnerTimer == -1");
        }
        else if (WuHunUtil.GetOwnerTF(ownerID).IsAlive())
        {
            TimerUtil.Remove(ref _waitingOwnerTimer);
            CreateWuHun(ownerID, itemID);
        }
        else if (!MayStillCome(ownerID))
        {
            TimerUtil.Remove(ref _waitingOwnerTimer);
        }
    }
}
