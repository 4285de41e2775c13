/*
 * Each late frame derives a wanted lead from where the cart lies relative to the player, and moves
 * the rig's Lead towards it at a limited speed. CameraFollow adds that lead to the point it
 * frames.
 */
namespace Client.Presentation;

/// <summary>Beside a <see cref="CameraFollow"/>: draws the picture towards the local player's cart where that rolls out of it, under the buttons.</summary>
public sealed class CartInView : Component
{
    private const float FarthestCart = 14;
    private const float UnmovedMetres = 1.5f;
    private const float Share = 0.7f;
    private const float MetresASecond = 3;

    private CameraFollow? _rig;

    protected override void OnStart() => _rig = GetComponent<CameraFollow>();

    protected override void OnLateFrame()
    {
        if (_rig is not null)
        {
            _rig.Lead = _rig.Lead.MovedTowards(WantedLead(), MetresASecond * Time.Delta);
        }
    }

    private Vector3 WantedLead()
    {
        if (ProxyUtil.MasterProxy?.MasterGO.Alive() is not { } player || ProxyUtil.MonsterProxy?.GetEscortTarget() is not { } cart)
        {
            return Vector3.Zero;
        }

        var (way, towardsEye) = ((cart.Transform.Position - player.Transform.Position).Flat, -Transform.Forward.Flat.Normalized);
        // Metres by which the cart lies nearer to the camera than the player does; negative when
        // it is beyond them.
        float below = Vector3.Dot(way, towardsEye);
        // A cart 5.5 metres below gives (5.5 - 1.5) * 0.7 = 2.8 metres of lead.
        return way.Length() < FarthestCart && below > UnmovedMetres ? towardsEye * ((below - UnmovedMetres) * Share) : Vector3.Zero;
    }
}
