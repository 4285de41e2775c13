using Engine.Graphs;

namespace Client.Ai;

/// <summary>Sees to it that the cart halts at the escort's goal beside those of others, and not in them.</summary>
public sealed class HaltApartAction : AIAction
{
    // From the middle of one to the middle of the other.
    private const float Metres = 3.5f;
    private const float MetresInACrowd = 2.5f;
    private const float Tolerance = 0.5f;

    private const float LookAhead = 4;
    private const float OnTheSpot = 0.3f;
    private const float SamePlace = 1;

    private Monster? _cart;

    /// <summary>Another stands where it would halt. Its track position is now a free place beside that.</summary>
    public GraphEvent Taken { get; set; }

    public GraphEvent There { get; set; }

    protected override void OnInitialize() => _cart = Require<Monster>("HaltApartAction: the owner is no cart. Owner:");

    protected override void OnFrame()
    {
        if (_cart is not { } cart || ProxyUtil.EscortProxy?.EscortDst is not { } goal || ProxyUtil.MapProxy?.CopyMetaID != goal.CopyMetaID)
        {
            return;
        }

        var (here, end) = (cart.Transform.Position, Routes.PointOf(goal));
        bool isAside = !GeoUtil.IsNearDst(cart.TrackPosition, end, SamePlace);
        var halt = isAside ? cart.TrackPosition : end.MovedTowards(here with { Y = end.Y }, goal.ErrorRadius);
        float left = (halt - here).Flat.Length();
        if (left < LookAhead && (BetterPlace(Metres) ?? BetterPlace(MetresInACrowd)) is { } place)
        {
            cart.TrackPosition = place;
            Send(Taken);
        }
        else if (left < OnTheSpot)
        {
            Send(There);
        }

        Vector3? BetterPlace(float room)
        {
            float radius = goal.ErrorRadius - OnTheSpot;
            return IsFree(cart, halt, room - Tolerance) ? null : ElbowRoom.Near(here, end, radius, radius, place => IsFree(cart, place, room));
        }
    }

    // Who comes makes way for who stands. Of two that do the same, the one whose id is lower has the choice.
    private static bool IsFree(Monster cart, Vector3 place, float room) => ProxyUtil.MonsterProxy?.IsCartAt(place, room, other =>
        other != cart && (other.IsWalking == cart.IsWalking ? other.ObjID < cart.ObjID : cart.IsWalking)) != true;
}

/// <summary>Tells when neither the hero nor the cart may still have to make way for others who have come to the goal with them.</summary>
public sealed class AwaitPlacesAction : AIAction
{
    private const float Metres = 6;

    private Monster? _cart;

    public GraphEvent Settled { get; set; }

    protected override void OnInitialize() => _cart = Require<Monster>("AwaitPlacesAction: the owner is no cart. Owner:");

    protected override void OnEnter() => Look();

    protected override void OnFrame() => Look();

    private void Look()
    {
        if (_cart is not { ObjID: var id, Transform.Position: var here })
        {
            return;
        }

        bool isHeroOnTheWay = ProxyUtil.AIProxy is { MasterAIState: PlayerAIState.AUTO, MasterAIType: MasterAIType.ESCORT }
            && ProxyUtil.PlayerProxy?.GetAllPlayers().Exists(other => GeoUtil.IsNearDst(other.Transform.Position, here, Metres)) == true;
        if (!isHeroOnTheWay && ProxyUtil.MonsterProxy?.IsCartAt(here, Metres, other => other.ObjID < id && other.IsWalking) != true)
        {
            Send(Settled);
        }
    }
}
