namespace Client.Monsters;

/// <summary>Marks an NPC's place in a level's scene.</summary>
public sealed class NPCPointInfo : Component
{
    public int npcID;

    public bool ShowNPC(string? resName) => true;
}

/// <summary>Marks the node under which a level's scene keeps its <see cref="NPCPointInfo"/>s.</summary>
public sealed class NPCPointModule : Component;

/// <summary>Where the player stood when a talk began.</summary>
public struct NpcCameraMoveParams(float playerPosX, float playerPosZ, float eulerAnglesY, string questParam, bool isInit)
{
    public float PlayerPosX { get; } = playerPosX;

    public float PlayerPosZ { get; } = playerPosZ;

    public float EulerAnglesY { get; } = eulerAnglesY;

    public string QuestParam { get; } = questParam;

    public bool IsInit { get; } = isInit;

    public void Reset() => this = new(0, 0, 0, "", false);
}
