namespace GameData;

/// <summary>What a wave file says about the map as a whole.</summary>
public sealed class WaveCommon
{
    /// <summary>The row in the table of map resources.</summary>
    public int mapId;

    /// <summary>The scene to load.</summary>
    public string? mapResName;
    public int mapWidth;
    public int mapHeight;
    public int mapRotation;

    /// <summary>A <see cref="WaveTransferType"/>.</summary>
    public int transferType;
    public bool monsterServerAI;
    public bool monsterRebornWhenDead;
    public int[]? monsterLimits;
}

/// <summary>How a wave is left. Transfer points work only under the first.</summary>
public static class WaveTransferType
{
    public const int TRANSFERPOINT_TYPE = 0;
    public const int COUNTDOWN_TYPE = 1;
    public const int HANDLE_TYPE = 2;
}

public static class WaveConst
{
    public const float NPC_SPAWN_DISTANCE_SQR = 400;
    public const float TRANSFER_POINT_SPAWN_DISTANCE_SQR = 400;
}
