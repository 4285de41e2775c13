/*
 * Keeps one icon per buff ID, taken from an object pool and placed side by side. Add spawns,
 * places and draws an icon; Remove and Clear give icons back. Remove leaves a gap until the caller
 * runs LineUp. An icon can be destroyed from outside while its entry remains, so the methods check
 * that it is alive before they use it.
 */
using Engine.Ui;

namespace Client.Ui;

/// <summary>A row of pooled buff icons, in the order of their arrival. Overhead bar and boss bar differ only in what they log.</summary>
internal sealed class BuffIcons(BuffIcons.Complaints complaints)
{
    public const int Space = 60;

    private readonly OrderedDictionary<int, Transform> _icons = [];

    /// <summary>
    /// Tells three states apart: no entry gives false and false, a destroyed icon true and false, a
    /// living one true and true.
    /// </summary>
    public bool Has(int buffID, out bool exists)
    {
        exists = _icons.TryGetValue(buffID, out var icon) && icon.IsAlive();
        return icon is not null;
    }

    /// <summary>A buff that is renewed keeps its icon.</summary>
    public void Add(int buffID, Transform? row)
    {
        // The spawn is the last condition, so that no icon leaves the pool when an earlier one
        // fails.
        if (ProxyUtil.BuffProxy is not { } buffs
            || (Has(buffID, out bool exists) && exists)
            || !Require.That(buffs.BuffIconTemplate, complaints.NoTemplate, out var template)
            || ObjectPoolUtil.Spawn(template, Vector3.Zero, Quaternion.Identity, BuffConst.BUFF)?.Transform is not { } icon)
        {
            return;
        }

        // Stored before IndexOf is asked below. An ID whose icon was destroyed keeps its old place
        // in the order.
        _icons[buffID] = icon;
        icon.SetParent(row, keepWorldPose: false);
        icon.Node.SetLayerInChildren((row ?? icon).Node.Layer);
        (icon.LocalScale, icon.LocalPosition) = (Vector3.One, PlaceOf(_icons.IndexOf(buffID)));
        if (Require.That(icon.GetComponent<Image>(), complaints.NoImage + icon.Name, out var image))
        {
            SetSprite(buffID, image);
        }
    }

    public void SetSprite(int buffID, Image? target)
    {
        if (!Require.That(target, complaints.NoImageGiven, out var image) || MetaDataManager.Instance.GetBuffMetaData(buffID) is not { } row)
        {
            return;
        }

        if (string.IsNullOrEmpty(row.buffIcon))
        {
            LogManager.LogError(complaints.NoIconName(buffID));
        }
        else if ((image.Sprite = ProxyUtil.BuffProxy?.GetBuffIconSprite(row.buffIcon)) is null)
        {
            // The icon stays in the row without a sprite.
            LogManager.LogError(complaints.NoSprite + row.buffIcon);
        }
    }

    public void Remove(int buffID)
    {
        if (_icons.Remove(buffID, out var icon))
        {
            Return(icon);
        }
    }

    /// <param name="lost">Hears of each buff whose icon has been destroyed; it takes no place.</param>
    public void LineUp(Action<int>? lost = null)
    {
        // Counts living icons only: if the second of three is destroyed, the others stand at 0 and
        // 60. The callback must not add or remove icons, as the dictionary is being walked.
        int place = 0;
        foreach (var (buffID, icon) in _icons)
        {
            if (icon.IsAlive())
            {
                icon.LocalPosition = PlaceOf(place++);
            }
            else
            {
                lost?.Invoke(buffID);
            }
        }
    }

    public void Clear(Action<int>? lost = null)
    {
        foreach (var (buffID, icon) in _icons)
        {
            if (!Return(icon))
            {
                lost?.Invoke(buffID);
            }
        }

        _icons.Clear();
    }

    private static Vector3 PlaceOf(int index) => new(index * Space, 0, 0);

    private static bool Return(Transform icon)
    {
        bool exists = icon.IsAlive();
        if (exists)
        {
            ObjectPoolUtil.Despawn(icon.Node, BuffConst.BUFF, returnToPool: true);
        }

        return exists;
    }

    /// <summary>
    /// NoIconName is a function because its text may contain the buff ID; NoImage and NoSprite get
    /// a name appended.
    /// </summary>
    internal sealed record Complaints(string NoTemplate, string NoImage, string NoImageGiven, Func<int, string> NoIconName, string NoSprite);
}
