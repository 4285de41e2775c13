using Engine.Content;
using Engine.Rendering;

namespace Client.Players;

/// <summary>
/// Keeps the templates of wings and dragons, and the layers of hidden nodes. What a model wears lies in its <see cref="Outfit"/>,
/// which is found here by a player's object id or by the instance id of the model's node.
/// </summary>
public sealed class AvatarProxy() : BaseProxy(NAME)
{
    public new const string NAME = "AvatarProxy";

    private readonly Dictionary<string, Template> _wingTemplates = [];
    private readonly Dictionary<string, Template> _dragonTemplates = [];
    private readonly Dictionary<int, int> _layersBeforeHiding = [];

    private static List<Outfit> All => Scenes.FindAll<Outfit>(includeInactive: true);

    public void AddWeaonRenerers(int playerObjID, List<Renderer> weaponRenderers)
    {
        var outfit = Of(playerObjID, dress: true);
        if (IsFree(outfit?.WeaponRenderers, $"'weaponRenderers' is already existed. playerObjID {playerObjID}", "AvatarProxy.AddWeaonRenerers"))
        {
            outfit?.WeaponRenderers = weaponRenderers;
        }
    }

    public List<Renderer>? GetWeaponRenerers(int playerObjID) => Of(playerObjID)?.WeaponRenderers;

    public bool ContainsWeaponGOs(int playerObjID) => GetWeaponRenerers(playerObjID) is not null;

    public void RemoveWeaponRenderers(int playerObjID)
    {
        if (Require.Hoped(GetWeaponRenerers(playerObjID), $"'weaponRenderers' is not existed. playerObjID:{playerObjID}"))
        {
            Of(playerObjID)?.WeaponRenderers = null;
        }
    }

    public void ClearWeaonRenerers() => All.ForEach(outfit => outfit.WeaponRenderers = null);

    public void AddClothesRenderers(int playerObjID, List<Renderer> clothesRenderers)
    {
        var outfit = Of(playerObjID, dress: true);
        if (IsFree(outfit?.ClothesRenderers, $"AddClothesRenderers failed. 'clothesRenderers' is already existed. playerObjID {playerObjID}"))
        {
            outfit?.ClothesRenderers = clothesRenderers;
        }
    }

    public List<Renderer>? GetClothesRenerers(int playerObjID) => Of(playerObjID)?.ClothesRenderers;

    public void RemoveClothesRenderers(int playerObjID) => Of(playerObjID)?.ClothesRenderers = null;

    public void ClearClothesRenerers() => All.ForEach(outfit => outfit.ClothesRenderers = null);

    public void AddWeaponEffect(int playerObjID, Node? go)
    {
        if (Require.That(go, "go is null."))
        {
            Of(playerObjID, dress: true)?.WeaponEffects.Add(go);
        }
    }

    public List<Node>? GetWeaponEffects(int playerObjID) => Of(playerObjID)?.WeaponEffects;

    /// <summary>Destroys them too.</summary>
    public void ClearWeaponEffects(int playerObjID) => Of(playerObjID)?.DestroyWeaponEffects();

    /// <summary>In place of one that is worn already.</summary>
    public void AddWingGO(int playerObjID, Node wingGO)
    {
        var outfit = Of(playerObjID, dress: true);
        IsFree(outfit?.Wing, $"'_wingGOs' is already existed. playerObjID {playerObjID}");
        outfit?.Wing = wingGO;
    }

    public Node? GetWingGO(int playerObjID) => Of(playerObjID)?.Wing;

    public void RemoveWingGO(int playerObjID)
    {
        if (Require.Done(GetWingGO(playerObjID) is not null, "'wingGOs' is not existed. playerObjID", playerObjID))
        {
            Of(playerObjID)?.Wing = null;
        }
    }

    public void ClearWingGOs() => All.ForEach(outfit => outfit.Wing = null);

    public void AddWingPrefab(string wingName, Template wingPrefab)
    {
        if (!_wingTemplates.TryAdd(wingName, wingPrefab))
        {
            LogManager.LogAlertDebug($"The wing prefab is already existed. wingName:{wingName}");
        }
    }

    public Template? GetWingPrefab(string wingName) => _wingTemplates.GetValueOrDefault(wingName);

    public void AddDragonGO(int playerObjID, Node dragonGO)
    {
        var outfit = Of(playerObjID, dress: true);
        if (Require.Done(outfit?.Dragon is null, "'_dragonGO' is already existed. playerObjID ", playerObjID))
        {
            outfit?.Dragon = dragonGO;
        }
    }

    public Node? GetDragonGO(int playerObjID) => Of(playerObjID)?.Dragon;

    public void RemoveDragonGO(int playerObjID)
    {
        if (Require.Done(GetDragonGO(playerObjID) is not null, "'_dragonGO' is not existed. playerObjID", playerObjID))
        {
            Of(playerObjID)?.Dragon = null;
        }
    }

    public void ClearDragonGOs() => All.ForEach(outfit => outfit.Dragon = null);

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
        var outfit = On(playerGOInstanceID, dress: true);
        if (IsFree(outfit?.Weapon, $"'_avatarWeaponIDDict' is already existed. playerGOInstanceID {playerGOInstanceID}", "AvatarProxy.AddAvatarWeaponID"))
        {
            outfit?.Weapon = weaponMetaID;
        }
    }

    public bool ContainsAvatarWeaponID(int playerGOInstanceID) => On(playerGOInstanceID)?.Weapon is not null;

    /// <summary>-1 without a record.</summary>
    public int GetAvatarWeaponID(int playerGOInstanceID) => On(playerGOInstanceID)?.Weapon ?? -1;

    public void RemoveAvatarWeaponID(int playerGOInstanceID)
    {
        if (Require.Done(ContainsAvatarWeaponID(playerGOInstanceID), "'playerGOInstanceID' is not existed. playerObjID", playerGOInstanceID))
        {
            On(playerGOInstanceID)?.Weapon = null;
        }
    }

    public void ClearAvatarWeaponIDs() => All.ForEach(outfit => outfit.Weapon = null);

    public void AddAvatarClothID(int playerGOInstanceID, int clothMetaID)
    {
        var outfit = On(playerGOInstanceID, dress: true);
        if (IsFree(outfit?.Clothes, $"'_avatarClothIDDict' is already existed. playerGOInstanceID {playerGOInstanceID}", "AvatarProxy.AddAvatarClothID"))
        {
            outfit?.Clothes = clothMetaID;
        }
    }

    public bool ContainsAvatarClothID(int playerGOInstanceID) => On(playerGOInstanceID)?.Clothes is not null;

    /// <summary>-1 without a record.</summary>
    public int GetAvatarClothID(int playerGOInstanceID) => On(playerGOInstanceID)?.Clothes ?? -1;

    public void RemoveAvatarClothID(int playerGOInstanceID)
    {
        if (Require.Done(ContainsAvatarClothID(playerGOInstanceID), "'_avatarClothIDDict' is not existed. playerObjID", playerGOInstanceID))
        {
            On(playerGOInstanceID)?.Clothes = null;
        }
    }

    public void ClearAvatarClothIDs() => All.ForEach(outfit => outfit.Clothes = null);

    public override void OnClear()
    {
        _wingTemplates.Clear();
        _dragonTemplates.Clear();
        ClearAvatarLayers();
    }

    /// <summary>A model that is no player's body has no object id: the requests for it give its instance id.</summary>
    /// <param name="dress">A model on which nothing was put yet gets an outfit.</param>
    private static Outfit? Of(int objID, bool dress = false) => OutfitOf(ProxyUtil.EntityProxy?.GetPlayerGO(objID).Alive(), dress) ?? On(objID, dress);

    /// <inheritdoc cref="Of"/>
    private static Outfit? On(int instanceID, bool dress = false) =>
        OutfitOf(Scenes.FindAll<Transform>(includeInactive: true).Find(place => place.Node.InstanceId == instanceID)?.Node, dress);

    private static Outfit? OutfitOf(Node? model, bool dress) => model is null ? null : dress ? Outfit.Of(model) : model.GetComponent<Outfit>();

    private static bool IsFree(object? place, string alert, string tag = "")
    {
        if (place is not null)
        {
            LogManager.LogAlertDebug(alert, tag);
        }

        return place is null;
    }
}
