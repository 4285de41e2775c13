using Engine.Physics;

namespace Client.Framework;

/// <summary>What the numbers of <see cref="Node.Layer"/> mean in this game.</summary>
public static class Layers
{
    public const int DEFAULT = 0;
    public const int TRANSPARENT_FX = 1;
    public const int WATER = 4;
    public const int UI = 5;
    public const int SCENE = 8;
    public const int GROUND = 9;
    public const int PLAYER = 10;
    public const int MONSTER = 11;
    public const int AI_BULLET = 12;
    public const int PLAYER_MELEE = 13;
    public const int FX = 14;
    public const int AI_MELEE = 15;
    public const int TRIGGER = 16;
    public const int APPEARANCE = 18;
    public const int SCENE_NORMAL = 19;
    public const int CUTSCENE = 20;
    public const int PLAYER_OUT_SCENES = 23;
    public const int OUT_SCENES = 25;
    public const int FAST_SHADOW = 26;
    public const int NPC = 27;
    public const int WU_HUN = 28;
    public const int GATHER = 29;
    public const int UI_PARTICLES = 30;
    public const int UI_PLAYER = 31;

    /// <summary>What the camera of a map draws: all but the interface, cutscene stages and what is hidden.</summary>
    public const int MapCameraMask =
        ~(1 << UI | 1 << CUTSCENE | 1 << PLAYER_OUT_SCENES | 1 << OUT_SCENES | 1 << UI_PARTICLES | 1 << UI_PLAYER);

    /// <summary>Lets blows and missiles touch those whom they can hurt. Any other contact would end a missile in mid-air.</summary>
    public static void SetContacts()
    {
        PhysicsWorld.Meet(PLAYER_MELEE, PLAYER, MONSTER, PLAYER_OUT_SCENES);
        PhysicsWorld.Meet(AI_BULLET, PLAYER, PLAYER_OUT_SCENES);
        PhysicsWorld.Meet(AI_MELEE, PLAYER, PLAYER_OUT_SCENES);
    }
}
