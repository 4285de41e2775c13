namespace Client.Presentation;

/// <summary>
/// Has the camera look ahead: to where the local player runs, and as far as it must to whom they fight and to the cart that they escort.
/// Towards the camera one sees only a few steps of the ground, and the buttons lie over them; away from it one sees far enough.
/// </summary>
public sealed class LeadingView : Component
{
    private const float SettlingSeconds = 0.4f;

    // Metres a second, and metres.
    private const float SlowestRun = 2;
    private const float RunAside = 1.5f;
    private const float RunTowardsCamera = 3.5f;

    // Whoever is farther away could not be brought into the picture.
    private const float Range = 14;
    private const float SecondsBetweenLooks = 0.25f;

    // From the cart's middle to the ground well before its ox.
    private const float OxAhead = 5;

    // As shares of the camera's distance: what lies free of the HUD around the middle of the picture, and how far from there the player may stand.
    private const float FreeAside = 0.33f;
    private const float FreeTowardsCamera = 0.23f;
    private const float MostAside = 0.3f;
    private const float MostTowardsCamera = 0.48f;

    private readonly List<Vector3> _sights = [];
    private CameraFollow _rig = null!;
    private Entity? _nextFoe;
    private float _nextLook;
    private Vector3 _stood;
    private Glide _aside;
    private Glide _towards;

    protected override void OnStart()
    {
        _rig = GetComponent<CameraFollow>()!;
        _stood = _rig.Followed;
    }

    protected override void OnFrame()
    {
        if (Time.Delta == 0 || ProxyUtil.MasterProxy is not { MasterGO: not null, Player: { } player, MasterCtrl: { } control })
        {
            return;
        }

        var foe = Near(Living(control.SkillTrackedTarget) ?? NextFoe(player, control), player);
        FindSights(foe, Near(ProxyUtil.MonsterProxy?.GetEscortTarget()?.GetComponent<Monster>(), player));
        var here = _rig.Followed;
        var (right, towards) = (Transform.Right, Vector3.Cross(Vector3.Up, Transform.Right));
        var run = (here - _stood).Flat / Time.Delta;
        run = run.Length() > SlowestRun && IsOnTheWay(control, foe) ? run.Normalized : default;

        // In a fight the view stands still while the player moves. On a road it goes with them, and would only halt for a moment.
        var before = foe is null ? here : _stood;
        float share = 1 - MathF.Exp(-Time.Delta / SettlingSeconds);
        _aside.Settle(LeadAside(before, right, run), LeadAside(here, right, run), share);
        _towards.Settle(LeadTowards(before, towards, run), LeadTowards(here, towards, run), share);
        _rig.Lead = right * _aside.Shown + towards * _towards.Shown;
        _stood = here;
    }

    // Who runs up to strike goes no farther than to the foe, whom the view shows already.
    private static bool IsOnTheWay(MasterControl control, Entity? foe) =>
        control.IsCurState(PlayerState.MOVE) || control.IsCurState(PlayerState.MOVE_BY_JOYPAD) || (control.IsCurState(PlayerState.MOVE_TO_ATTACK) && foe is null);

    private static Entity? Living(Entity? other) => other.Alive() is { EntityBasicInfo.IsDead: false } living ? living : null;

    private static Entity? Near(Entity? other, Player player) =>
        other is not null && SkillTargets.DistanceSquared(player, other) < Range * Range ? other : null;

    private float LeadAside(Vector3 from, Vector3 right, Vector3 run)
    {
        float free = FreeAside * _rig.distanceToTarget, most = MostAside * _rig.distanceToTarget;
        float lead = Vector3.Dot(run, right) * RunAside, left = 0, onRight = 0;
        foreach (var sight in _sights)
        {
            float way = Vector3.Dot(sight - from, right);
            (left, onRight) = (MathF.Min(left, way + free), MathF.Max(onRight, way - free));
        }

        return Math.Clamp(lead + left + onRight, -most, most);
    }

    private float LeadTowards(Vector3 from, Vector3 towards, Vector3 run)
    {
        float lead = MathF.Max(Vector3.Dot(run, towards) * RunTowardsCamera, 0);
        foreach (var sight in _sights)
        {
            lead = MathF.Max(lead, Vector3.Dot(sight - from, towards) - FreeTowardsCamera * _rig.distanceToTarget);
        }

        return MathF.Min(lead, MostTowardsCamera * _rig.distanceToTarget);
    }

    private void FindSights(Entity? foe, Entity? cart)
    {
        _sights.Clear();
        if (foe is not null)
        {
            _sights.Add(foe.Transform.Position);
        }

        if (cart is not null)
        {
            _sights.Add(cart.Transform.Position);
            _sights.Add(cart.Transform.TransformPoint(new(0, 0, OxAhead)));
        }
    }

    // Nobody in town, and in peace only somebody who comes for the player.
    private Entity? NextFoe(Player player, MasterControl control)
    {
        if (Time.Now >= _nextLook && ProxyUtil.MapProxy is { IsMainCity: false } map)
        {
            _nextLook = Time.Now + SecondsBetweenLooks;
            _nextFoe = SkillTargets.NearestAtHand(player, control.IsFighting || map.IsCopy ? Range : 0);
        }

        return Living(_nextFoe);
    }

    /// <summary>Follows a wish in two steps, so that the view sets off as gently as it arrives.</summary>
    private struct Glide
    {
        private float _way;

        public float Shown { get; private set; }

        /// <summary>What the player's own step has changed of the wish needs no gliding: there the view stands still while they move.</summary>
        public void Settle(float wishBefore, float wish, float share)
        {
            _way = float.Lerp(Step(_way), wish, share);
            Shown = float.Lerp(Step(Shown), _way, share);

            float Step(float value) => wish < wishBefore
                ? MathF.Max(value + wish - wishBefore, MathF.Min(value, wish))
                : MathF.Min(value + wish - wishBefore, MathF.Max(value, wish));
        }
    }
}
