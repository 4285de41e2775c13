/*
 * Holds one row of the monster table. GameContent keeps the table once read and hands the same
 * object to every caller, so changing a field here changes it for all of them.
 */
namespace StaticData;

/// <summary>A kind of monster.</summary>
public sealed class MonsterMetaData
{
    public int ID;
    public string? name;
    public string? Bossicon;
    public string? model;
    public float modelRadius;
    public List<float>? UIShow_param;
    public int race;
    /// <summary>
    /// Corresponds to MonsterType, whose members count up from 0: 1 is NORMAL_MONSTER and 3 is
    /// BOSS.
    /// </summary>
    public int Type;
    public int monsterSmallType;
    public int sharedTaskMonsters;
    public int monsterQuality;
    public int healthPosY;
    public int healthNum;
    public int DongTai;
    public int level;
    public int effectiveRange;
    public List<int>? reward;
    public List<int>? lastReward;
    public List<int>? everyTimeReward;
    public int dropNum;
    public int power;
    public List<string>? dropDes;
    public string? aiName;
    public float lookDis;
    public int lookAngle;
    public float xunLuo;
    public float zhuiJi;
    public float LianDong;
    public List<int>? immunityType;
    public int isHuiXue;
    public int refreshTime;
    public int surviveTime;
    public List<int>? deadChange;
    public List<int>? talkID;
    public int guiShuUI;
    public int attackID;
    public List<int>? Skill;
    public Dictionary<int, int>? conditionSkill;
    public List<string>? afterSkill;
    public int speed;
    public float pingLv;
    public float base_hit_rate;
    public float base_crit_rate;
    public int base_baoshang;
    public int base_chuantou;
    /// <summary>
    /// This and the six cs_ fields below share their names with those of DongTaiMetaData but are
    /// floats: 1.5 can be read here, while an int field there would reject it.
    /// </summary>
    public float cs_hp;
    public float cs_att;
    public float cs_def;
    public float cs_hit;
    public float cs_dodge;
    public float cs_crit;
    public float cs_tenacity;
    public int small_map_show;
}
