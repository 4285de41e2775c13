/*
 * Checks triggers, forces and rays by running a headless host for a chosen time and reading what
 * was heard. Blade makes a trigger box and Victim a character collider, on two layers that are
 * told to meet; an Ear on each writes its events into the shared list _heard, whose order the
 * tests compare. Slope supplies a mesh for triangle contacts and rays, and FiveHits is a pooled
 * hit box that counts its own hits. Contacts are found in fixed steps, so a test must step the
 * host before it can hear anything.
 */
using Engine.Content;
using Engine.Physics;
using Engine.Pooling;
using Engine.Rendering;

namespace Engine.Tests.Physics;

public sealed class PhysicsTests : IDisposable
{
    private const int Blades = 1;
    private const int Victims = 2;
    private const float Step = 0.02f;

    private readonly HeadlessHost _host = new();
    private readonly List<string> _heard = [];

    /// <summary>
    /// The tests on contacts rely on this pair; a victim moved to layer 3 is not touched.
    /// </summary>
    public PhysicsTests() => PhysicsWorld.Meet(Blades, Victims);

    public void Dispose() => _host.Dispose();

    [Fact]
    public void A_contact_is_entered_in_the_next_fixed_step_then_stays_then_exits()
    {
        Victim("victim", Vector3.Zero);
        var blade = Blade(Vector3.Up);
        Assert.Empty(_heard);

        // Two fixed steps: the first gives enter, the second stay. After the move the third gives
        // exit and the fourth nothing.
        _host.Step(2 * Step);
        blade.Transform.Position = new Vector3(3, 1, 0);
        _host.Step(2 * Step);

        Assert.Equal(["victim enter blade", "blade enter victim", "victim stay blade", "blade stay victim", "victim exit blade", "blade exit victim"], _heard);
    }

    [Fact]
    public void Disabling_ends_a_contact_without_exit_and_enabling_enters_anew()
    {
        Victim("victim", Vector3.Zero, listens: false);
        var blade = Blade(Vector3.Up);
        _host.Step(Step);

        blade.Enabled = false;
        // Off and on again between two steps is enough to forget the contact, so the next step
        // enters once more instead of staying.
        blade.Enabled = true;
        _host.Step(Step);
        blade.Node.SetActive(false);
        _host.Step(Step);

        Assert.Equal(["blade enter victim", "blade enter victim"], _heard);
    }

    [Fact]
    public void An_event_reaches_all_listeners_and_the_body_although_one_puts_the_trigger_away()
    {
        var body = new Node("body");
        body.Add(new Body { IsKinematic = true });
        body.Add(new Ear(_heard));
        var blade = Blade(Vector3.Up);
        blade.Transform.SetParent(body.Transform);
        // Runs inside the first Ear's enter event and switches off the blade's whole tree. The
        // event under way still reaches the second Ear, the body and the victim, but the contact
        // with the second victim is no longer told.
        blade.GetComponent<Ear>()!.Entered = () => body.SetActive(false);
        blade.Node.Add(new Ear(_heard));
        Victim("first", Vector3.Zero);
        Victim("second", Vector3.Zero);

        _host.Step(3 * Step);

        Assert.Equal(["blade enter first", "blade enter first", "body enter first", "first enter blade"], _heard);
    }

    [Fact]
    public void Nothing_touches_across_layers_that_do_not_meet_or_on_a_body_that_detects_nothing()
    {
        Blade(Vector3.Up);
        Victim("elsewhere", Vector3.Zero).Layer = 3;
        Victim("ghost", Vector3.Zero).Add(new Body { IsKinematic = true, DetectCollisions = false });

        _host.Step(Step);

        Assert.Empty(_heard);
    }

    [Theory]
    [InlineData(15)]
    [InlineData(30)]
    [InlineData(60)]
    public void A_blade_on_a_swinging_bone_hits_once_in_front_and_never_behind(int framesPerSecond)
    {
        var bone = new Node("bone") { Transform = { Position = Vector3.Up, EulerAngles = new Vector3(0, -100, 0) } };
        var blade = Blade(Vector3.Zero);
        // Without the kept world pose the blade sits on the bone, and its box, moved out by its
        // centre, reaches from 0.5 to 2.5 ahead and sweeps with the turn.
        blade.Transform.SetParent(bone.Transform, keepWorldPose: false);
        (blade.Center, blade.Size) = (new Vector3(0, 0, 1.5f), new Vector3(0.1f, 0.1f, 2));
        Victim("front", new Vector3(0, 0, 2.2f), listens: false);
        Victim("behind", new Vector3(0, 0, -2.2f), listens: false);

        for (float time = 0; time < 0.4f; time += 1f / framesPerSecond)
        {
            // At 15 frames a second the bone turns about 67 degrees a frame, from -33 to 33 across
            // the front. Neither pose touches the victim there, so the hit has to come from poses
            // in between. The one behind lies at 180 degrees, outside the swing.
            bone.Transform.EulerAngles = new Vector3(0, Maths.Mix(-100, 100, time / 0.2f), 0);
            _host.Step(1f / framesPerSecond);
        }

        // Stays are left out; only one enter and one exit matter here.
        Assert.Equal(["blade enter front", "blade exit front"], _heard.Where(line => !line.Contains("stay")));
    }

    [Theory]
    [InlineData(15)]
    [InlineData(30)]
    [InlineData(60)]
    public void A_pooled_hit_box_is_quiet_until_the_next_step_and_then_heard_often_enough_to_deal_its_five_hits(int framesPerSecond)
    {
        Victim("victim", Vector3.Zero);
        var template = new ContentFolder(("a.template", $"{{ layer: {Blades}, SphereCollider: {{ isTrigger: true }}, FiveHits: }}")).Load<Template>("a.template");
        var pool = Pools.GetOrCreate("Fx");
        for (int use = 0; use < 20; use++)
        {
            var hitBox = pool.Spawn(template, Vector3.Up, Quaternion.Identity).GetComponent<FiveHits>()!;
            // The sphere already overlaps the victim, but Spawn itself must report nothing. From
            // the second use on this also shows that the count was reset.
            Assert.Equal(0, hitBox.Hits);

            // Longer than the half second for which the box is open, so a sixth hit would show as
            // well.
            _host.Run(0.73f, 1f / framesPerSecond);

            Assert.Equal(5, hitBox.Hits);
            pool.Despawn(hitBox.Node);
        }
    }

    [Theory]
    [InlineData(0.45f, true)]
    [InlineData(0.55f, false)]
    public void A_trigger_meets_the_triangles_of_a_mesh(float height, bool touches)
    {
        // Moved to the victims' layer, or the blade would pass it by. At x = -4 the mesh is level
        // at 0 and the box reaches 0.5 down, so its underside is at -0.05 or 0.05.
        Slope().Node.Layer = Victims;
        Blade(new Vector3(-4, height, 0));

        _host.Step(Step);

        Assert.Equal(touches, _heard.Count > 0);
    }

    [Fact]
    public void A_force_acts_for_one_step_even_when_the_velocity_is_written_after_it()
    {
        var body = new Node().Add(new Body { UseGravity = false });

        body.AddForce(new Vector3(1000, 0, 0));
        body.Velocity = Vector3.Zero;
        _host.Step(5 * Step);

        // 1000 for one step of 0.02 on a mass of 1 gives a speed of 20; five steps of 0.02 at that
        // speed cover 2. A force lasting longer would exceed both.
        Assert.Equal(20, body.Velocity.X, 0.001f);
        Assert.Equal(2, body.Transform.Position.X, 0.001f);
    }

    [Fact]
    public void An_explosion_without_a_radius_does_not_fade_and_gravity_bends_the_flight()
    {
        var body = new Node { Transform = { Position = new Vector3(0, 0, 50) } }.Add(new Body { Mass = 2 });

        body.AddExplosionImpulse(10, Vector3.Zero);
        _host.Run(1, Step);

        // An impulse of 10 on a mass of 2 gives 5 away from the origin, undiminished at a distance
        // of 50; one second of gravity adds the fall.
        Assert.Equal("(0.0, -9.8, 5.0)", body.Velocity.ToText());
    }

    /// <summary>
    /// Rays start at a height of 10 and point down. The victim's rounded top is at 2, and at 1.9
    /// when 0.3 off its axis; the mask in the third case removes the victim, which leaves the slope
    /// below it. At x = 4 the slope is 1 high, 9 away, so a length of 8.9 falls short. At x = 9
    /// there is nothing, whatever the length.
    /// </summary>
    [Theory]
    [InlineData(0, 100, ~0, "victim", 2)]
    [InlineData(0.3f, 100, ~0, "victim", 1.9f)]
    [InlineData(0, 100, ~(1 << Victims), "slope", 0)]
    [InlineData(3, 100, ~0, "blade", 6.5f)]
    [InlineData(4, 100, ~0, "slope", 1)]
    [InlineData(4, 8.9f, ~0, null, 0)]
    [InlineData(9, 100, ~0, null, 0)]
    [InlineData(9, float.PositiveInfinity, ~0, null, 0)]
    public void A_ray_finds_the_nearest_collider_where_it_stands_now(float x, float length, int mask, string? name, float height)
    {
        Slope();
        Victim("victim", Vector3.Zero);
        // Moved after the collider was added and with no step before the ray, so the ray must use
        // the present pose. The box reaches from 5.5 to 6.5.
        Blade(Vector3.Zero).Transform.Position = new Vector3(3, 6, 0);

        var hit = PhysicsWorld.Raycast(new Ray(new Vector3(x, 10, 0), Vector3.Down), length, mask);

        Assert.Equal(name, hit?.Node.Name);
        Assert.Equal(height, hit?.Point.Y ?? 0, 0.001f);
    }

    // Level up to x = 0, then rising to 2 at x = 8; in many strips, so that its tree has depth.
    private static MeshCollider Slope()
    {
        // Points are halved and the node's scale of 2 restores them, so the collider must apply
        // that scale. 17 columns of 2 points make 34, and each of the 32 triangles takes three
        // neighbours in a row.
        var mesh = new Mesh
        {
            Positions = [.. Enumerable.Range(-8, 17).SelectMany(x => new Vector3[] { new(x, Math.Max(0, x) / 4f, -4), new(x, Math.Max(0, x) / 4f, 4) }).Select(p => p / 2)],
            Indices = [.. Enumerable.Range(0, 32).SelectMany(i => new[] { i, i + 1, i + 2 })],
        };
        return new Node("slope") { Transform = { LocalScale = new Vector3(2) } }.Add(new MeshCollider { Mesh = mesh });
    }

    private BoxCollider Blade(Vector3 position)
    {
        var node = new Node("blade") { Layer = Blades, Transform = { Position = position } };
        node.Add(new Ear(_heard));
        return node.Add(new BoxCollider { IsTrigger = true });
    }

    private Node Victim(string name, Vector3 position, bool listens = true)
    {
        var node = new Node(name) { Layer = Victims, Transform = { Position = position } };
        node.AddComponent<CharacterCollider>();
        // A victim that does not listen writes to a list of its own, which leaves only the blade's
        // side in _heard.
        node.Add(new Ear(listens ? _heard : []));
        return node;
    }

    // Open for half a second, it hits once in each tenth of it.
    private sealed class FiveHits : Component, ITriggerListener, IPoolListener
    {
        private float _openFor;
        private float _nextHitAfter;

        public int Hits { get; private set; }

        /// <summary>
        /// An instance is used again and again, so the time, the next hit and the collider, closed
        /// in the last use, must all be set anew.
        /// </summary>
        public void OnSpawn() => (_openFor, _nextHitAfter, GetComponent<Collider>()!.Enabled) = (0.5f, 0, true);

        public void OnDespawn() => Hits = 0;

        public void OnTriggerEnter(Collider other) => OnTriggerStay(other);

        public void OnTriggerStay(Collider other)
        {
            // Enter comes through here too, so the first contact can count. A hit at 1.0 sets the
            // mark to 1.1; contacts up to and including 1.1 are ignored.
            if (Time.Now > _nextHitAfter)
            {
                (Hits, _nextHitAfter) = (Hits + 1, Time.Now + 0.1f);
            }
        }

        /// <summary>
        /// Counts down once a frame and closes the collider when the rest falls below zero: with 15
        /// frames a second, in the eighth late frame.
        /// </summary>
        protected override void OnLateFrame() => GetComponent<Collider>()!.Enabled = (_openFor -= Time.Delta) >= 0;
    }

    private sealed class Ear(List<string> heard) : Component, ITriggerListener
    {
        public Action? Entered { get; set; }

        public void OnTriggerEnter(Collider other)
        {
            heard.Add($"{Name} enter {other.Name}");
            // Called after the line is written, so an event is on record before its consequences.
            Entered?.Invoke();
        }

        public void OnTriggerStay(Collider other) => heard.Add($"{Name} stay {other.Name}");

        public void OnTriggerExit(Collider other) => heard.Add($"{Name} exit {other.Name}");
    }
}
