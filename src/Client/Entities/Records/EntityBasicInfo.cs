/*
 * A plain record of one character's identity, place and health, with a list of its buffs kept by
 * buff id. The properties are set freely from outside and nothing here checks them; only the buffs
 * have rules. AddBuff, BuffChanged and RemoveBuff log a mismatch with what is held, and
 * ContainsBuffEffectType searches the list through the buff table.
 */
namespace Client.Entities;

/// <summary>Who a character is, where it stands, its health and its buffs. The model of its kind owns the record.</summary>
public class EntityBasicInfo
{
    /// <summary>
    /// Keeps the order in which buffs were added, and ContainsBuffEffectType depends on it.
    /// </summary>
    private readonly OrderedDictionary<int, BuffInfo> _buffs = [];

    public int ObjID { get; set; }

    public long GUID { get; set; }

    public virtual string? Name { get; set; }

    public EntityType EntityType { get; set; }

    public int Level { get; set; }

    public long Exp { get; set; }

    public float CurHP { get; set; }

    public Vector3 CurPosition { get; set; }

    public float CurHeading { get; set; }

    public Vector3 DstPosition { get; set; }

    public float DstHeading { get; set; }

    public float MiniRadius { get; set; }

    public bool IsDead { get; set; }

    /// <summary>An id that is there already keeps its record.</summary>
    public void AddBuff(BuffInfo? buffInfo)
    {
        if (buffInfo is null)
        {
            LogManager.LogError("buffInfo is null.");
        }
        else if (!_buffs.TryAdd(buffInfo.BuffID, buffInfo))
        {
            LogManager.LogError($"AddBuff: The buffInfo is already existed. objID: {ObjID}; buffID: {buffInfo.BuffID}.");
        }
    }

    public bool ContainsBuff(int buffID) => _buffs.ContainsKey(buffID);

    public void BuffChanged(BuffInfo? buffInfo)
    {
        if (buffInfo is null)
        {
            LogManager.LogError("buffInfo is null.");
            return;
        }

        // An unknown id is reported but still stored below, so a change that comes without its add
        // is not lost.
        if (!ContainsBuff(buffInfo.BuffID))
        {
            LogManager.LogAlertDebug($"BuffChanged: The buffInfo is not existed. objID: {ObjID}; buffID: {buffInfo.BuffID}.");
        }

        // A known id keeps its place in the order; a new one goes to the end.
        _buffs[buffInfo.BuffID] = buffInfo;
    }

    public void RemoveBuff(int buffID)
    {
        if (_buffs.Remove(buffID))
        {
            LogManager.LogDebug($"EntityBasicInfo.RemoveBuff. buffID:{buffID}");
        }
        else
        {
            LogManager.LogAlertDebug($"The buffInfo is not existed. objID: {ObjID}; buffID: {buffID}.");
        }
    }

    public void ClearAllBuff()
    {
        _buffs.Clear();
        LogManager.LogDebug("EntityBasicInfo.ClearAllBuff");
    }

    /// <summary>A buff without a table row ends the search: those that came after it are not seen.</summary>
    public bool ContainsBuffEffectType(int buffEffectType)
    {
        foreach (var (buffID, _) in _buffs)
        {
            var row = MetaDataManager.Instance.GetBuffMetaData(buffID);
            // One test serves two endings: a missing row gives false, a match gives true. With
            // buffs 1, 2 and 3, where 2 has no row, the effect of 1 is found but that of 3 is not.
            if (row is null || row.buffEffectType == buffEffectType)
            {
                return row is not null;
            }
        }

        return false;
    }

    /// <inheritdoc cref="ContainsBuffEffectType(int)"/>
    public bool ContainsBuffEffectType(BuffEffectType buffEffectType) => ContainsBuffEffectType((int)buffEffectType);

    /// <summary>The model drops the record.</summary>
    public virtual void Dtor()
    {
        // Empties the buffs alone; the other values stay readable.
        _buffs.Clear();
        LogManager.LogDebug("EntityBasicInfo.Dtor");
    }
}
