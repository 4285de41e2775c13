using Engine.Pooling;

namespace Client.Monsters;

/// <summary>Throws a dead monster away from its killer, and then dissolves it with what it holds.</summary>
public sealed class DeathController : Component, IPoolListener
{
    public bool playDeathAnim;
    public bool dissolveEnable;
    public float dissolveDelayTime;
    public DissolvedEquip[] equipments = [];
    public float throwOutDistance;
    public float throwOutTime = 1;

    private DissolvedController? _body;
    private Vector3 _landing;
    private float _secondsLeft;
    private bool _isFlying;
    private int _dissolveTimer = TimerManager.NoTimer;

    public void OnDeath(Transform? attackerTF)
    {
        if (throwOutDistance > 0 && attackerTF.IsAlive())
        {
            var away = (Transform.Position - attackerTF.Position).Flat.Normalized;
            Transform.LookAlong(-away, Vector3.Up);
            (_landing, _secondsLeft, _isFlying) = (Transform.Position + away * throwOutDistance, throwOutTime, true);
        }

        if (dissolveEnable && dissolveDelayTime > 0)
        {
            _dissolveTimer = TimerUtil.OnceFollowingScale(dissolveDelayTime, PlayDissolve);
        }
        else if (dissolveEnable)
        {
            PlayDissolve(null, 0);
        }
    }

    public void ResetDissolve()
    {
        _isFlying = false;
        foreach (var controller in Controllers())
        {
            controller.ResetDissove();

            // Else the next death would begin with a frame of nothing.
            controller.DissolveAmount(0);
        }
    }

    public void PlayDissolve(object? obj, float passTime)
    {
        _dissolveTimer = TimerManager.NoTimer;
        foreach (var controller in Controllers())
        {
            controller.PlayDissolve();
        }
    }

    void IPoolListener.OnSpawn() => ResetDissolve();

    // A corpse that is removed early must not dissolve the monster that gets its body next.
    void IPoolListener.OnDespawn() => TimerUtil.Remove(ref _dissolveTimer);

    protected override void OnCreate()
    {
        _body = dissolveEnable ? GetComponent<DissolvedController>() : null;
        if (!dissolveEnable || GetComponent<EquipmentManager>() is not { } held)
        {
            return;
        }

        foreach (var piece in equipments)
        {
            piece.equipObj = held.GetEquipment(piece.equipName)?.EquipmentGO;
            piece.dissolvedCtrl = piece.equipObj?.GetComponent<DissolvedController>();
        }
    }

    // Each frame keeps as much of the way as there are seconds left: a burst that dies down.
    protected override void OnFrame()
    {
        if (_isFlying)
        {
            _secondsLeft = MathF.Max(_secondsLeft - Time.Delta, 0);
            Transform.Position = Vector3.Lerp(_landing, Transform.Position, Maths.Clamp01(_secondsLeft));
            _isFlying = _secondsLeft > 0;
        }
    }

    private IEnumerable<DissolvedController> Controllers() =>
        _body.IsAlive() ? equipments.Select(piece => piece.dissolvedCtrl.Alive()).OfType<DissolvedController>().Prepend(_body) : [];
}
