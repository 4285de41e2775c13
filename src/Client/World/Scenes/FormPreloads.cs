/*
 * Follows the companion item through the tables to the monster whose model is its great form, and
 * adds that model and its cutscene to the list of preloads. Both public methods walk the same
 * chain and end in TryAddForm; they differ in which companion they start from and in which broken
 * links they report. A broken link adds nothing, so the map loads without the form.
 */
namespace Client.World;

/// <summary>
/// The great form of the local player's companion, and its cutscene. The way leads from the item to its first skill,
/// to the monster that this calls, and to that one's "group/name".
/// </summary>
internal static class FormPreloads
{
    private static MetaDataManager Tables => MetaDataManager.Instance;

    /// <summary>For a hub, which names every link that is missing.</summary>
    public static void PreloadMorphCutsceneRes(this List<ResID> wanted)
    {
        var master = ProxyUtil.MasterProxy;
        if (!Require.That(master, "masterProxy is null.") || WornCompanion(master) is not { } itemID)
        {
            return;
        }

        if (Tables.GetItemMetaData(itemID) is not { } item)
        {
            LogManager.LogError("wuHunItemMetaData is null. wuHunMetaID:" + itemID);
        }
        else if (item.MorphSkillID is not { } skillID)
        {
            // Reached when the item has no morph skill, whatever the companion is otherwise.
            LogManager.LogError("connectSkill.Count is 0.");
        }
        else if (Tables.GetSkillMetaData(skillID) is not { CallID: var formID })
        {
            LogManager.LogError("morphSkillMetaData is null. skillID:" + skillID);
        }
        else if (Tables.GetMonsterMetaData(formID) is not { } form)
        {
            LogManager.LogError("morphMonsterMetaData is null. monsterID:" + formID);
        }
        else if (!wanted.TryAddForm(form))
        {
            LogManager.LogError("'monsterModelArray.Length' is not 2. Invalid model. CallID:" + formID);
        }
    }

    /// <summary>For a copy, which leaves it to the tables to report a missing row. The tutorial lends a companion.</summary>
    public static void PreloadMorphAndMorphCutsceneRes(this List<ResID> wanted)
    {
        var (master, map) = (ProxyUtil.MasterProxy, ProxyUtil.MapProxy);
        // The lent companion replaces the worn one only in the tutorial copy. Any null along the
        // chain ends the method before a load is added.
        if (!Require.That(master, "masterProxy is null.") || !Require.That(map, "mapProxy is null.")
            || (map.CopyKind == CopyType.BATTLE_GUIDE ? LentCompanion(master) : WornCompanion(master)) is not { } itemID
            || Tables.GetItemMetaData(itemID)?.MorphSkillID is not { } skillID
            || Tables.GetSkillMetaData(skillID) is not { CallID: var formID })
        {
            return;
        }

        // An ID below 1 calls no monster and is reported by itself, before the table is asked. A
        // valid ID without a row falls through both branches.
        if (formID < 1)
        {
            LogManager.LogError("skillMetaData.CallID <= 0. skillID:" + skillID);
        }
        else if (Tables.GetMonsterMetaData(formID) is { } form && !wanted.TryAddForm(form))
        {
            LogManager.LogError("'monsterModelArray.Length' is not 2. Invalid model. " + formID);
        }
    }

    /// <summary>
    /// Null stands both for missing equipment data and for an empty companion slot; only the first
    /// is given an error text.
    /// </summary>
    private static int? WornCompanion(MasterProxy master) =>
        Require.Found(master.EquipInfo, "masterEquipInfo is null.") is { } gear && gear.GetEquipItemInfo((int)EquipType.WU_HUN, out var companion)
            ? companion.itemMetaID
            : null;

    private static int? LentCompanion(MasterProxy master)
    {
        if (Require.Found(master.BasicInfo, "masterBasicInfo is null.") is not { Job: var job })
        {
            return null;
        }

        var role = Tables.GetRoleMetaData(job);
        // Takes the first entry of the list for the player's class; a missing row and an empty
        // list both end in the error below.
        if (role?.ydTreasure is [var lent, ..])
        {
            return lent;
        }

        LogManager.LogError(role is null ? $"roleMetaData is null. masterJob:{job}" : $"wuHunMetaIDs.Count == 0. masterJob:{job}");
        return null;
    }

    /// <summary>
    /// The model must have exactly two parts, and is checked before anything is added. "a/b" asks
    /// for the template b in group a and for "Cutscene_b" in "Cutscene_a"; "a" or "a/b/c" returns
    /// false.
    /// </summary>
    private static bool TryAddForm(this List<ResID> wanted, MonsterMetaData form)
    {
        if (form.model?.Split('/') is not [var group, var name])
        {
            return false;
        }

        // Skipped when the proxy already holds the model, and also when there is no proxy. The
        // cutscene is asked for in either case.
        if (ProxyUtil.SkillProxy?.GetMorphPrefab(name, out _) == false)
        {
            wanted.AddTemplate(ResConst.MORPH_CATEGORY, group, name);
        }

        wanted.AddTemplate(ResConst.CUTSCENE_CATEGORY, "Cutscene_" + group, "Cutscene_" + name);
        return true;
    }
}
