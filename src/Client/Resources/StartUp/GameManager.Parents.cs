namespace LuaLayer;

// The root nodes under which other parts keep their scene objects. Each is made on first use, and again after its scene has gone.
public sealed partial class GameManager
{
    public const string GAME_MAIN = "[GameMain]";
    public const string SINGLETONS_PARENT = "[Singletons]";
    public const string MISC_PARENT = "[MISC]";
    public const string CAMERA_PARENT = "[Cameras]";
    public const string CUTSCENE_PARENT = "[Cutscenes]";
    public const string CUTSCENE_ACTOR_PARENT = "[CutsceneActors]";
    public const string ROOT_CANVAS = "[RootCanvas]";
    public const string POOLS_PARENT = "[ObjectPools]";
    public const string SHADOW_PARENT = "[Shadows]";

    public static Transform SingletonsParentPermanent => Parent(SINGLETONS_PARENT, kept: true);

    public static Transform SingletonsParent => Parent(SINGLETONS_PARENT, kept: false);

    public static Transform MISCParentPermanent => Parent(MISC_PARENT, kept: true);

    public static Transform MISCParent => Parent(MISC_PARENT, kept: false);

    public static Transform CameraParent => Parent(CAMERA_PARENT, kept: false);

    public static Transform CutsceneParent => Parent(CUTSCENE_PARENT, kept: false);

    public static Transform ShadowParent => Parent(SHADOW_PARENT, kept: false);

    private static Transform Parent(string name, bool kept)
    {
        var nodes = Services.Get<ParentNodes>();
        if (nodes.GetValueOrDefault((name, kept)).Alive() is not { } node)
        {
            node = nodes[(name, kept)] = new Node(name) { KeepOverSceneLoads = kept };
        }

        return node.Transform;
    }

    // The first scene brings its own, with the cutscene camera under it.
    private static void AdoptMiscNode()
    {
        var misc = Node.Find(MISC_PARENT) ?? new Node(MISC_PARENT);
        misc.Transform.SetParent(null);
        misc.KeepOverSceneLoads = true;
        Services.Get<ParentNodes>()[(MISC_PARENT, true)] = misc;
    }

    private sealed class ParentNodes : Dictionary<(string Name, bool Kept), Node>;
}
