using message;

namespace Client.Framework;

/// <summary>An item as the models keep it.</summary>
public sealed class ItemInfo
{
    public int itemGUID;
    public int itemCount;
    public int itemMetaID;
    public int enhanceLevel;
    public int affinageLevel;
    public long overdueTime;
    public int lucky;
    public int curAppearance;
    public List<int> allAppearances = [];
    public bool isSelect;
    public bool isCompose;
    public int activeState;
    public int equipState;
    public int exp;
    public int show;
    public List<XNumPair> washDrillAttribute = [];
    public Dictionary<AttributeType, float> attributes = [];
}

public static class ItemUtil
{
    /// <summary>True when every field but the attributes is equal, the lists element by element.</summary>
    public static bool IsItemInfoSame(ItemInfo x, ItemInfo y) =>
        PlainFields(x).Equals(PlainFields(y))
        && x.allAppearances.SequenceEqual(y.allAppearances)
        && x.washDrillAttribute.Select(Numbers).SequenceEqual(y.washDrillAttribute.Select(Numbers));

    private static object PlainFields(ItemInfo item) => (
        item.itemGUID, item.itemCount, item.itemMetaID, item.enhanceLevel, item.affinageLevel, item.overdueTime, item.lucky,
        item.curAppearance, item.isSelect, item.isCompose, item.activeState, item.equipState, item.exp, item.show);

    private static (double Key, double Value) Numbers(XNumPair pair) => (pair.key, pair.value);
}
