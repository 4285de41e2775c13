/*
 * Holds one row of the item table. GameContent builds the path from the class name, here
 * Tables/ItemMetaData.json, so renaming the class changes which file is read.
 */
namespace StaticData;

/// <summary>A kind of item.</summary>
public sealed class ItemMetaData
{
    /// <summary>
    /// GameContent finds a row by its key in the file, not by this field.
    /// </summary>
    public int ID;
    public string? name;
    public string? description;
    public string? output;
    public List<int>? get;
    public string? icon;
    public List<string>? resource;
    public List<float>? UIShow_param;
    public int itemType;
    public int equipType;
    public int isGetUse;
    public int equipHeChengType;
    public int zhiYe;
    public int pinZhi;
    public int levelQh;
    public int nextID;
    /// <summary>
    /// JSON keys are text, so "3": 5 is read as key 3 with value 5; a key that is no whole number
    /// fails the reading of the whole table.
    /// </summary>
    public Dictionary<int, int>? sell;
    public int isCangKu;
    public int DevourExp;
    public int DevourGongXian;
    public int dieJia;
    public int num;
    public int maxTime;
    public int minPlayerLv;
    public int minRebirthLv;
    public Dictionary<int, int>? useNeedItem;
    public Dictionary<int, int>? useNeedResources;
    public string? useEffect;
    public List<int>? reward;
    public int jiHuoID;
    public int keHeChengItem;
    public Dictionary<int, int>? heChengRes;
    public Dictionary<int, int>? heChengItem;
    public Dictionary<int, int>? addAttribute;
    public Dictionary<int, float>? addAttributePer;
    public List<int>? additionalAttribute;
    public List<int>? connectSkill;
    public Dictionary<int, int>? connectTeQuan;
    public int connectChenHao;
}
