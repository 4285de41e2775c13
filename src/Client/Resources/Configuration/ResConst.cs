/*
 * Collects the categories, extensions and patterns from which requests for resources are built,
 * and passes on the key and vector for encrypted built-in texts. GetRealAssetPath in BundleStore
 * lowers the case of a bundle name and adds the extension, so UI_CATEGORY with the group "Login"
 * leads to "ui/login.upk".
 */
namespace Client.Resources;

/// <summary>The names by which resources are asked for. A bundle is a category, "/" and a group.</summary>
public static class ResConst
{
    public const string MAP_THUMBNAILS_CATEGORY = "MapThumbnails";
    public const string UI_CATEGORY = "UI";
    /// <summary>
    /// MyAsset.IsCopiedOut looks for this word in file names through a literal of its own, capitals
    /// included, so the two must change together. The same goes for WAVE_DATA_CATEGORY.
    /// </summary>
    public const string META_DATA_CATEGORY = "MetaData";
    public const string LOCALES_CATEGORY = "locales";
    public const string META_DATA_CLASSIFYING = "MetaDataClassifying";
    public const string WAVE_DATA_CATEGORY = "WaveData";
    public const string FONT_CATEGORY = "Font";
    public const string MESH_TREE_CATEGORY = "MeshTree";
    public const string ANIMATION_CATEGORY = "Animation";
    public const string MONSTER_ANIMATOR_CONTROLLER_CATEGORY = "MonsterAnimatorController";
    public const string SOUND_CATEGORY = "Sound";
    public const string BGM_CATEGORY = "BGM";
    public const string CAMERA_CATEGORY = "Camera";
    public const string LEVEL_GAMEPLAY_CATEGORY = "LevelGameplay";
    public const string EQUIPMENT_CATEGORY = "Equipment";
    public const string WEAPON = "Weapon";
    public const string CLOTHES = "Clothes";
    public const string WING = "Wing";
    public const string MATERIAL_CATEGORY = "Material";
    public const string FBX_CATEGORY = "FBX";
    public const string CHARACTER_CATEGORY = "Character";
    public const string MOUNT_CATEGORY = "Mount";
    public const string WU_HUN_CATEGORY = "WuHun";
    public const string EFFECT_CATEGORY = "Effect";
    public const string CUTSCENE_SHARE_CATEGORY = "CutsceneShare";
    public const string CUTSCENE_CATEGORY = "Cutscene";
    public const string MORPH_CATEGORY = "Morph";
    public const string MONSTER_CATEGORY = "Monster";
    public const string NPC_CATEGORY = "Npc";
    /// <summary>
    /// In lower case and with the slash this gives "map/", the mark by which BundleRequests hands
    /// over the bundle itself instead of assets from it.
    /// </summary>
    public const string MAP_CATEGORY = "Map";
    public const string TEXTURE_CATEGORY = "Texture";
    public const string SHADER_CATEGORY = "Shader";
    public const string SHADER_VARIANTS = "ShaderVariants";
    public const string FSM_TEMPLATE_CATEGORY = "FSMTemplate";
    public const string TITLE_CATEGORY = "Title";
    public const string BEAUTY_CATEGORY = "Beauty";
    public const string SHADOW_CATEGORY = "Shadow";
    public const string PLAYER_SHADOW_PROJECTOR = "PlayerShadowProjector";
    public const string GLOBAL_SHADOW_PROJECTOR = "GlobalShadowProjector";
    public const string MESH_SHADOW_RECEIVER = "MeshShadowReceiver";
    public const string GLOBAL_MESH_SHADOW_RECEIVER = "GlobalMeshShadowReceiver";

    /// <summary>
    /// Must stay in lower case: GetRealAssetPath lowers the name before it tests for this ending,
    /// and would otherwise add it to names that already have it.
    /// </summary>
    public const string UPK_EXT = ".upk";
    public const string JSON_EXT = ".json";
    public const string PNG_EXT = ".png";
    public const string MP3_EXT = ".mp3";
    public const string ASSET_EXT = ".asset";
    public const string SHADER_VARIANTS_EXT = ".shadervariants";
    public const string PNG_PATTERN = "*.png";
    public const string PREFAB_PATTERN = "*.prefab";
    public const string ASSET_PATTERN = "*.asset";

    /// <summary>
    /// A property and not a constant, because the build settings are read at run time; the first
    /// use may load them from their file. AESHelper pads or cuts the text to 32 bytes.
    /// </summary>
    internal static string META_DATA_KEY => BuildKeys.Current.TableKey;

    /// <summary>
    /// Belongs with META_DATA_KEY: BuildKeys.ReadEncrypted passes both. AESHelper fits this one to
    /// 16 bytes.
    /// </summary>
    internal static string META_DATA_VEC => BuildKeys.Current.TableVector;
}
