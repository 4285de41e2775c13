/*
 * Answers questions about a character from its object id or node, and keeps no state of its own.
 * The getters pass the id through KeptAs, which picks the kind of storage, and then ask the proxy
 * for that kind. Proxies may be absent, so callers must be ready for null from any getter. The
 * attribute, skill and player records are looked up even while the scene is changing. Fail and
 * NoSuchRecord log an error and supply the null for ids that a getter cannot serve.
 */
namespace Client.Entities;

/// <summary>Tells a character's kind from its object id or its layer, and finds it through the model that owns that kind.</summary>
public static class EntityUtil
{
    // Between two scenes the registries still hold characters that are about to go.
    private static bool SceneStands => ManagerUtil.MySceneManager is { IsChangingState: false };

    public static int GetEntityTypeByObjID(int objID) => (int)KindOf(objID);

    public static EntityType KindOf(int objID) => ObjectIds.KindOf(objID);

    /// <summary>For a character that exists on this device alone.</summary>
    public static int GenerateObjIDForLocal(int entityType, int id) => ObjectIds.Of((EntityType)entityType, id);

    public static bool IsNpc(int objID) => ObjectIds.IsNpc(objID);

    /// <summary>Gatherables and carts have this kind too.</summary>
    public static bool IsMonster(int objID) => ObjectIds.IsMonster(objID);

    public static bool IsPlayer(int objID) => ObjectIds.IsPlayer(objID);

    public static bool IsMirrorPlayer(int objID) => ObjectIds.IsMirror(objID);

    public static bool IsPlayerOrMirror(int objID) => ObjectIds.IsPlayerOrMirror(objID);

    /// <summary>
    /// Without a master record the left side is null, which equals no id, so the answer is false
    /// even for id 0.
    /// </summary>
    public static bool IsMaster(int objID) => ProxyUtil.MasterProxy?.BasicInfo?.ObjID == objID;

    public static bool IsMaster(long entityGUID) => ProxyUtil.MasterProxy?.BasicInfo?.GUID == entityGUID;

    /// <summary>
    /// The null test matters: with no master node, null would otherwise equal null and pass as the
    /// local player.
    /// </summary>
    public static bool IsMaster(Node? go) => go is not null && ProxyUtil.MasterProxy?.MasterGO == go;

    /// <summary>
    /// In these layer tests a missing or dead node yields a null layer, which matches none, so the
    /// answer is false.
    /// </summary>
    public static bool IsPlayer(Node? go) => go.Alive()?.Layer == Layers.PLAYER;

    public static bool IsMonster(Node? go) => go.Alive()?.Layer == Layers.MONSTER;

    public static bool IsNpc(Node? go) => go.Alive()?.Layer == Layers.NPC;

    public static bool IsWuHun(Node? go) => go.Alive()?.Layer == Layers.WU_HUN;

    public static bool IsGather(Node? go) => go.Alive()?.Layer == Layers.GATHER;

    /// <summary>
    /// The id's kind cannot tell a gatherable from a monster, so this asks the gather proxy; it is
    /// true only while the gatherable is registered there and alive.
    /// </summary>
    public static bool IsGather(int objID) => GatherOf(objID) is not null;

    /// <summary>
    /// Elites count as bosses. An id without a record or table row has a null type and fails both
    /// this test and IsNormalMonster, so "not a boss" does not imply "normal".
    /// </summary>
    public static bool IsBossMonster(int objID) => MonsterTypeOf(objID) is MonsterType.ELITE_MONSTER or MonsterType.BOSS;

    public static bool IsNormalMonster(int objID) => MonsterTypeOf(objID) == MonsterType.NORMAL_MONSTER;

    /// <summary>Null during a change of scene, as are the node, the basic record and the name.</summary>
    public static Entity? GetEntity(int objID) => !SceneStands ? null : KeptAs(objID) switch
    {
        EntityType.MASTER => ProxyUtil.MasterProxy?.Player,
        EntityType.MONSTER => ProxyUtil.MonsterProxy is { } monsters
            ? (Entity?)monsters.GetMonster(objID, false).Alive() ?? GatherOf(objID)
            : null,
        EntityType.NPC => ProxyUtil.NpcProxy?.GetNpcByObjID(objID).Alive(),
        EntityType.PLAYER => ProxyUtil.PlayerProxy?.GetPlayer(objID).Alive(),
        var kind => Fail<Entity>($"Failed to get the entity. Invalid EntityType: {kind}; objID:{objID}."),
    };

    /// <summary>
    /// For the monster kind only the monster proxy is asked, whereas GetEntity goes on to the
    /// gather proxy.
    /// </summary>
    public static Node? GetEntityGOByObjID(int objID)
    {
        if (!SceneStands)
        {
            return null;
        }

        switch (KeptAs(objID))
        {
            case EntityType.MASTER:
                return ProxyUtil.MasterProxy?.MasterGO;
            case EntityType.MONSTER:
                return ProxyUtil.MonsterProxy?.GetMonsterGO(objID).Alive();
            case EntityType.NPC:
                return ProxyUtil.NpcProxy?.GetNpcByObjID(objID).Alive()?.Node;
            case EntityType.PLAYER:
                return ProxyUtil.PlayerProxy?.GetPlayerGO(objID).Alive();
            case var kind:
                LogManager.LogAlertDebug($"Invalid EntityType: {kind}", "EntityUtil.GetEntityByID");
                return null;
        }
    }

    /// <summary>
    /// Every kind but MONSTER goes on to GetPlayerBasicInfo, so an NPC's id ends in a logged error
    /// and null. Entity caches the result with ??=, so a null given during a change of scene is
    /// asked for again at the next access.
    /// </summary>
    public static EntityBasicInfo? GetEntityBasicInfo(int objID) =>
        !SceneStands ? null
        : KeptAs(objID) == EntityType.MONSTER ? ProxyUtil.MonsterProxy?.GetMonsterBasicInfo(objID, false)
        : GetPlayerBasicInfo(objID);

    /// <summary>
    /// Entity keeps what this returns until ForgetRecords, so a replaced record is not seen before
    /// that call.
    /// </summary>
    public static EntityAttributeInfo? GetEntityAttributeInfo(int objID) => KeptAs(objID) switch
    {
        EntityType.MASTER => ProxyUtil.MasterProxy?.AttributeInfo,
        EntityType.MONSTER => ProxyUtil.MonsterProxy?.GetAttributeInfo(objID, false),
        EntityType.PLAYER => ProxyUtil.PlayerProxy?.GetAttributeInfo(objID),
        _ => NoSuchRecord<EntityAttributeInfo>(objID),
    };

    /// <summary>
    /// A missing PlayerInfo of the local player is logged as an error; a missing monster or player
    /// proxy gives null silently.
    /// </summary>
    public static EntitySkillInfo? GetEntitySkillInfo(int objID) => KeptAs(objID) switch
    {
        EntityType.MASTER => ProxyUtil.MasterProxy?.PlayerInfo is { } masterInfo
            ? masterInfo.SkillInfo
            : Fail<EntitySkillInfo>("masterInfo is null. Failed to get the entity skill info."),
        EntityType.MONSTER => ProxyUtil.MonsterProxy?.GetMonsterSkillInfo(objID),
        EntityType.PLAYER => ProxyUtil.PlayerProxy?.GetSkillInfo(objID),
        var kind => Fail<EntitySkillInfo>($"Failed to get the entity skill info. invalid entityType:{(int)kind}; objID:{objID}."),
    };

    public static string? GetEntityNameByObjID(int objID)
    {
        if (!SceneStands)
        {
            return null;
        }

        switch (KeptAs(objID))
        {
            case EntityType.MASTER:
                return MasterName(objID);
            case EntityType.MONSTER:
                // The pattern rejects both a null and an empty name. Gatherables share the monster
                // kind, so an id that the monster proxy cannot name is tried with the gather
                // proxy.
                return ProxyUtil.MonsterProxy is not { } monsters ? null
                    : monsters.GetMonsterName(objID, false) is { Length: > 0 } name ? name
                    : ProxyUtil.GatherProxy?.GetGatherName(objID);
            case EntityType.NPC:
                return ProxyUtil.NpcProxy?.GetNpcNameByObjID(objID);
            case EntityType.PLAYER:
                return ProxyUtil.PlayerProxy?.GetPlayerName(objID);
            case EntityType.TELEPORTATION:
                return "TELEPORTATION";
            case var kind:
                LogManager.LogAlertDebug($"Invalid EntityType: {kind}");
                LogManager.LogAlertDebug($"entity name is null. objID:{objID}");
                return null;
        }
    }

    /// <summary>
    /// Serves the local player, other players and mirrors; any other kind logs an error and gives
    /// null.
    /// </summary>
    public static PlayerBasicInfo? GetPlayerBasicInfo(int objID) => KeptAs(objID) switch
    {
        EntityType.MASTER => ProxyUtil.MasterProxy?.BasicInfo,
        EntityType.PLAYER => ProxyUtil.PlayerProxy?.GetPlayerBasicInfo(objID),
        _ => NoSuchRecord<PlayerBasicInfo>(objID),
    };

    /// <summary>
    /// Does not check the kind: each id but the local player's goes straight to the player proxy.
    /// </summary>
    public static PlayerInfo? GetPlayerInfo(int objID) =>
        IsMaster(objID) ? ProxyUtil.MasterProxy?.PlayerInfo : ProxyUtil.PlayerProxy?.GetPlayerInfo(objID);

    /// <summary>The kind by which a character's model is found: the local player has one of its own, and mirrors are kept among the players.</summary>
    internal static EntityType KeptAs(int objID)
    {
        // Tested first, because the kind read from the id would not lead to the master proxy.
        // Until the master record exists this is false, and the local player's id is treated like
        // any other. A mirror's id gives PLAYER, a monster's stays MONSTER.
        if (IsMaster(objID))
        {
            return EntityType.MASTER;
        }

        return IsMirrorPlayer(objID) ? EntityType.PLAYER : KindOf(objID);
    }

    private static Gather? GatherOf(int objID) => ProxyUtil.GatherProxy is { } gathers && gathers.GetGather(objID, out var gather) ? gather.Alive() : null;

    /// <summary>
    /// Goes in two steps: the object id leads to the record, and the record's MetaID to the table
    /// row that holds the type. If either is missing, the result is null.
    /// </summary>
    private static MonsterType? MonsterTypeOf(int objID) => ProxyUtil.MonsterProxy?.GetMonsterBasicInfo(objID, false) is { } record
        ? (MonsterType?)MetaDataManager.Instance.GetMonsterMetaData(record.MetaID)?.Type
        : null;

    private static string? MasterName(int objID)
    {
        if (ProxyUtil.MasterProxy?.BasicInfo is not { } record)
        {
            return Fail<string>("GetEntityNameByObjID failed. masterBasicInfo is null. objID:" + objID);
        }

        // A missing name is only logged; the null or empty string is still returned.
        if (string.IsNullOrEmpty(record.Name))
        {
            LogManager.LogError("masterName is null or empty. objID:" + objID);
        }

        return record.Name;
    }

    private static T? NoSuchRecord<T>(int objID) where T : class => Fail<T>($"invalid entityType:{GetEntityTypeByObjID(objID)}; objID:{objID}.");

    /// <summary>
    /// Being an expression that yields null, it lets a switch arm log and return at once. T only
    /// gives that null the type the arm needs.
    /// </summary>
    private static T? Fail<T>(string error) where T : class
    {
        LogManager.LogError(error);
        return null;
    }
}
