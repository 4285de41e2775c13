using Engine.Content;

namespace Client.Players;

/// <summary>
/// Keeps the templates of wings and dragons, and the layers of hidden nodes. What a model wears lies in its <see cref="Outfit"/>,
/// which is found here by a player's object id or by the instance id of the model's node.
/// </summary>
public sealed partial class AvatarProxy() : BaseProxy(NAME)
{
    public new const string NAME = "AvatarProxy";

    private readonly Dictionary<string, Template> _wingTemplates = [];
    private readonly Dictionary<string, Template> _dragonTemplates = [];
    private readonly Dictionary<int, int> _layersBeforeHiding = [];

    public void AddWingPrefab(string wingName, Template wingPrefab)
    {
        if (!_wingTemplates.TryAdd(wingName, wingPrefab))
        {
            LogManager.LogAlertDebug($"The wing prefab is already existed. wingName:{wingName}");
        }
    }

    public Template? GetWingPrefab(string wingName) => _wingTemplates.GetValueOrDefault(wingName);

    public Node? GetDragonGO(int playerObjID) => Of(playerObjID)?.Dragon;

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

    public bool ContainsAvatarWeaponID(int playerGOInstanceID) => On(playerGOInstanceID)?.Weapon is not null;

    public void RemoveAvatarWeaponID(int playerGOInstanceID)
    {
        if (Require.Done(ContainsAvatarWeaponID(playerGOInstanceID), "'playerGOInstanceID' is not existed. playerObjID", playerGOInstanceID))
        {
            On(playerGOInstanceID)?.Weapon = null;
        }
    }

    public bool ContainsAvatarClothID(int playerGOInstanceID) => On(playerGOInstanceID)?.Clothes is not null;

    public void RemoveAvatarClothID(int playerGOInstanceID)
    {
        if (Require.Done(ContainsAvatarClothID(playerGOInstanceID), "'_avatarClothIDDict' is not existed. playerObjID", playerGOInstanceID))
        {
            On(playerGOInstanceID)?.Clothes = null;
        }
    }

    public override void OnClear()
    {
        _wingTemplates.Clear();
        _dragonTemplates.Clear();
        ClearAvatarLayers();
    }

    private static Outfit? Of(int objID) => ModelOf(objID)?.GetComponent<Outfit>();

    private static Outfit? On(int instanceID) => NodeOf(instanceID)?.GetComponent<Outfit>();

    /// <summary>A model that is no player's body has no object id: the requests for it give its instance id.</summary>
    private static Node? ModelOf(int objID) => ProxyUtil.EntityProxy?.GetPlayerGO(objID).Alive() ?? NodeOf(objID);

    private static Node? NodeOf(int instanceID) =>
        Scenes.FindAll<Transform>(includeInactive: true).Find(place => place.Node.InstanceId == instanceID)?.Node;
}
