using Engine.Content;

namespace Client.Platform.Practice;

/// <summary>Keeps one partner in the yard: a while after it has gone, it is here again.</summary>
public sealed class SparringPost : Component
{
    public const string PoolName = "Monster";

    public Template Partner { get; set; } = null!;

    public Template? Arrival { get; set; }

    /// <summary>Seconds.</summary>
    public float Absence { get; set; } = 2;

    protected override void OnEnable() => StartRoutine(KeepManned());

    private IEnumerator<Wait> KeepManned()
    {
        while (true)
        {
            var partner = ObjectPoolUtil.Spawn(Partner, Transform.Position, Transform.Rotation, PoolName)!;
            YardEffects.Show(Arrival, Transform.Position);
            yield return Wait.Until(() => !partner.ActiveSelf);
            yield return Wait.Seconds(Absence);
        }
    }
}
