/*
 * Extension methods that append load requests to the list a scene hands in. Bodies, effects and
 * atlases are first checked against the proxy that keeps them, while cameras and the mesh tree are
 * requested on every call. The category given here decides which branch of the scene's
 * InstantiateRes receives the result.
 */
namespace Client.World;

/// <summary>The families of resources that a map needs before it is shown. Each leaves out what a model still holds.</summary>
internal static class MapPreloads
{
    private static readonly string[] Effects = ["FX_Location_01", "FX_Revive_01", "FX_IFFSignal_RivalServant"];

    private static readonly (string Group, string Name)[] Atlases =
    [
        ("UI_BuffAndSkillIcon_Chatting", "BuffAndSkillIconAtlas"),
        ("UI_MainCourses", "MainCoursesAtlas"),
        ("UI_Common_Dialog_Equip_Escort", "CommonAtlas"),
        ("UI_Marriage_Meridians_Mount_Player", "PlayerAtlas"),
    ];

    /// <summary>The bodies of all classes, or of one alone: then the others' are dropped.</summary>
    public static void PreloadPlayerRes(this List<ResID> wanted, int? onlyJob = null)
    {
        if (ProxyUtil.PlayerProxy is not { } players)
        {
            return;
        }

        for (var job = PlayerJob.YU_LONG; job <= PlayerJob.XUAN_LING; job++)
        {
            // Without onlyJob each class compares with itself and is needed. With it, one class
            // passes, and a held body of another is removed below.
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

    /// <summary>
    /// The requests keep the order of the names, on which the map's camera depends: its rig must
    /// arrive first.
    /// </summary>
    public static void PreloadCameraRes(this List<ResID> wanted, params string[] names) =>
        Array.ForEach(names, name => wanted.AddTemplate(ResConst.CAMERA_CATEGORY, "", name));

    public static void PreloadEffectRes(this List<ResID> wanted)
    {
        var effects = ProxyUtil.EffectProxy;
        // Without a proxy to take the effects, none is requested.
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
            // IsPermanent travels with the result into "AddAtlas".
            wanted.Add(new ResID(ResConst.TEXTURE_CATEGORY, group, name, ResConst.PNG_PATTERN, IsPermanent: true));
        }
    }

    public static void PreloadMeshTreeRes(this List<ResID> wanted, string sceneName) =>
        wanted.Add(new ResID(ResConst.MESH_TREE_CATEGORY, sceneName, sceneName, ResConst.ASSET_PATTERN));

    /// <summary>
    /// A category that no InstantiateRes branch knows ends in an alert there, and its template is
    /// not used.
    /// </summary>
    public static void AddTemplate(this List<ResID> wanted, string category, string group, string name) =>
        wanted.Add(new ResID(category, group, name, ResConst.PREFAB_PATTERN));
}
