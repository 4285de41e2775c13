/*
 * Take and GiveBack bracket a cutscene, and both go through SwitchCameras, which turns the map's
 * camera off and on again. A story also turns off the interface camera, while a transformation
 * leaves it drawing and instead moves the panels to another layer and puts menu and joypad away.
 * Nothing here remembers which type was taken, so GiveBack must get the same type as Take, or the
 * wrong things are restored. The cutscene camera is set up only in Take.
 */
using Engine.Rendering;

namespace Client.World;

/// <summary>Hands the screen to a cutscene and back: which cameras draw, and which panels stay.</summary>
internal static class CutsceneScreen
{
    /// <summary>The land without those who fight in it.</summary>
    private const int StoryMask = 1 << Layers.DEFAULT | 1 << Layers.TRANSPARENT_FX | 1 << Layers.WATER | 1 << Layers.SCENE | 1 << Layers.GROUND
        | 1 << Layers.AI_BULLET | 1 << Layers.FX | 1 << Layers.TRIGGER | 1 << Layers.SCENE_NORMAL | 1 << Layers.CUTSCENE | 1 << Layers.FAST_SHADOW
        | 1 << Layers.NPC;

    /// <summary>Those who fight, without the land.</summary>
    private const int MorphMask = 1 << Layers.TRANSPARENT_FX | 1 << Layers.PLAYER | 1 << Layers.MONSTER | 1 << Layers.AI_BULLET
        | 1 << Layers.PLAYER_MELEE | 1 << Layers.FX | 1 << Layers.AI_MELEE | 1 << Layers.CUTSCENE | 1 << Layers.UI_PARTICLES;

    private static Camera? MainCamera => ManagerUtil.CameraManager?.MainCamera;

    public static void Take(CutsceneType type)
    {
        SwitchCameras(type, on: false);
        if (ManagerUtil.CameraManager?.CutsceneCamera is { } camera)
        {
            (camera.Clear, camera.CullingMask) = type == CutsceneType.MORPH ? (ClearMode.SolidColor, MorphMask) : (ClearMode.Sky, StoryMask);
            // A story sets null, so that the filter of an earlier transformation does not go on
            // hiding its renderers.
            camera.Shows = type == CutsceneType.MORPH ? IsOfForm : null;
        }

        if (type == CutsceneType.MORPH)
        {
            TellMenu("PopMainCourses");
            MovePanels(Layers.OUT_SCENES);
            AppFacade.Instance.SendNotification("SetJoypadVisible", false);
        }
    }

    public static void GiveBack(CutsceneType type, bool showControls = true)
    {
        SwitchCameras(type, on: true);
        if (type != CutsceneType.MORPH)
        {
            // For a story the cameras were all that Take changed, so nothing else needs restoring.
            return;
        }

        if (showControls)
        {
            TellMenu("PushMainCourses");
        }

        // The panels come back even when showControls is false; only menu and joypad stay away
        // then.
        MovePanels(Layers.UI);
        if (showControls)
        {
            AppFacade.Instance.SendNotification("SetJoypadVisible", true);
        }
    }

    // Without the land, whoever else fights would hang in the void. The form's effects are spawned where it stands.
    private static bool IsOfForm(Renderer renderer)
    {
        if (ProxyUtil.MasterProxy?.Player?.MorphSkill?.Form is not { } form)
        {
            // Without a form nothing passes the filter, not even the two layers accepted below.
            return false;
        }

        // Climbs from the renderer towards the root until a node stands where the form does. An
        // effect whose root was spawned at the form's position passes, even if the renderer itself
        // is a child with an offset.
        var (place, node) = (form.Transform.Position, renderer.Transform);
        while (node is not null && node.Position != place)
        {
            node = node.Parent;
        }

        // A null node means the climb went past the root without a match, and then only the layer
        // can let the renderer through.
        return node is not null || renderer.Node.Layer is Layers.CUTSCENE or Layers.UI_PARTICLES;
    }

    /// <summary>The scripts' menu goes and comes with the map's camera, and without one it stays as it is.</summary>
    private static void TellMenu(string notification)
    {
        if (MainCamera is not null)
        {
            AppFacade.Instance.SendNotificationToLua(notification);
        }
    }

    private static void SwitchCameras(CutsceneType type, bool on)
    {
        var main = MainCamera;
        switch (type)
        {
            case CutsceneType.NORMAL:
                // Both cameras switch together or not at all: if either is missing, the other
                // keeps its state.
                if (main is not null && ManagerUtil.PanelManager?.GuiCamera is { } gui)
                {
                    main.Enabled = gui.Enabled = on;
                }

                break;
            case CutsceneType.MORPH:
                main?.Enabled = on;
                break;
            default:
                LogManager.LogError("Invalid cutsceneType " + type);
                break;
        }
    }

    private static void MovePanels(int layer)
    {
        foreach (var (name, panel) in ManagerUtil.PanelManager?.PanelDict ?? [])
        {
            // These two panels keep their layer in both directions, so they are never moved out
            // with the rest.
            if (name is not ("SkillEffectPanel" or "DamagePanel"))
            {
                panel.Alive()?.SetLayerInChildren(layer);
            }
        }
    }
}
