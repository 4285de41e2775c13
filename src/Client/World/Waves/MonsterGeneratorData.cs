namespace Client.World;

/// <summary>How many monsters a point has yet to bring forth, and when the next is due, in milliseconds of the device's clock.</summary>
public sealed class MonsterGeneratorData
{
    public int numCounter;
    public long timeCounter;
    public MonsterPoint? monsterPoint;
}
