namespace StaticData;

/// <summary>An offset on the ground. Only scripts read it.</summary>
public sealed class ZuoBiaoMetaData
{
    public int id;
    public int dx;
    public int dz;
}
