namespace StaticData;

/// <summary>A hero's level. The last row is the highest.</summary>
public sealed class LevelMetaData
{
    public int ID;

    /// <summary>What it takes from this level to the next.</summary>
    public int experience;
}
