namespace StaticData;

/// <summary>The scene and camera of a map, by the copy's id.</summary>
public sealed class MapResMetaData
{
    public int ID;
    public string? map;
    public int mapSizeLong;
    public int mapSizeWide;
    public float rotationAngle;
    public float rotationAngleX;
    public float distanceToTarget;
    public float nearClipPlane;
    public List<float>? projectorSize;
    public int cameraDepthMode;
    public List<string>? glowEffect;
}
