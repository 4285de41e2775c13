namespace Client.Monsters;

/// <summary>Marks a spawn point in a level's scene.</summary>
public sealed class MonsterPointInfo : Component
{
    public int monsterMetaID;
    public float bornDelay;
    public int monsterNum;
    public float radius;
    public int triggerAreaID;

    public bool ShowMonster(string? resName) => true;
}
