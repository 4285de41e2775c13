using Engine.Rendering;

namespace Engine.Effects;

public enum ParticleFacing
{
    Camera,

    /// <summary>Faces the camera, its top ahead in its flight and drawn out by its speed: sparks, rain.</summary>
    Flight,

    /// <summary>Lies flat in the emitter's level plane: rings on the ground.</summary>
    Level,

    /// <summary>Stands upright and turns to the camera: beams, flames.</summary>
    Upright,

    /// <summary>Turns over and over by its spin: petals, leaves.</summary>
    Tumbling,
}

/// <summary>Draws all particles of the emitter on its node as quads, in one call.</summary>
public sealed class ParticleRenderer : Renderer
{
    // Of the corners above the ground, which has no thickness.
    private const float Clearance = 0.06f;

    private readonly QuadMesh _quads = new();
    private ParticleEmitter? _emitter;
    private Relief? _relief;
    private bool _knowsGround;

    public ParticleFacing Facing { get; set; }

    /// <summary>Height to width.</summary>
    public float Aspect { get; set; } = 1;

    /// <summary>In flight: a particle is longer by the way that it makes in so many seconds.</summary>
    public float Stretch { get; set; }

    /// <summary>Where along its height a particle has its place: -1 the foot, 0 the middle, 1 the top.</summary>
    public float Pivot { get; set; }

    /// <summary>Level: the layer whose colliders it lies on. It follows their rise and fall about its first particle, as they were at its birth.</summary>
    public int? GroundLayer { get; set; }

    protected override void OnEnable()
    {
        base.OnEnable();
        _knowsGround = false;
    }

    protected override void Submit(DrawList list)
    {
        _emitter = _emitter.Alive() ?? GetComponent<ParticleEmitter>();
        float scale = MathF.Abs(Transform.WorldScale.X);
        if (list.Camera is not { } camera || _emitter is not { ParticleCount: > 0 } emitter || scale == 0)
        {
            return;
        }

        var toWorld = emitter.InWorld ? Matrix4x4.Identity : Transform.LocalToWorld;
        var (view, own) = (camera.Transform.Rotation, Transform.Rotation);
        var bounds = Bounds.Empty;
        _quads.Clear();
        foreach (ref readonly var particle in emitter.Swarm.Particles)
        {
            float half = particle.Size * scale * (emitter.SizeOverLife?.Evaluate(particle.Progress) ?? 1) / 2;
            var velocity = Vector3.TransformNormal(particle.Velocity + emitter.Wind, toWorld);
            var (right, up) = Axes(particle, velocity, view, own);
            up *= half * Aspect + velocity.Length() * Stretch / 2;
            var centre = Vector3.Transform(particle.Position, toWorld) - up * Pivot;
            uint color = ColorOf(particle, emitter).Pack();
            if (GroundLayer is { } layer && GroundUnder(centre, particle.Size * scale * MathF.Max(1, Aspect), layer) is { IsLevel: false } relief)
            {
                AddSheet(relief, centre, right * half, up, color);
            }
            else
            {
                AddQuad(centre, right * half, up, color);
            }

            bounds = bounds.Including(Bounds.Around(centre, Vector3.Abs(right * half) + Vector3.Abs(up)));
        }

        if (list.Sees(bounds))
        {
            SubmitQuads(list, _quads, bounds.Center);
        }
    }

    private static Color ColorOf(in Particle particle, ParticleEmitter emitter)
    {
        var color = particle.Color * emitter.ColorOverLife.At(particle.Progress);
        float turns = particle.Age * emitter.Twinkle * (0.6f + 0.8f * particle.Seed) + 37 * particle.Seed;
        float twinkle = emitter.Twinkle > 0 ? 0.6f + 0.4f * MathF.Sin(turns * MathF.Tau) : 1;
        return color.WithAlpha(color.A * twinkle * (emitter.AlphaOverLife?.Evaluate(particle.Progress) ?? 1));
    }

    private static (Vector3 Right, Vector3 Up) Turned(Vector3 right, Vector3 up, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.DegreesToRadians);
        return (right * cos - up * sin, up * cos + right * sin);
    }

    private (Vector3 Right, Vector3 Up) Axes(in Particle particle, Vector3 velocity, Quaternion view, Quaternion own)
    {
        switch (Facing)
        {
            case ParticleFacing.Flight when Vector3.Cross(velocity, view * Vector3.Forward).Normalized is var side && side != Vector3.Zero:
                return (side, velocity.Normalized);
            case ParticleFacing.Level:
                return Turned(own * Vector3.Right, own * Vector3.Forward, particle.Angle);
            case ParticleFacing.Upright:
                return ((view * Vector3.Right).Flat.Normalized, Vector3.Up);
            case ParticleFacing.Tumbling:
                var turn = view * Quaternion.Euler(particle.Angle, particle.Angle * 0.43f + 360 * particle.Seed, 2000 * particle.Seed);
                return (turn * Vector3.Right, turn * Vector3.Up);
            default:
                return Turned(view * Vector3.Right, view * Vector3.Up, particle.Angle);
        }
    }

    private Relief GroundUnder(Vector3 centre, float side, int layer)
    {
        _relief ??= new();
        if (!_knowsGround)
        {
            _knowsGround = true;
            _relief.Take(centre, side, layer);
        }

        return _relief;
    }

    private void AddSheet(Relief relief, Vector3 centre, Vector3 right, Vector3 up, uint color)
    {
        const float Step = 1f / Relief.Cells;
        for (int cell = 0; cell < Relief.Cells * Relief.Cells; cell++)
        {
            var low = new Vector2(cell % Relief.Cells, cell / Relief.Cells) * Step;
            _quads.AddQuad(Corner(low), Corner(low + new Vector2(0, Step)), Corner(low + new Vector2(Step)), Corner(low + new Vector2(Step, 0)));
        }

        Vertex Corner(Vector2 uv)
        {
            var place = centre + right * (2 * uv.X - 1) + up * (2 * uv.Y - 1);
            return new(place with { Y = relief.HeightAt(place) + Clearance }, uv, color);
        }
    }

    private void AddQuad(Vector3 centre, Vector3 right, Vector3 up, uint color) => _quads.AddQuad(
        new Vertex(centre - right - up, Vector2.Zero, color),
        new Vertex(centre - right + up, Vector2.UnitY, color),
        new Vertex(centre + right + up, Vector2.One, color),
        new Vertex(centre + right - up, Vector2.UnitX, color));
}
