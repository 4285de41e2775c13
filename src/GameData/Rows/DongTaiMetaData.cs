namespace StaticData;

/// <summary>The values of a monster that scales with its level, keyed "ID#level".</summary>
public sealed class DongTaiMetaData
{
    public int ID;
    public int level;
    public List<int>? reward;
    public List<int>? lastReward;
    public int cs_hp;
    public int cs_att;
    public int cs_def;
    public int cs_hit;
    public int cs_dodge;
    public int cs_crit;
    public int cs_tenacity;
}
