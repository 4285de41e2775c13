/*
 * Holds the state that WuHunCommand works on: one dictionary of companions by owner, one of
 * templates by model name, and the loads still under way. A companion's entry and its body are
 * separate things; the methods here touch only the entry, and the command pools the body. An
 * owner's old entry must therefore be removed before a new companion is added, or AddWuHun refuses
 * it.
 */
using System.Diagnostics.CodeAnalysis;
using Engine.Content;

namespace Client.Monsters;

/// <summary>The companions by their owners, at most one each, and the templates that have been loaded for them.</summary>
public sealed class WuHunProxy() : BaseProxy(NAME)
{
    public new const string NAME = "WuHunProxy";

    /// <summary>
    /// The key is a player's object ID in the world and a character's ID on the character stage. An
    /// entry can outlast its body, so callers test the companion with IsAlive.
    /// </summary>
    private readonly Dictionary<int, WuHun> _companions = [];
    private readonly Dictionary<string, Template> _templates = [];

    /// <summary>By owner.</summary>
    internal LatestLoads<int> Loads { get; } = new();

    /// <summary>The item that the local player equipped before there was a record to put it in.</summary>
    public int MasterWuHunMetaID { get; set; }

    /// <summary>
    /// A parked item is dropped too, so it cannot carry over past the clearing.
    /// </summary>
    public override void OnClear()
    {
        MasterWuHunMetaID = 0;
        ClearWuHun();
        ClearWuHunPrefab();
    }

    /// <summary>False, with an error, when the owner has one already.</summary>
    public bool AddWuHun(int playerObjID, WuHun? wuHun)
    {
        if (!Require.That(wuHun, $"AddWuHun failed. wuHun is null. playerObjID:{playerObjID}"))
        {
            return false;
        }

        if (AppConst.DEBUG_MODE && WuHunUtil.IsOnMap && EntityUtil.GetEntityNameByObjID(playerObjID) is { Length: > 0 } name)
        {
            LogManager.LogDebug($"<color=#7FFF00>AddWuHun</color>. playerObjID:{playerObjID}; playerName:{name}; wuHun:{wuHun.Name}.", "AddWuHun");
        }

        // TryAdd keeps the present companion and changes nothing on refusal, so the caller still
        // owns the refused body and has to pool it.
        bool added = _companions.TryAdd(playerObjID, wuHun);
        if (!added)
        {
            ExplainRefusal(playerObjID, wuHun);
        }

        return added;
    }

    public bool GetWuHun(int playerObjID, [NotNullWhen(true)] out WuHun? wuHun) => _companions.TryGetValue(playerObjID, out wuHun);

    public void RemoveWuHun(int playerObjID) =>
        Require.Done(_companions.Remove(playerObjID), "Failed to remove the wuHun. The player does not have a wuHun. playerObjID:", playerObjID);

    public void ClearWuHun()
    {
        _companions.Clear();
        // Without this, a load that ends after the clearing could register a companion again.
        Loads.CancelAll();
    }

    /// <summary>
    /// Two owners can start loading the same model before either load ends. The second to arrive
    /// finds the name taken, and the first template stays.
    /// </summary>
    public void AddWuHunPrefab(string? prefabName, Template? prefab)
    {
        if (IsName(prefabName) && Require.That(prefab, "prefab is null.") && !_templates.TryAdd(prefabName, prefab))
        {
            LogManager.LogAlertDebug($"The WuHun prafab is already existd. prefabName:{prefabName}");
        }
    }

    public bool GetWuHunPrefab(string? prefabName, [NotNullWhen(true)] out Template? prefab)
    {
        // Assigned up front because a rejected name ends the expression before TryGetValue could
        // set it.
        prefab = null;
        return IsName(prefabName) && _templates.TryGetValue(prefabName, out prefab);
    }

    public void RemoveWuHunPrefab(string prefabName) =>
        Require.Done(_templates.Remove(prefabName), "The WuHun prefab is not existd. prefabName:", prefabName);

    public void ClearWuHunPrefab() => _templates.Clear();

    /// <summary>
    /// An empty name is turned into null, so that the one null check reports both cases.
    /// </summary>
    private static bool IsName([NotNullWhen(true)] string? prefabName) => Require.That(prefabName is "" ? null : prefabName, "prefabName is null or empty.");

    private void ExplainRefusal(int playerObjID, WuHun refused)
    {
        // The indexer finds the key, because TryAdd has just failed on it. Alive then tells a
        // living companion from an entry whose body is gone.
        if (_companions[playerObjID].Alive() is { } present)
        {
            if (MetaDataManager.Instance.GetItemMetaData(present.MetaID) is { } item)
            {
                LogManager.LogError(
                    $"AddWuHun failed. The player already has a wuHun. playerObjID:{playerObjID}; wuHunMetaID:{present.MetaID}; wuHunName:{item.name}. new Wuhun:{refused.Name}.");
            }
        }
        else if (EntityUtil.GetEntityNameByObjID(playerObjID) is { Length: > 0 } name)
        {
            LogManager.LogError($"AddWuHun failed. orgWuHun is null. playerObjID:{playerObjID}; playerName:{name}. isMaster:{EntityUtil.IsMaster(playerObjID)}.");
        }
    }
}
