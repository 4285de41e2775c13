namespace StaticData;

/// <summary>What one hit of a skill does, by <see cref="damageID"/>.</summary>
public sealed class DamageMetaData
{
    public string? damageID;
    public int correspondSkill;
    public int actionObject;
    public float DamagePercent;
    public int DamageFixed;
    public int buffID;
    public float buffRate;
    public int isFly;
    public int RepelDis;
    public float shakeTime;
    public float shakeRegion;
    public int damageNum;
}
