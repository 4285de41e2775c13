using System.Globalization;

namespace Client.Players;

/// <summary>Reads the eight entries of a mount item's resource list.</summary>
public readonly record struct MountItem(ItemMetaData Row)
{
    private const int EntryCount = 8;

    public string Group => Row.resource![0];

    public string TemplateName => Row.resource![1];

    /// <summary>The state of the rider's animator in which it sits.</summary>
    public string RidingState => Row.resource![6];

    public string SecondRidingState => Row.resource![7];

    /// <summary>Null, with an error, for an item that is no mount.</summary>
    public static MountItem? Find(int mountID)
    {
        switch (MetaDataManager.Instance.GetItemMetaData(mountID))
        {
            case { resource.Count: EntryCount } row:
                return new MountItem(row);
            case not null:
                LogManager.LogError($"Mount failed. The resource list does not hold {EntryCount} entries. mountID:{mountID}");
                break;
        }

        return null;
    }

    /// <summary>The mount is fitted to the rider's class.</summary>
    public float ScaleFor(int job) => job is >= 1 and <= 4 && float.TryParse(Row.resource![job + 1], CultureInfo.InvariantCulture, out float scale) ? scale : 1;
}
