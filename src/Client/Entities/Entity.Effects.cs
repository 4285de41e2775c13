namespace Client.Entities;

// The effects that hang on the character: those of its buffs, and the lock-on marker.
public partial class Entity
{
    // The anchors of buff effects: bottom, middle and top.
    public Transform? buffParentB;
    public Transform? buffParentM;
    public Transform? buffParentT;

    private readonly Dictionary<int, Node> _buffEffects = [];
    private bool _isBuffCleared;
    private Node? _lockEffect;

    public bool IsLocked { get; private set; }

    /// <summary>The ids of the buffs whose effects hang on the character.</summary>
    internal IEnumerable<int> BuffsShown => _buffEffects.Keys;

    /// <param name="buffEffectPos">A <see cref="BuffEffectPosition"/>. Without that anchor it is the character itself.</param>
    public Transform GetBuffParent(int buffEffectPos)
    {
        switch ((BuffEffectPosition)buffEffectPos)
        {
            case BuffEffectPosition.TOP:
                return buffParentT.Alive() ?? Transform;
            case BuffEffectPosition.MIDDLE:
                return buffParentM.Alive() ?? Transform;
            case BuffEffectPosition.BOTTOM:
                return buffParentB.Alive() ?? Transform;
            default:
                LogManager.LogError("invalid buffEffectPos:" + buffEffectPos);
                return Transform;
        }
    }

    /// <summary>
    /// Hangs the effect on the character until the buff ends. The blood pool's plays once for each draught and must end by itself.
    /// </summary>
    /// <returns>False when the buff has an effect already: this one then stays the caller's.</returns>
    public bool AddBuffEffect(int buffID, Node buffEffectGO, float buffTime, int buffEffectPos)
    {
        if (buffID != MetaDataManager.Instance.GetGlobalParamMetaData()?.xueChiBuffId && !_buffEffects.TryAdd(buffID, buffEffectGO))
        {
            LogManager.LogAlertDebug(
                $"AddBuffEffect failed. The buffEffectGO is already existed. buffID:{buffID}, buffEffectGO:{buffEffectGO.Name}, _transform:{Name}.");
            return false;
        }

        Hang(buffEffectGO, GetBuffParent(buffEffectPos));
        return true;
    }

    public void RemoveBuff(int buffID)
    {
        if (_isBuffCleared)
        {
            return;
        }

        if (_buffEffects.Remove(buffID, out var effect))
        {
            EffectPool.GiveBack(effect);
        }
        else
        {
            LogManager.LogAlertDebug($"The buffGO is not existed. buffID:{buffID}, _transform:{Name}.");
        }
    }

    /// <summary>For a character that is being removed.</summary>
    public void ClearBuff()
    {
        if (_isBuffCleared)
        {
            LogManager.LogError("The buff is already cleared. _transform:" + Name);
            return;
        }

        BuffsShown.ToList().ForEach(RemoveBuff);
        _isBuffCleared = true;
    }

    /// <summary>Shows or hides the marker of the local player's target.</summary>
    public void Locked(bool enable)
    {
        if (enable == IsLocked)
        {
            return;
        }

        if (_lockEffect.IsAlive())
        {
            EffectPool.GiveBack(_lockEffect);
        }

        _lockEffect = enable && ProxyUtil.EffectProxy?.GetEffectPrefab(EffectConst.TARGET_LOCK_EFFECT) is { } marker ? EffectPool.Take(marker, Transform) : null;
        IsLocked = _lockEffect is not null;
        if (_lockEffect is not null)
        {
            Hang(_lockEffect, Transform);
        }
    }

    private static void Hang(Node effect, Transform anchor)
    {
        effect.Transform.SetParent(anchor);
        (effect.Transform.LocalPosition, effect.Transform.LocalScale) = (Vector3.Zero, Vector3.One);
    }
}
