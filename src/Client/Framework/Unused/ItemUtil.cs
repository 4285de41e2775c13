/*
 * Compares two items by value, through tuples for the plain fields and pairwise for the lists,
 * where a different order counts as a difference.
 */
using message;

namespace Client.Framework;

public static class ItemUtil
{
    /// <summary>True when every field but the attributes is equal, the lists element by element.</summary>
    public static bool IsItemInfoSame(ItemInfo x, ItemInfo y) =>
        PlainFields(x).Equals(PlainFields(y))
        && x.allAppearances.SequenceEqual(y.allAppearances)
        && x.washDrillAttribute.Select(Numbers).SequenceEqual(y.washDrillAttribute.Select(Numbers));

    /// <summary>
    /// A new plain field is compared only once it is added here.
    /// </summary>
    private static object PlainFields(ItemInfo item) => (
        item.itemGUID, item.itemCount, item.itemMetaID, item.enhanceLevel, item.affinageLevel, item.overdueTime, item.lucky,
        item.curAppearance, item.isSelect, item.isCompose, item.activeState, item.equipState, item.exp, item.show);

    /// <summary>
    /// Tuples compare by content, whatever equality XNumPair has.
    /// </summary>
    private static (double Key, double Value) Numbers(XNumPair pair) => (pair.key, pair.value);
}
