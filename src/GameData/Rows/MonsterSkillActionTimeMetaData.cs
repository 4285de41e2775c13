namespace StaticData;

/// <summary>How long a monster's skill animation lasts. Only scripts read it.</summary>
public sealed class MonsterSkillActionTimeMetaData
{
    public int monsterID;
    public string? asmState;
    public int skillID;
    public int actionTime;
}
