/*
 * Keeps the NPCs of the scene by object id, and beside them the state that their creation needs:
 * templates by prefab name, callbacks waiting for a template, and ids whose spawn is under way. An
 * S2C_AddNpc message arrives in HandleMessage and is passed on as a SpawnNpc notification; the NPC
 * itself enters the registry when a caller hands it to the other AddNpc. Callers add and remove
 * the creation state themselves: these methods neither load a template nor run a callback. Lookups
 * by node, meta id or the NPC's own object id share one linear Find that passes over destroyed
 * NPCs.
 */
using System.Diagnostics.CodeAnalysis;
using Engine.Content;
using message;
using Message;

namespace Client.Monsters;

/// <summary>The NPCs of the scene, their templates, and the placements that still wait for one.</summary>
public sealed partial class NpcProxy() : BaseProxy(NAME)
{
    public new const string NAME = "NpcProxy";

    /// <summary>
    /// ContainsNpc(int), RemoveNpc and SetOtherNpcsLayer go by the key, while GetNpcByObjID and
    /// GetNpcNameByObjID go by the NPC's own ObjID, so each NPC has to be added under its own ObjID
    /// for the answers to agree.
    /// </summary>
    private readonly Dictionary<int, Npc> _npcs = [];
    private readonly Dictionary<string, Template> _templates = [];
    /// <summary>
    /// A name that is present counts as loading, even if its list is empty.
    /// </summary>
    private readonly Dictionary<string, List<Action<Template>>> _waitingForTemplate = [];
    private readonly HashSet<int> _spawning = [];

    /// <summary>The NPC of the present talk, or of the last.</summary>
    public Npc? CurFocusNPC { get; set; }

    /// <summary>
    /// Forgets the NPCs without giving their nodes back to the pool. ClearNPC does that, and it
    /// finds nothing left to return once this has run. Callbacks that still wait are dropped
    /// uncalled.
    /// </summary>
    public override void OnClear()
    {
        _npcs.Clear();
        ClearNPCPrefab();
        ClearNPCPrefabLoading();
        _squareDancers.Clear();
        ClearSpawningNpcObjID();
        CurFocusNPC = null;
    }

    public override void HandleMessage(int msgCode, object? msgData)
    {
        switch (msgCode)
        {
            case MessageCode.S2C_BroadcastSquareDancer:
                SyncSquareDancer(msgData as S2C_BroadcastSquareDancer);
                break;
            case MessageCode.S2C_AddNpc:
                AddNpc(msgData as S2C_AddNpc);
                break;
            default:
                LogManager.LogError($"invalid msgCode:{msgCode}");
                break;
        }
    }

    public void AddNpc(S2C_AddNpc? msgData)
    {
        if (Require.That(msgData, "AddNpc failed. msgData is null.") && Require.That(msgData.npcInfo, "AddNpc failed. msgNpcInfo is null."))
        {
            LogManager.LogDebug(
                $"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_AddNpc</color>. npcID:{msgData.npcID}; npcObjID:{msgData.npcInfo.objectId}; npcMetaID:{msgData.npcInfo.npcMetaId}.");
            AppFacade.Instance.SendNotification(NotiConst.NPC, msgData.npcInfo, "SpawnNpc");
        }
    }

    public void AddNpc(int npcObjID, Npc? npc)
    {
        if (Require.That(npc, "npc is null. "))
        {
            // TryAdd keeps the first NPC under an id. A second one is reported and left out, so
            // replacing an NPC takes a RemoveNpc first.
            Require.Done(_npcs.TryAdd(npcObjID, npc), "The npc is already existed. npcObjID:", npcObjID);
        }
    }

    public void RemoveNpc(int npcObjID) => Require.Done(_npcs.Remove(npcObjID), "The npc is not existed. npcObjID:", npcObjID);

    /// <summary>
    /// GetValueOrDefault gives null for an unknown id, so an unknown NPC and a destroyed one both
    /// come out as false.
    /// </summary>
    public bool ContainsNpc(int npcObjID) => _npcs.GetValueOrDefault(npcObjID).IsAlive();

    public bool ContainsNpc(Node? npcGO) => Find(npcGO) is not null;

    public Npc? GetNpcByObjID(int npcObjID)
    {
        var npc = Find(npcObjID, static (npc, id) => npc.ObjID == id);
        Require.Hoped(npc, $"Can not find the npc. npcObjID:{npcObjID}");
        return npc;
    }

    public Npc? GetNpcByMetaID(int npcMetaID) => Find(npcMetaID, static (npc, id) => npc.MetaID == id);

    /// <summary>
    /// The var pattern matches null too, so it merely names the result of Find and leaves the
    /// verdict to Require.Hoped. A null node stops at the first check, before its Name is read.
    /// </summary>
    public Npc? GetNpc(Node? npcGO) =>
        Require.That(npcGO, "npcGO is null.") && Find(npcGO) is var npc && Require.Hoped(npc, $"Can not find the npc. npcGO:{npcGO.Name}") ? npc : null;

    /// <summary>
    /// A node that belongs to no living NPC is reported and gives 0, so callers have to treat 0 as
    /// not found.
    /// </summary>
    public int GetNpcMetaID(Node? npcGO) =>
        Find(npcGO) is var npc && Require.Hoped(npc, $"Can not find the npc. {npcGO?.Name}", "NPCProxy.GetNPCID") ? npc.MetaID : 0;

    public int GetNpcObjID(Node? npcGO) =>
        Find(npcGO) is var npc && Require.Hoped(npc, $"Can not find the npc. {npcGO?.Name}", "NPCProxy.GetNpcObjID") ? npc.ObjID : 0;

    public string? GetNpcNameByObjID(int objID) => Find(objID, static (npc, id) => npc.ObjID == id)?.Name;

    /// <summary>On the ground plane.</summary>
    public bool IsSomebodyAt(Vector3 place, float radius) =>
        Find((place, radius), static (npc, at) => (npc.Transform.Position - at.place).Flat.Length() < at.radius) is not null;

    public void SetOtherNpcsLayer(int npcID, int layer)
    {
        foreach (var (objID, npc) in _npcs)
        {
            if (objID != npcID)
            {
                // Alive turns a destroyed NPC into null, so its node is not touched.
                npc.Alive()?.Node.SetLayerInChildren(layer);
            }
        }
    }

    public void ClearNPC()
    {
        foreach (var (objID, npc) in _npcs)
        {
            if (Require.Hoped(npc, $"npc is null. objID:{objID}"))
            {
                // The nodes have to go back before the dictionary is emptied, since they are
                // reached through its entries.
                ObjectPoolUtil.Despawn(npc.Node, NpcConst.NPC);
            }
        }

        _npcs.Clear();
    }

    public bool GetNpcPrefab(string prefabName, [NotNullWhen(true)] out Template? prefab) => _templates.TryGetValue(prefabName, out prefab);

    public void AddNpcPrefab(string prefabName, Template prefab) =>
        Require.Done(_templates.TryAdd(prefabName, prefab), "The npc prefab is already existed. prefabName:", prefabName);

    public void RemoveNpcPrefab(string prefabName) => Require.Done(_templates.Remove(prefabName), "The npc prefab is not existed. prefabName:", prefabName);

    public void ClearNPCPrefab() => _templates.Clear();

    /// <summary>
    /// Hands out the stored list itself, so a callback appended to it is registered without another
    /// add.
    /// </summary>
    public bool GetNPCPrefabLoadingCallBacks(string prefabName, [NotNullWhen(true)] out List<Action<Template>>? callBacks) =>
        _waitingForTemplate.TryGetValue(prefabName, out callBacks);

    public void AddNPCPrefabLoadingCallBacks(string prefabName, List<Action<Template>> callBacks) =>
        Require.Done(_waitingForTemplate.TryAdd(prefabName, callBacks), "The prefab is loading now. prefabName:", prefabName);

    public void RemoveNPCPrefabLoadingCallBacks(string prefabName) =>
        Require.Done(_waitingForTemplate.Remove(prefabName), "The prefab is not loading now. prefabName:", prefabName);

    public void ClearNPCPrefabLoading() => _waitingForTemplate.Clear();

    public bool IsNpcSpawning(int npcObjID) => _spawning.Contains(npcObjID);

    /// <summary>
    /// HashSet.Add returns false for an id that is already in, which is how a second spawn of the
    /// same NPC gets reported. The id stays until it is removed or the set is cleared.
    /// </summary>
    public void AddSpawningNpcObjID(int npcObjID) => Require.Done(_spawning.Add(npcObjID), "The npc is spawning. npcObjID:", npcObjID);

    public void RemoveSpawningNpcObjID(int npcObjID) => Require.Done(_spawning.Remove(npcObjID), "The npc is not spawning. npcObjID:", npcObjID);

    public void ClearSpawningNpcObjID() => _spawning.Clear();

    /// <summary>
    /// Covers the same two codes as the switch in HandleMessage. A new message needs an entry in
    /// both, or it ends in the error of the default case.
    /// </summary>
    protected override void InitMsgCodeToProtoMap()
    {
        RegisterProto(MessageCode.S2C_AddNpc, typeof(S2C_AddNpc));
        RegisterProto(MessageCode.S2C_BroadcastSquareDancer, typeof(S2C_BroadcastSquareDancer));
    }

    private Npc? Find(Node? npcGO) => Find(npcGO, static (npc, node) => npc.Node == node);

    /// <summary>
    /// The first living match wins, so a meta id shared by several NPCs gives just one of them, in
    /// no promised order. The wanted value travels as an argument so that the predicates can be
    /// static lambdas, which capture nothing and need no new closure per call.
    /// </summary>
    private Npc? Find<T>(T wanted, Func<Npc, T, bool> matches)
    {
        foreach (var npc in _npcs.Values)
        {
            if (npc.IsAlive() && matches(npc, wanted))
            {
                return npc;
            }
        }

        return null;
    }
}
