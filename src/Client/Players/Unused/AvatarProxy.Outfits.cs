/*
 * Records weapons, clothes, effects, wings and dragons on the Outfit of a model instead of in
 * tables keyed by id. The adders resolve an id to a model and take its outfit through Dressed,
 * while the getters answer null or -1 where nothing is recorded. Two kinds of id are in use and
 * must not be mixed: playerObjID goes through ModelOf, playerGOInstanceID through NodeOf. The
 * methods that clear a whole kind go over the outfits in the scenes.
 */
using Engine.Rendering;

namespace Client.Players;

// What a model wears, for those who have only its id.
public sealed partial class AvatarProxy
{
    /// <summary>
    /// Searches the scenes anew at each use. Inactive objects are included, so that clearing also
    /// reaches the outfits of hidden models.
    /// </summary>
    private static List<Outfit> All => Scenes.FindAll<Outfit>(includeInactive: true);

    public void AddWeaonRenerers(int playerObjID, List<Renderer> weaponRenderers)
    {
        // Without a model the outfit is null: IsFree then finds the place free and writes no
        // alert, and the conditional assignment below is skipped, so nothing is stored.
        var outfit = Dressed(ModelOf(playerObjID));
        if (IsFree(outfit?.WeaponRenderers, $"'weaponRenderers' is already existed. playerObjID {playerObjID}", "AvatarProxy.AddWeaonRenerers"))
        {
            outfit?.WeaponRenderers = weaponRenderers;
        }
    }

    public List<Renderer>? GetWeaponRenerers(int playerObjID) => Of(playerObjID)?.WeaponRenderers;

    /// <summary>
    /// Only null means that there are none; an empty list still counts as present.
    /// </summary>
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
        var outfit = Dressed(ModelOf(playerObjID));
        if (IsFree(outfit?.ClothesRenderers, $"AddClothesRenderers failed. 'clothesRenderers' is already existed. playerObjID {playerObjID}"))
        {
            outfit?.ClothesRenderers = clothesRenderers;
        }
    }

    public List<Renderer>? GetClothesRenerers(int playerObjID) => Of(playerObjID)?.ClothesRenderers;

    /// <summary>
    /// Does nothing and reports nothing when the player has no outfit, unlike
    /// RemoveWeaponRenderers, which checks for a record first.
    /// </summary>
    public void RemoveClothesRenderers(int playerObjID) => Of(playerObjID)?.ClothesRenderers = null;

    public void ClearClothesRenerers() => All.ForEach(outfit => outfit.ClothesRenderers = null);

    public void AddWeaponEffect(int playerObjID, Node? go)
    {
        // Checked before Dressed is called, so that a null node does not give the model an outfit
        // for nothing. Effects accumulate in a list, so no check for a free place is needed.
        if (Require.That(go, "go is null."))
        {
            Dressed(ModelOf(playerObjID))?.WeaponEffects.Add(go);
        }
    }

    public List<Node>? GetWeaponEffects(int playerObjID) => Of(playerObjID)?.WeaponEffects;

    /// <summary>Destroys them too.</summary>
    public void ClearWeaponEffects(int playerObjID) => Of(playerObjID)?.DestroyWeaponEffects();

    /// <summary>In place of one that is worn already.</summary>
    public void AddWingGO(int playerObjID, Node wingGO)
    {
        var outfit = Dressed(ModelOf(playerObjID));
        // The result is ignored: an occupied place raises the alert, and the new wing goes in all
        // the same. The adders for renderers, dragon and item ids keep the earlier value instead.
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

    public void AddDragonGO(int playerObjID, Node dragonGO)
    {
        var outfit = Dressed(ModelOf(playerObjID));
        if (Require.Done(outfit?.Dragon is null, "'_dragonGO' is already existed. playerObjID ", playerObjID))
        {
            outfit?.Dragon = dragonGO;
        }
    }

    public void RemoveDragonGO(int playerObjID)
    {
        if (Require.Done(GetDragonGO(playerObjID) is not null, "'_dragonGO' is not existed. playerObjID", playerObjID))
        {
            Of(playerObjID)?.Dragon = null;
        }
    }

    public void ClearDragonGOs() => All.ForEach(outfit => outfit.Dragon = null);

    public void AddAvatarWeaponID(int playerGOInstanceID, int weaponMetaID)
    {
        var outfit = Dressed(NodeOf(playerGOInstanceID));
        // The id is a nullable int, and one without a value boxes to null, which IsFree takes as
        // free. A recorded 0 is a value and keeps the place occupied.
        if (IsFree(outfit?.Weapon, $"'_avatarWeaponIDDict' is already existed. playerGOInstanceID {playerGOInstanceID}", "AvatarProxy.AddAvatarWeaponID"))
        {
            outfit?.Weapon = weaponMetaID;
        }
    }

    /// <summary>-1 without a record.</summary>
    public int GetAvatarWeaponID(int playerGOInstanceID) => On(playerGOInstanceID)?.Weapon ?? -1;

    /// <summary>
    /// Afterwards GetAvatarWeaponID answers -1 again, and AddAvatarWeaponID accepts a new id for
    /// the same model.
    /// </summary>
    public void ClearAvatarWeaponIDs() => All.ForEach(outfit => outfit.Weapon = null);

    public void AddAvatarClothID(int playerGOInstanceID, int clothMetaID)
    {
        var outfit = Dressed(NodeOf(playerGOInstanceID));
        if (IsFree(outfit?.Clothes, $"'_avatarClothIDDict' is already existed. playerGOInstanceID {playerGOInstanceID}", "AvatarProxy.AddAvatarClothID"))
        {
            outfit?.Clothes = clothMetaID;
        }
    }

    /// <summary>-1 without a record.</summary>
    public int GetAvatarClothID(int playerGOInstanceID) => On(playerGOInstanceID)?.Clothes ?? -1;

    public void ClearAvatarClothIDs() => All.ForEach(outfit => outfit.Clothes = null);

    /// <summary>A model on which nothing was put yet gets an outfit.</summary>
    private static Outfit? Dressed(Node? model) => model is null ? null : Outfit.Of(model);

    /// <summary>
    /// True when the place is empty. It only reports an occupied one; whether to overwrite is up to
    /// the caller. The alert text is built before the call, even when it goes unused.
    /// </summary>
    private static bool IsFree(object? place, string alert, string tag = "")
    {
        if (place is not null)
        {
            LogManager.LogAlertDebug(alert, tag);
        }

        return place is null;
    }
}
