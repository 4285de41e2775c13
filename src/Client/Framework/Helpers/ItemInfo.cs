/*
 * Carries one item's state in public fields that any holder may change; a new item has zeros,
 * false flags and empty collections, so code can add to or enumerate the collections without a
 * null check.
 */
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
