/*
 * Keeps one emitter's particles packed at the front of an array, and ages and moves them. Adding
 * draws a newborn from the emitter's settings and at once steps it by the age it already has;
 * moving steps the whole swarm and drops the dead. Both go through a Step, which takes the
 * emitter's forces as they are at that moment, so a changed setting also bends the flight of
 * living particles.
 */
namespace Engine.Effects;

/// <summary>The living particles of one emitter, oldest first, and the laws that move them.</summary>
internal sealed class Swarm(ParticleEmitter emitter)
{
    // No simple ratios, so that no path repeats itself.
    private static readonly Vector3 WanderPaces = new(1, 1.37f, 0.79f);
    private static readonly Vector3 WanderPhases = new(61, 113, 197);

    private Particle[] _particles = [];
    private int _count;

    /// <summary>
    /// A view of the array itself: use it up before the next Add, Move or Clear, since those
    /// overwrite, shift or replace what lies under it.
    /// </summary>
    public ReadOnlySpan<Particle> Particles => _particles.AsSpan(0, _count);

    public void Clear() => _count = 0;

    /// <param name="age">Seconds that it has lived by now.</param>
    /// <param name="drift">The velocity of an emitter that leaves its particles behind: it was that much farther back at the birth.</param>
    public void Add(float age, Vector3 drift)
    {
        // A full swarm turns the newcomer away and keeps its old particles.
        if (_count >= emitter.MaxParticles)
        {
            return;
        }

        if (_count == _particles.Length)
        {
            Array.Resize(ref _particles, Math.Max(8, 2 * _count));
        }

        // The slot is filled before it is counted: a particle whose lifetime is already over at
        // this age stays outside the count, and the next one overwrites it.
        ref var particle = ref _particles[_count];
        particle = Born(Services.Get<EffectRunner>().Chance);
        particle.Position -= drift * age;
        new Step(emitter, age).Move(ref particle);
        _count += particle.Age < particle.Lifetime ? 1 : 0;
    }

    public void Move(float seconds)
    {
        var step = new Step(emitter, seconds);
        int kept = 0;
        // Survivors close up towards the front in their order, which keeps the oldest first. The
        // write index never passes the read index, so no unread particle is lost.
        foreach (ref var particle in _particles.AsSpan(0, _count))
        {
            step.Move(ref particle);
            if (particle.Age < particle.Lifetime)
            {
                _particles[kept++] = particle;
            }
        }

        _count = kept;
    }

    private Particle Born(Random chance)
    {
        var (position, direction) = emitter.Shape.Draw(chance);
        // In the world the node's scale enters position and velocity here; otherwise they stay
        // local and the renderer's matrix applies it.
        var toSpace = emitter.InWorld ? emitter.Transform.LocalToWorld : Matrix4x4.Identity;
        return new Particle
        {
            Position = Vector3.Transform(position, toSpace),
            Velocity = Vector3.TransformNormal(direction * emitter.StartSpeed.Draw(chance), toSpace),
            Lifetime = emitter.StartLifetime.Draw(chance),
            Size = emitter.StartSize.Draw(chance),
            Angle = emitter.StartAngle.Draw(chance),
            Spin = emitter.Spin.Draw(chance),
            Color = emitter.StartColor.At(chance.NextSingle()),
            Seed = chance.NextSingle(),
        };
    }

    /// <summary>What is the same for all particles in one step of time.</summary>
    private readonly struct Step
    {
        private readonly float _seconds;
        private readonly float _speedKept;
        private readonly float _coasting;
        private readonly float _wanderPace;
        private readonly Vector3 _push;
        private readonly Vector3 _carried;
        private readonly Vector3 _wander;
        private readonly Vector3 _centre;
        private readonly Quaternion _orbit;

        public Step(ParticleEmitter emitter, float seconds)
        {
            var place = emitter.Transform;
            float scaled = seconds * (emitter.InWorld ? MathF.Abs(place.WorldScale.X) : 1);
            _seconds = seconds;
            _speedKept = MathF.Exp(-emitter.Drag * seconds);
            // The integral of the decaying speed over the step: with a drag of 2 and 0.5 seconds,
            // 0.37 of the speed is kept and the way is 0.32 times the speed, not 0.5. Without drag
            // the formula would divide by zero.
            _coasting = emitter.Drag > 0 ? (1 - _speedKept) / emitter.Drag : seconds;
            _wanderPace = emitter.WanderRate * MathF.Tau;
            (_push, _carried, _wander) = (emitter.Acceleration * scaled, emitter.Wind * scaled, emitter.Wander * scaled);
            (_centre, var axis) = emitter.InWorld ? (place.Position, place.Up) : (Vector3.Zero, Vector3.Up);
            _orbit = emitter.Orbit == 0 ? Quaternion.Identity : Quaternion.AngleAxis(emitter.Orbit * seconds, axis);
        }

        // The way under drag is the exact one, so that a burst reaches equally far at any frame rate.
        public void Move(ref Particle particle)
        {
            particle.Age += _seconds;
            particle.Angle += particle.Spin * _seconds;
            // Needs the velocity from before this step, so it precedes the next line. Half the
            // push gives the mean speed under steady acceleration.
            particle.Position += (particle.Velocity + _push / 2) * _coasting + _carried;
            particle.Velocity = particle.Velocity * _speedKept + _push;
            if (_wander != Vector3.Zero)
            {
                float turned = particle.Age * _wanderPace * (0.7f + 0.6f * particle.Seed);
                particle.Position += Vector3.Sin(WanderPaces * turned + WanderPhases * particle.Seed) * _wander;
            }

            if (!_orbit.IsIdentity)
            {
                // The velocity turns along with the place; otherwise the particle would fly on in
                // its old direction.
                particle.Position = _centre + _orbit * (particle.Position - _centre);
                particle.Velocity = _orbit * particle.Velocity;
            }
        }
    }
}
