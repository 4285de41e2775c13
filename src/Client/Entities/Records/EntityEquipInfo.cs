using System.Diagnostics.CodeAnalysis;
using message;

namespace Client.Entities;

/// <summary>The items that a player wears, by <see cref="EquipType"/>.</summary>
public sealed class EntityEquipInfo
{
    private readonly Dictionary<int, ItemInfo> _items = [];

    /// <summary>Of two items for one slot the later stays; one without a table row has no slot.</summary>
    public void InitEntityEquipInfo(IEnumerable<XItemInfo> msgItemInfos)
    {
        foreach (var msgItemInfo in msgItemInfos)
        {
            if (PlayerUtil.GetItemInfo(msgItemInfo) is { } item && MetaDataManager.Instance.GetItemMetaData(item.itemMetaID) is { } row)
            {
                _items[row.equipType] = item;
            }
        }
    }

    public void AddEquipItemInfo(int equipType, ItemInfo itemInfo)
    {
        if (!_items.TryAdd(equipType, itemInfo))
        {
            LogManager.LogError("There's already a equipItemInfo now. equipType:" + equipType);
        }
    }

    public void ModifyEquipItemInfo(int equipType, ItemInfo itemInfo)
    {
        if (!_items.ContainsKey(equipType))
        {
            LogManager.LogAlertDebug($"The equipItemInfo is not existed. equipType:{equipType}");
        }

        _items[equipType] = itemInfo;
    }

    public void RemoveEquipItemInfo(int equipType)
    {
        if (!_items.Remove(equipType))
        {
            LogManager.LogError("The equipInfo is not existed. equipType:" + equipType);
        }
    }

    public void TryToRemoveEquipItemInfo(int equipType) => _items.Remove(equipType);

    public void RemoveEquipItemInfoImmediately(int equipType) => _items.Remove(equipType);

    public bool GetEquipItemInfo(int equipType, [NotNullWhen(true)] out ItemInfo? itemInfo) => _items.TryGetValue(equipType, out itemInfo);

    /// <summary>The table id of what is in the slot; null for an empty one.</summary>
    public int? ItemIn(EquipType slot) => _items.GetValueOrDefault((int)slot)?.itemMetaID;

    /// <summary>Gives the slot's item that table id, adding an item where there is none. False when it had the id already.</summary>
    public bool Wear(int equipType, int itemMetaID)
    {
        if (!_items.TryGetValue(equipType, out var item))
        {
            _items[equipType] = item = new ItemInfo();
        }
        else if (item.itemMetaID == itemMetaID)
        {
            return false;
        }

        item.itemMetaID = itemMetaID;
        return true;
    }
}
