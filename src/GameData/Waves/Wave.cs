namespace GameData;

/// <summary>A wave file: the scene of a map, or of one wave of a copy, and where things stand in it.</summary>
public sealed class Wave : WaveLists
{
    public WaveCommon common = new();

    /// <summary>Without its extension.</summary>
    public static string FileName(int copyId, int waveId) => $"{copyId}_{waveId}";

    /// <exception cref="System.Text.Json.JsonException">The text is no wave file.</exception>
    public static Wave Parse(string text)
    {
        var wave = DataJson.Read<Wave>(text);
        wave.common ??= new();
        return wave;
    }

    /// <summary>Always zero: the search that auto-play uses is <c>MapUtil.GetNearestMonsterPointPosition</c>.</summary>
    public Vector3 GetNearestMonsterPointPosition(Vector3 position) => Vector3.Zero;
}

/// <summary>The older, flat form of a wave file.</summary>
public sealed class Wave1 : WaveLists
{
    public int mapId;
    public string? mapResName;
    public int mapWidth;
    public int mapHeight;
    public int mapRotation;
    public int transferType;
    public float monsterRefreshInterval;
    public int monsterPeakCount;

    public int GetCopyID() => mapId;

    public void SetCopyID(int value) => mapId = value;

    public string? GetMapResName() => mapResName;

    public void SetMapResName(string? value) => mapResName = value;

    public int GetMapWidth() => mapWidth;

    public void SetMapWidth(int value) => mapWidth = value;

    public int GetMapHeight() => mapHeight;

    public void SetMapHeight(int value) => mapHeight = value;

    public int GetMapRotation() => mapRotation;

    public void SetMapRotation(int value) => mapRotation = value;
}
