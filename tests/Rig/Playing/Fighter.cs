using Client.Ai;
using Client.Combat;
using Client.Entities;
using Engine.Interaction;
using Engine.Navigation;
using Engine.Physics;

namespace Fixtures;

/// <summary>How somebody fights.</summary>
internal enum Manner
{
    /// <summary>Lets everything happen.</summary>
    Still,

    /// <summary>Only strikes.</summary>
    Lazy,

    AutoPlay,

    /// <summary>Strikes, casts, steps off most of the red ground, and drinks in need.</summary>
    Careful,

    /// <summary>Strikes, casts, and steps off all red ground.</summary>
    Nimble,
}

/// <param name="Lowest">The least health that the hero had, in percent.</param>
/// <param name="RedBlows">How many of those that the ground announces have struck the hero.</param>
internal readonly record struct FightRecord(int Lowest, bool IsWon, float Seconds, int Drinks, float RedBlows);

/// <summary>Fights by the keys in one of a few manners, and reacts no sooner than people do.</summary>
/// <param name="foes">
/// The monsters' rows. Whoever else stands about is left in peace. None for all in the room: then auto-play leads to the next ones.
/// </param>
internal sealed class Fighter(Game game, Manner manner, int seed, params int[] foes)
{
    private const float SecondsToReact = 0.4f;
    private const float SecondsBetweenPresses = 0.2f;
    private const float SecondsBetweenDrinks = 2;
    private const float ShareOfGroundLeft = 0.7f;
    private const float Berth = 0.6f;

    // A press from farther away would run to whoever is nearest.
    private const float Reach = 5;

    private static readonly Key[] Blows = [Key.Digit1, Key.J, Key.Digit2, Key.J, Key.Digit3, Key.J, Key.Digit4, Key.J];

    private readonly Random _chance = new(seed);
    private readonly Dictionary<Damage, (float Since, bool IsHeeded)> _warnings = [];
    private float _pressedAt;
    private float _drankAt;
    private int _blow;

    /// <summary>Until that is so, or the hero has fallen.</summary>
    public FightRecord Fight(Func<bool> isWon, float atMostSeconds = 300)
    {
        var (heard, start, lowest) = (game.Heard.Count, Time.Now, 1f);
        while (!game.OnServer.IsDead && !isWon())
        {
            Assert.True(Time.Now - start < atMostSeconds, $"No end after {atMostSeconds} s. {Game.Screen()}");
            Act();
            game.Step();
            lowest = MathF.Min(lowest, game.OnServer.Health / game.OnServer.MaxHealth);
        }

        Steer(default);
        game.Step();
        var news = game.Heard[heard..];
        return new(
            Maths.RoundToInt(100 * lowest), !game.OnServer.IsDead, Time.Now - start,
            news.OfType<S2C_ItemUse>().Count(drink => drink.error?.id is null or 0),
            news.OfType<S2C_RoleHPChange>().Where(wound => wound.targetId == game.OnServer.Id && wound is { skillOrBuff: true, miss: false }).Sum(RedShare));
    }

    // Whatever the ground announces has a second state. Each hit of a blow in several hits counts for its part.
    private float RedShare(S2C_RoleHPChange wound) =>
        game.Server.World.Content.Find<SkillMetaData>(wound.skillOrBuffID) is { firstAct.Count: > 1 } skill ? 1f / skill.damageTimes : 0;

    private void Act()
    {
        bool isLed = ProxyUtil.AIProxy!.MasterAIState != PlayerAIState.MANUAL;
        if (foes.Length == 0 && manner != Manner.AutoPlay && isLed == AllFoes().Any())
        {
            Press(Key.G);
            return;
        }

        switch (manner)
        {
            case Manner.AutoPlay when ProxyUtil.AIProxy!.MasterAIState == PlayerAIState.MANUAL:
                Press(Key.E);
                break;
            case Manner.Lazy:
                Approach(Key.J);
                break;
            case Manner.Careful when 3 * game.OnServer.Health < game.OnServer.MaxHealth && Time.Now - _drankAt > SecondsBetweenDrinks:
                _drankAt = Time.Now;
                InputFeed.Strike(Key.Q);
                break;
            case Manner.Careful or Manner.Nimble:
                if (WayOut() is { } way)
                {
                    Flee(way);
                }
                else if (Approach(Blows[_blow]))
                {
                    _blow = (_blow + 1) % Blows.Length;
                }

                break;
        }
    }

    private bool Press(Key key)
    {
        bool isTime = Time.Now - _pressedAt >= SecondsBetweenPresses;
        if (isTime)
        {
            _pressedAt = Time.Now;
            InputFeed.Strike(key);
        }

        return isTime;
    }

    /// <summary>True when it has come to a blow.</summary>
    private bool Approach(Key blow)
    {
        var here = game.Body.Transform.Position;
        var targets = foes.Length == 0 ? AllFoes() : foes.Select(row => ProxyUtil.MonsterProxy!.GetNearestMonster(here, row)).OfType<Entity>();
        var way = targets.Select(foe => (foe.Transform.Position - here).Flat).DefaultIfEmpty().MinBy(way => way.Length());
        bool isFar = way.Length() > Reach;
        Steer(isFar ? way.Normalized : default);
        return !isFar && way != default && Press(blow);
    }

    private IEnumerable<Entity> AllFoes() => game.OnServer.Room.Objects.OfType<Server.Creature>()
        .Where(other => other is Server.Monster or Server.Mirror && !other.IsDead).Select(foe => EntityUtil.GetEntity(foe.Id)).OfType<Entity>();

    // A dodge goes where the hero faces.
    private void Flee(Vector3 way)
    {
        Steer(way);
        if (Vector3.Dot(game.Body.Transform.Forward, way) > 0.7f)
        {
            Press(Key.Space);
        }
    }

    /// <summary>The shortest off the red ground that the hero heeds. Zero beside it: there one waits until the blow has come down.</summary>
    private Vector3? WayOut()
    {
        var grounds = Scenes.FindAll<Damage>().Where(blow => blow is { Enabled: true, delayActiveTime: > 0, Node.Layer: Layers.AI_MELEE } && Heeds(blow))
            .Select(blow => blow.GetComponent<SolidCollider>()!.Solid).ToList();
        var here = game.Body.Transform.Position;
        return grounds.Count == 0 ? null
            : (from metres in Enumerable.Range(0, 10)
               from eighth in Enumerable.Range(0, 8)
               let way = Quaternion.Euler(0, 45 * eighth, 0) * Vector3.Forward
               let place = here + metres * way
               let feet = new Solid(place, Quaternion.Identity, Vector3.Zero, Berth)
               where !grounds.Exists(ground => ground.Overlaps(feet)) && !Navigator.Raycast(here, place, out _)
               select metres == 0 ? default : way).FirstOrDefault();
    }

    // Decided once for each blow. The bodies of blows are pooled.
    private bool Heeds(Damage blow)
    {
        if (!_warnings.TryGetValue(blow, out var warning) || Time.Now - warning.Since > blow.delayActiveTime + blow.activeTime)
        {
            _warnings[blow] = warning = (Time.Now, manner == Manner.Nimble || _chance.NextSingle() < ShareOfGroundLeft);
        }

        return warning.IsHeeded && Time.Now - warning.Since >= SecondsToReact;
    }

    private static void Steer(Vector3 way)
    {
        var camera = ManagerUtil.CameraManager!.MainCameraTF!;
        float right = Vector3.Dot(camera.Right.Flat.Normalized, way), ahead = Vector3.Dot(camera.Forward.Flat.Normalized, way);
        InputFeed.SetKey(Key.W, ahead > 0.4f);
        InputFeed.SetKey(Key.S, ahead < -0.4f);
        InputFeed.SetKey(Key.D, right > 0.4f);
        InputFeed.SetKey(Key.A, right < -0.4f);
    }
}
