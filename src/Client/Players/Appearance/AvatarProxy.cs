using Engine.Content;
using Engine.Rendering;

namespace Client.Players;

/// <summary>
/// Remembers what <see cref="AvatarCommand"/> has put on each model. Renderers, effects, wings and dragons go by object id;
/// layers and worn items by a node's instance id, so that a player's copy on an image has records of its own.
/// </summary>
public sealed class AvatarProxy() : BaseProxy(NAME)
{
    public new const string NAME = "AvatarProxy";

    private readonly Dictionary<int, List<Renderer>> _weaponRenderers = [];
    private readonly Dictionary<int, List<Renderer>> _clothesRenderers = [];
    private readonly Dictionary<int, Node> _wings = [];
    private readonly Dictionary<string, Template> _wingTemplates = [];
    private readonly Dictionary<int, Node> _dragons = [];
    private readonly Dictionary<string, Template> _dragonTemplates = [];
    private readonly Dictionary<int, int> _layersBeforeHiding = [];
    private readonly Dictionary<int, int> _wornWeapons = [];
    private readonly Dictionary<int, int> _wornClothes = [];
    private readonly Dictionary<int, List<Node>> _weaponEffects = [];

    internal PendingLoads Loads { get; } = new();

    public void AddWeaonRenerers(int playerObjID, List<Renderer> weaponRenderers)
    {
        if (!_weaponRenderers.TryAdd(playerObjID, weaponRenderers))
        {
            LogManager.LogAlertDebug($"'weaponRenderers' is already existed. playerObjID {playerObjID}", "AvatarProxy.AddWeaonRenerers");
        }
    }

    public List<Renderer>? GetWeaponRenerers(int playerObjID) => _weaponRenderers.GetValueOrDefault(playerObjID);

    public bool ContainsWeaponGOs(int playerObjID) => _weaponRenderers.ContainsKey(playerObjID);

    public void RemoveWeaponRenderers(int playerObjID)
    {
        if (!_weaponRenderers.Remove(playerObjID))
        {
            LogManager.LogAlertDebug($"'weaponRenderers' is not existed. playerObjID:{playerObjID}");
        }
    }

    public void ClearWeaonRenerers() => _weaponRenderers.Clear();

    public void AddClothesRenderers(int playerObjID, List<Renderer> clothesRenderers)
    {
        if (!_clothesRenderers.TryAdd(playerObjID, clothesRenderers))
        {
            LogManager.LogAlertDebug($"AddClothesRenderers failed. 'clothesRenderers' is already existed. playerObjID {playerObjID}");
        }
    }

    public List<Renderer>? GetClothesRenerers(int playerObjID) => _clothesRenderers.GetValueOrDefault(playerObjID);

    public void RemoveClothesRenderers(int playerObjID) => _clothesRenderers.Remove(playerObjID);

    public void ClearClothesRenerers() => _clothesRenderers.Clear();

    public void AddWeaponEffect(int playerObjID, Node? go)
    {
        if (go.Alive() is not { } effect)
        {
            LogManager.LogError("go is null.");
        }
        else if (!_weaponEffects.TryAdd(playerObjID, [effect]))
        {
            _weaponEffects[playerObjID].Add(effect);
        }
    }

    public List<Node>? GetWeaponEffects(int playerObjID) => _weaponEffects.GetValueOrDefault(playerObjID);

    /// <summary>Destroys them too.</summary>
    public void ClearWeaponEffects(int playerObjID)
    {
        if (_weaponEffects.Remove(playerObjID, out var effects))
        {
            effects.ForEach(effect => effect.Alive()?.Destroy());
        }
    }

    /// <summary>Leaves them on the body, which goes back to its pool with its weapon and serves someone else.</summary>
    public void ForgetWeaponEffects(int playerObjID) => _weaponEffects.Remove(playerObjID);

    public void AddWingGO(int playerObjID, Node wingGO)
    {
        if (_wings.ContainsKey(playerObjID))
        {
            LogManager.LogAlertDebug($"'_wingGOs' is already existed. playerObjID {playerObjID}");
        }

        _wings[playerObjID] = wingGO;
    }

    public Node? GetWingGO(int playerObjID) => _wings.GetValueOrDefault(playerObjID).Alive();

    public void RemoveWingGO(int playerObjID) => Require.Done(_wings.Remove(playerObjID), "'wingGOs' is not existed. playerObjID", playerObjID);

    public void ClearWingGOs() => _wings.Clear();

    public void AddWingPrefab(string wingName, Template wingPrefab)
    {
        if (!_wingTemplates.TryAdd(wingName, wingPrefab))
        {
            LogManager.LogAlertDebug($"The wing prefab is already existed. wingName:{wingName}");
        }
    }

    public Template? GetWingPrefab(string wingName) => _wingTemplates.GetValueOrDefault(wingName);

    /// <summary>A dragon that has ended with its scene leaves its place free.</summary>
    public void AddDragonGO(int playerObjID, Node dragonGO)
    {
        if (Require.Done(GetDragonGO(playerObjID) is null, "'_dragonGO' is already existed. playerObjID ", playerObjID))
        {
            _dragons[playerObjID] = dragonGO;
        }
    }

    public Node? GetDragonGO(int playerObjID) => _dragons.GetValueOrDefault(playerObjID).Alive();

    public void RemoveDragonGO(int playerObjID) => Require.Done(_dragons.Remove(playerObjID), "'_dragonGO' is not existed. playerObjID", playerObjID);

    public void ClearDragonGOs() => _dragons.Clear();

    public void AddDragonPrefab(string dragonName, Template dragonPrefab) =>
        Require.Done(_dragonTemplates.TryAdd(dragonName, dragonPrefab), "The dragon prefab is already existed. dragonName:", dragonName);

    public Template? GetDragonPrefab(string dragonName) => _dragonTemplates.GetValueOrDefault(dragonName);

    public void AddAvatarLayer(int goInstanceID, int layer)
    {
        if (!_layersBeforeHiding.TryAdd(goInstanceID, layer))
        {
            LogManager.LogAlertDebug($"The layer is already existed. goInstanceID:{goInstanceID}", level: LogManager.AlertLevel.HIGH);
        }
    }

    /// <summary>For a part that joins a hidden model. A pooled one may still have a record from its last wearer.</summary>
    internal void SetAvatarLayer(int goInstanceID, int layer) => _layersBeforeHiding[goInstanceID] = layer;

    public bool GetAvatarLayer(int goInstanceID, out int layer) => _layersBeforeHiding.TryGetValue(goInstanceID, out layer);

    public void RemoveAvatarLayer(int goInstanceID)
    {
        if (!_layersBeforeHiding.Remove(goInstanceID))
        {
            LogManager.LogAlertDebug($"The layer is not existed. goInstanceID:{goInstanceID}", level: LogManager.AlertLevel.HIGH);
        }
    }

    public void ClearAvatarLayers() => _layersBeforeHiding.Clear();

    public void AddAvatarWeaponID(int playerGOInstanceID, int weaponMetaID)
    {
        if (!_wornWeapons.TryAdd(playerGOInstanceID, weaponMetaID))
        {
            LogManager.LogAlertDebug($"'_avatarWeaponIDDict' is already existed. playerGOInstanceID {playerGOInstanceID}", "AvatarProxy.AddAvatarWeaponID");
        }
    }

    public bool ContainsAvatarWeaponID(int playerGOInstanceID) => _wornWeapons.ContainsKey(playerGOInstanceID);

    /// <summary>-1 without a record.</summary>
    public int GetAvatarWeaponID(int playerGOInstanceID) => _wornWeapons.GetValueOrDefault(playerGOInstanceID, -1);

    public void RemoveAvatarWeaponID(int playerGOInstanceID) =>
        Require.Done(_wornWeapons.Remove(playerGOInstanceID), "'playerGOInstanceID' is not existed. playerObjID", playerGOInstanceID);

    public void ClearAvatarWeaponIDs() => _wornWeapons.Clear();

    public void AddAvatarClothID(int playerGOInstanceID, int clothMetaID)
    {
        if (!_wornClothes.TryAdd(playerGOInstanceID, clothMetaID))
        {
            LogManager.LogAlertDebug($"'_avatarClothIDDict' is already existed. playerGOInstanceID {playerGOInstanceID}", "AvatarProxy.AddAvatarClothID");
        }
    }

    public bool ContainsAvatarClothID(int playerGOInstanceID) => _wornClothes.ContainsKey(playerGOInstanceID);

    /// <summary>-1 without a record.</summary>
    public int GetAvatarClothID(int playerGOInstanceID) => _wornClothes.GetValueOrDefault(playerGOInstanceID, -1);

    public void RemoveAvatarClothID(int playerGOInstanceID) =>
        Require.Done(_wornClothes.Remove(playerGOInstanceID), "'_avatarClothIDDict' is not existed. playerObjID", playerGOInstanceID);

    public void ClearAvatarClothIDs() => _wornClothes.Clear();

    public override void OnClear()
    {
        ClearWeaonRenerers();
        ClearClothesRenerers();
        ClearWingGOs();
        _wingTemplates.Clear();
        ClearDragonGOs();
        _dragonTemplates.Clear();
        ClearAvatarLayers();
        ClearAvatarWeaponIDs();
        ClearAvatarClothIDs();
        Loads.Clear();
    }
}
