/*
 * Fires arrows from a launcher and checks where, when and how they fly, hit and end. Launcher
 * builds the bow from settings text and Monster places victims in its way. A test then calls Fire,
 * lets Host run for some seconds in short ticks and looks at what Arrows and Out find at that
 * moment, so each assertion depends on the time run before it.
 */
using Client.Combat;
using Engine.Effects;
using Engine.Physics;

namespace Client.Tests.Combat;

public sealed class ProjectileTests : CombatTest
{
    private const float Tick = 0.02f;

    private readonly Node _archer = new("Archer") { Tag = Tags.PLAYER };

    [Fact]
    public void A_volley_leaves_from_its_points_in_turn_at_its_interval_on_the_owners_side()
    {
        // The clock stands at 0.02, 0.46, 0.56, 1.10 and 3.10 seconds when the arrows are counted.
        // Shots due at about 0, 0.5 and 1 give 1, 1, 2, 3 and 3, and the last long run shows that
        // no fourth follows.
        var launcher = Launcher("spawnFromType: WEAPON_DUMMY, fireDummyNames: [Left, Right], projectilePerFire: 3, fireInterval: 0.5", "lifeTime: 9");
        launcher.Fire();
        List<int> counts = [];
        foreach (float seconds in (float[])[Tick, 0.44f, 0.1f, 0.54f, 2])
        {
            Host.Run(seconds, Tick);
            counts.Add(Arrows().Count);
        }

        Assert.Equal([1, 1, 2, 3, 3], counts);
        // Equal speeds make the arrow furthest along Z the oldest, so the sorting restores the
        // firing order: Left, Right, then Left again as the two points start over.
        Assert.Equal([-1, 1, -1], Arrows().OrderByDescending(arrow => arrow.Transform.Position.Z).Select(arrow => arrow.Transform.Position.X));
        Assert.All(Arrows(), arrow => Assert.Equal(
            (Layers.PLAYER_MELEE, _archer, 20), (arrow.Layer, arrow.GetComponent<OwnerInfo>()!.OwnerGO, MathF.Round(arrow.GetComponent<Body>()!.Velocity.Z))));
    }

    [Fact]
    public void Shots_at_a_target_fall_in_the_ring_round_it_and_without_one_nothing_is_shot()
    {
        // With speed 0 the arrows stay where they appear, so their distance to the target is the
        // spawn distance.
        var launcher = Launcher("spawnFromType: TARGET, projectilePerFire: 12, randomSpawnRadius: 3, notSpawnRadius: 2, speed: 0", "lifeTime: 9");
        launcher.Fire();
        Host.Step();
        var target = Monster(5, 5);
        // The target is set after the first shot, and the next step must not make up for that
        // shot.
        launcher.SetTarget(target);
        Host.Step();
        Assert.Empty(Arrows());

        launcher.Fire();
        Host.Step();
        Assert.Equal(12, Arrows().Count);
        Assert.All(Arrows(), arrow => Assert.InRange(Vector3.Distance(arrow.Transform.Position, target.Transform.Position), 1.999f, 3.001f));
    }

    [Fact]
    public void Two_victims_at_once_make_one_explosion_and_the_next_flight_has_its_trail_and_none_of_the_last_ones_effects()
    {
        var launcher = Launcher("speed: 1000", "explosion: { name: Burst }, fxSetting: { enable: true, fxSetting: [{ FX: { name: Smoke }, startTime: 0.5 }] }");
        Node[] victims = [Monster(0.2f, 4), Monster(-0.2f, 4)];
        launcher.Fire();
        // Long enough to reach the victims at Z 4, yet short of the 0.5 at which Smoke is due, so
        // the first flight ends with its smoke pending.
        Host.Run(0.3f, Tick);
        Assert.Empty(Arrows());
        Assert.Same(_archer, Assert.Single(Out("Burst")).GetComponent<OwnerInfo>()!.OwnerGO);

        Array.ForEach(victims, victim => victim.Destroy());
        launcher.Fire();
        // By now 0.7 seconds have passed since the first shot but 0.4 since the second, so smoke
        // left over from the first flight would show here.
        Host.Run(0.4f, Tick);
        Assert.Equal(0.3f, Assert.Single(Arrows()).GetComponent<Trail>()!.Lifetime);
        Assert.Empty(Out("Smoke"));
        Host.Run(1.8f, Tick);
        // The second flight met no victim, so its own end brought the second Burst.
        Assert.Equal((0, 1, 2), (Arrows().Count, Out("Smoke").Count, Out("Burst").Count));
    }

    [Fact]
    public void A_missile_with_particles_halts_at_its_victim_and_ends_when_they_have_died()
    {
        Monster(0, 4);
        // The lifeTime of 9 rules out an end by age. The hit comes before 0.5 seconds, and
        // particles living 0.5 seconds keep the arrow until then but not until 0.9.
        Launcher("speed: 1000", "lifeTime: 9", "ParticleEmitter: { loops: true, rate: 50, startLifetime: 0.5 }").Fire();
        Host.Run(0.5f, Tick);
        Assert.InRange(Assert.Single(Arrows()).Transform.Position.Z, 3, 4);
        Host.Run(0.4f, Tick);
        Assert.Empty(Arrows());
    }

    /// <summary>
    /// The homing bounds fit 5 or 6 ticks of 5 degrees within 0.11 seconds. For the patrol, 0.56
    /// seconds at 100 degrees a second gives about 56, below its angle of 60.
    /// </summary>
    [Theory]
    [InlineData("HomingMissile: { guidanceTime: 0.11, rotateSpeed: 5 }", 25, 30)]
    [InlineData("PatrolMissile: { moveAngleMin: 60, moveAngleMaz: 60, rotateSpeed: 100 }", 48, 60)]
    public void Steering_turns_a_missile_by_its_limit_and_keeps_its_speed(string steering, float leastDegrees, float mostDegrees)
    {
        var launcher = Launcher("speed: 500", "lifeTime: 9", steering);
        launcher.SetTarget(Monster(100, 0));
        launcher.Fire();
        Host.Run(0.56f, Tick);

        var arrow = Assert.Single(Arrows());
        var velocity = arrow.GetComponent<Body>()!.Velocity;
        Assert.Equal(10, velocity.Length(), 0.01f);
        Assert.InRange(Vector3.Forward.SignedAngleTo(velocity), leastDegrees - 0.1f, mostDegrees + 0.1f);
        Assert.Equal(0, arrow.Transform.Forward.AngleTo(velocity), 0.1f);
    }

    private static List<Node> Arrows() => Out("Arrow");

    private static Node Monster(float x, float z)
    {
        var monster = new Node("Monster") { Layer = Layers.MONSTER };
        monster.Transform.Position = new(x, 0, z);
        monster.Add(new SphereCollider());
        return monster;
    }

    /// <summary>
    /// The first text is merged into the launcher's settings and the second fills the Projectile
    /// component; more adds a whole further component line to the arrow.
    /// </summary>
    private ProjectileLauncher Launcher(string launcher, string projectile, string more = "")
    {
        var bow = Read($$"""
            children: { Left: { position: [-1, 0, 0] }, Right: { position: [1, 0, 0] } }
            ProjectileLauncher:
              <<: { {{launcher}} }
              projectile:
                name: Arrow
                SphereCollider: { isTrigger: true, radius: 0.1 }
                Body: { useGravity: false }
                Trail: { lifetime: 0.3 }
                Projectile: { {{projectile}} }
                {{more}}
            """).Instantiate(_archer).GetComponent<ProjectileLauncher>()!;
        bow.OwnerGO = _archer;
        return bow;
    }
}
