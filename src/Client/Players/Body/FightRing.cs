using Engine.Rendering;

namespace Client.Players;

/// <summary>A ring under the feet of the local player, shown while they fight: in a crowd the eye finds them by it.</summary>
public sealed class FightRing : Component
{
    private const float FadeSeconds = 0.3f;

    private static readonly PropertyId Opacity = "_Opacity";

    private readonly PropertyBlock _block = new();
    private Player? _player;
    private Renderer? _ring;
    private float _shown;

    protected override void OnStart() =>
        (_player, _ring) = (Node.GetComponentInParent<Player>(), Node.GetComponentInChildren<Renderer>(includeInactive: true));

    protected override void OnLateFrame()
    {
        bool isWanted = _player is not null && EntityUtil.IsMaster(_player.ObjID) && ProxyUtil.MasterProxy?.MasterCtrl is { IsFighting: true };
        float shown = Maths.MoveTowards(_shown, isWanted ? 1 : 0, Time.Delta / FadeSeconds);
        if (shown != _shown && _ring is not null)
        {
            _shown = shown;
            _ring.Node.SetActive(shown > 0);
            _block.SetFloat(Opacity, shown);
            _ring.SetPropertyBlock(_block);
        }
    }
}
