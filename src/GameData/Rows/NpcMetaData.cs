namespace StaticData;

/// <summary>A character that one talks to, by <see cref="npcID"/>.</summary>
public sealed class NpcMetaData
{
    public int npcID;
    public string? npcName;
    public string? npcTitle;
    public int npcType;
    public string? model;
    public string? talkShader;
    public int map;
    public float shadowSize;
    public string? talk;
    public int functionID;
    public int transmitmapID;
    public List<float>? playerPos;
    public List<float>? cameraPos;
}
