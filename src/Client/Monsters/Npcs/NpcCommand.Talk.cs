/*
 * Stages a talk and takes it down again. NPCInteraction sends statues and most function NPCs to
 * the scripts, and passes the others to BeginTalk, which switches cameras, puts the speaker in its
 * talk materials, hides the controls and opens the dialog. NPCInteractionDone reverses this, and
 * finds the speaker through CurFocusNPC in NpcProxy.
 */
using Engine.Rendering;

namespace Client.Monsters;

// A talk swaps the main camera for two: one draws the place, the other the speaker in front of it. The scripts speak the words.
public sealed partial class NpcCommand
{
    /// <summary>
    /// The functionID whose NPCs get a staged talk although their type is FUNCTION.
    /// </summary>
    private const int TalkingFunction = 402;

    // Finds all three before it touches one: else a missing camera would leave the screen black for good.
    private static Camera? SwitchCameras(bool talking)
    {
        if (ManagerUtil.CameraManager is not { MainCamera: { } main } cameras)
        {
            return null;
        }

        var (background, speaker) = (cameras.GetCamera(CameraConst.NPC_BACKGROUND_CAMERA), cameras.GetCamera(CameraConst.NPC_CAMERA));
        if (background is null || speaker is null)
        {
            // When a talk ends, the main camera comes back even if another is missing; when one
            // begins, it stays as it was.
            main.Enabled |= !talking;
            return null;
        }

        (main.Enabled, background.Enabled, speaker.Enabled) = (!talking, talking, talking);
        return background;
    }

    private void NPCInteraction(object? param)
    {
        if (param is not (int[] and [int metaID, int dialogArgument, int objID]))
        {
            LogManager.LogError(param is int[]? "NPCInteraction failed. 'arguments.Length' is not 3." : "NPCInteraction failed. 'arguments' is null.");
            return;
        }

        // The order matters: the last case takes whatever the first two left, provided the body
        // exists. An ID without a row matches none.
        switch (Tables.GetNpcMetaData(metaID))
        {
            case { npcType: (int)NpcType.WORSHIP }:
                Facade.SendNotificationToLua(NotiConst.NPC, metaID, "ClickWorshipNpc");
                break;
            case { npcType: (int)NpcType.FUNCTION, functionID: not TalkingFunction }:
                Facade.SendNotificationToLua(NotiConst.NPC, $"{metaID}|{objID}", "ClickFunctionNpc");
                break;
            case { } row when ProxyUtil.NpcProxy is { } npcs && npcs.GetNpcByObjID(objID) is { } npc:
                BeginTalk(npcs, npc, row, dialogArgument);
                break;
        }
    }

    private void BeginTalk(NpcProxy npcs, Npc npc, NpcMetaData row, int dialogArgument)
    {
        // Checked before anything changes, so a row with too few numbers leaves the scene as it
        // was.
        if (row.cameraPos is not [float distance, float height, float lookAtHeight, ..])
        {
            LogManager.LogError($"NPCInteraction failed. cameraPos.Count < 3. npcID:{row.npcID}");
            return;
        }

        if (SwitchCameras(talking: true) is not { } background)
        {
            return;
        }

        npcs.CurFocusNPC = npc;
        npc.SetShader(false);
        npc.PlayTalk();

        var (rig, feet) = (background.Transform.Parent ?? background.Transform, npc.Transform.Position);
        // With the NPC at (10, 0, 5), forward (0, 0, 1), distance 3 and height 1.5, the rig goes
        // to (10, 1.5, 8) and looks back at the NPC.
        rig.Position = feet + npc.Transform.Forward * distance + Vector3.Up * height;
        rig.LookAt(feet + Vector3.Up * lookAtHeight);

        SendNotification("EnableHealthBar", false);
        SendNotification("SetJoypadVisible", false);
        npcs.SetOtherNpcsLayer(npc.ObjID, Layers.OUT_SCENES);
        Facade.SendNotificationToLua("PushDialog", $"{row.npcID}|{dialogArgument}");
    }

    private void NPCInteractionDone()
    {
        // Comes before the camera check, so the joypad and the health bars return even if that
        // check ends the method.
        SendNotification("SetJoypadVisible", true);
        SendNotification("EnableHealthBar", true);
        if (SwitchCameras(talking: false) is null || ProxyUtil.NpcProxy is not { } npcs)
        {
            return;
        }

        npcs.SetOtherNpcsLayer(0, Layers.NPC);
        npcs.CurFocusNPC.Alive()?.SetShader(true);

        // The name plates then find their places under the main camera again.
        ProxyUtil.MasterProxy?.MasterIsMoving = true;
    }
}
