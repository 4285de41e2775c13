namespace Client.World;

/// <summary>The families of resources that a map needs before it is shown. Each leaves out what a model still holds.</summary>
internal static class MapPreloads
{
    private const int CompanionSlot = 201;

    private static readonly string[] Effects = ["FX_Location_01", "FX_Revive_01", "FX_IFFSignal_RivalServant"];

    private static readonly (string Group, string Name)[] Atlases =
    [
        ("UI_BuffAndSkillIcon_Chatting", "BuffAndSkillIconAtlas"),
        ("UI_MainCourses", "MainCoursesAtlas"),
        ("UI_Common_Dialog_Equip_Escort", "CommonAtlas"),
        ("UI_Marriage_Meridians_Mount_Player", "PlayerAtlas"),
    ];

    private static MetaDataManager Tables => MetaDataManager.Instance;

    /// <summary>The bodies of all classes, or of one alone: then the others' are dropped.</summary>
    public static void PreloadPlayerRes(this List<ResID> wanted, int? onlyJob = null)
    {
        if (ProxyUtil.PlayerProxy is not { } players)
        {
            return;
        }

        for (var job = PlayerJob.YU_LONG; job <= PlayerJob.XUAN_LING; job++)
        {
            bool isNeeded = (onlyJob ?? (int)job) == (int)job;
            bool isHeld = players.ContainsPlayerPrefab((int)job);
            if (isNeeded && !isHeld)
            {
                string name = CommonFunc.GetStringValue(job)!;
                wanted.AddTemplate(ResConst.EQUIPMENT_CATEGORY, $"{ResConst.CLOTHES}/{name}", name);
            }
            else if (isHeld && !isNeeded)
            {
                players.RemovePlayerPrefab((int)job);
            }
        }
    }

    /// <summary>The great form of the companion that the local player has, or is lent in the tutorial, and its cutscene.</summary>
    public static void PreloadMorphAndMorphCutsceneRes(this List<ResID> wanted, bool isTutorial)
    {
        if (CompanionItem(isTutorial) is not { } item || FormModel(item) is not [var group, var name])
        {
            return;
        }

        if (ProxyUtil.SkillProxy?.GetMorphPrefab(name, out _) == false)
        {
            wanted.AddTemplate(ResConst.MORPH_CATEGORY, group, name);
        }

        wanted.AddTemplate(ResConst.CUTSCENE_CATEGORY, "Cutscene_" + group, "Cutscene_" + name);
    }

    public static void PreloadCameraRes(this List<ResID> wanted, params string[] names) =>
        Array.ForEach(names, name => wanted.AddTemplate(ResConst.CAMERA_CATEGORY, "", name));

    public static void PreloadEffectRes(this List<ResID> wanted)
    {
        var effects = ProxyUtil.EffectProxy;
        foreach (string name in Effects.Where(name => effects is not null && effects.GetEffectPrefab(name) is null))
        {
            wanted.AddTemplate(ResConst.EFFECT_CATEGORY, "FX_Entity", name);
        }
    }

    public static void PreloadAtlasRes(this List<ResID> wanted)
    {
        var atlases = ProxyUtil.AtlasProxy;
        foreach (var (group, name) in Atlases.Where(atlas => atlases?.ContainsAtlas(atlas.Name) == false))
        {
            wanted.Add(new ResID(ResConst.TEXTURE_CATEGORY, group, name, ResConst.PNG_PATTERN, IsPermanent: true));
        }
    }

    public static void PreloadMeshTreeRes(this List<ResID> wanted, string sceneName) =>
        wanted.Add(new ResID(ResConst.MESH_TREE_CATEGORY, sceneName, sceneName, ResConst.ASSET_PATTERN));

    public static void AddTemplate(this List<ResID> wanted, string category, string group, string name) =>
        wanted.Add(new ResID(category, group, name, ResConst.PREFAB_PATTERN));

    private static int? CompanionItem(bool isTutorial)
    {
        if (ProxyUtil.MasterProxy is not { } master)
        {
            return Fail<int?>("masterProxy is null.");
        }

        if (!isTutorial)
        {
            return master.EquipInfo is not { } gear ? Fail<int?>("masterEquipInfo is null.")
                : gear.GetEquipItemInfo(CompanionSlot, out var companion) ? companion.itemMetaID
                : null;
        }

        return master.BasicInfo is not { Job: var job } ? Fail<int?>("masterBasicInfo is null.")
            : Tables.GetRoleMetaData((int)job) is not { } role ? Fail<int?>($"roleMetaData is null. masterJob:{(int)job}")
            : role.ydTreasure is [var lent, ..] ? lent
            : Fail<int?>($"wuHunMetaIDs.Count == 0. masterJob:{(int)job}");
    }

    /// <summary>From the item to its first skill, to the monster that this calls, to that one's "group/name".</summary>
    private static string[]? FormModel(int itemID) =>
        Tables.GetItemMetaData(itemID) is not { } item ? Fail<string[]>("wuHunItemMetaData is null. wuHunMetaID:" + itemID)
        : item.connectSkill is not [var skillID, ..] ? Fail<string[]>("connectSkill.Count is 0.")
        : Tables.GetSkillMetaData(skillID) is not { CallID: var formID } ? Fail<string[]>("morphSkillMetaData is null. skillID:" + skillID)
        : formID < 1 ? Fail<string[]>("skillMetaData.CallID <= 0. skillID:" + skillID)
        : Tables.GetMonsterMetaData(formID) is not { } form ? Fail<string[]>("morphMonsterMetaData is null. monsterID:" + formID)
        : form.model?.Split('/') is { Length: 2 } model ? model
        : Fail<string[]>("'monsterModelArray.Length' is not 2. Invalid model. CallID:" + formID);

    private static T? Fail<T>(string error)
    {
        LogManager.LogError(error);
        return default;
    }
}
