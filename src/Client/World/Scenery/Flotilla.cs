using Engine.Rendering;

namespace Client.World;

/// <summary>
/// Lamps that drift along a stream, as instances of one mesh without nodes. The renderer's own material draws a halo round each,
/// and its long reflection on the water.
/// </summary>
public sealed class Flotilla : Renderer
{
    private const float Bob = 0.03f;
    private const float ShoreShare = 0.04f;

    private readonly QuadMesh _halos = new();
    private (float Along, float Across, float Size, float Phase)[] _lamps = [];
    private float _length;
    private float _startTime;

    public Mesh? Lamp { get; set; }

    public Material? LampMaterial { get; set; }

    /// <summary>The stream's middle line on the water, in the node's space, as evenly spaced points. Lamps go round from its end to its start.</summary>
    public Vector3[] Course { get; set; } = [];

    public float Width { get; set; } = 10;

    public int Count { get; set; } = 100;

    /// <summary>Metres a second of real time, in midstream.</summary>
    public float Speed { get; set; }

    /// <summary>The share of the course that they fill at first.</summary>
    public float Filled { get; set; } = 1;

    public Color Glow { get; set; } = new(1, 0.42f, 0.08f, 0.2f);

    /// <summary>Length of the reflections in metres; 0 on dry ground.</summary>
    public float Reflection { get; set; } = 3;

    protected override void OnCreate()
    {
        // Its own chance, so that a picture that has been composed stays the same.
        var chance = new Random(Count);
        _lamps = [.. Enumerable.Range(0, Count).Select(_ => (Next() * Filled, Next() * 2 - 1, 0.8f + Next() * 0.5f, Next() * MathF.Tau))];
        _length = Course.Zip(Course.Skip(1), Vector3.Distance).Sum();
        _startTime = Time.UnscaledNow;

        float Next() => chance.NextSingle();
    }

    protected override void Submit(DrawList list)
    {
        if (list.Camera is not { Transform: var eye } || Lamp is null || LampMaterial is null || Course.Length < 2)
        {
            return;
        }

        float time = Time.UnscaledNow - _startTime;
        _halos.Clear();
        foreach (var (along, across, fullSize, phase) in _lamps)
        {
            float share = (along + time * Speed * (1 - 0.35f * across * across) / _length) % 1;
            float size = fullSize * MathF.Min(1, MathF.Min(share, 1 - share) / ShoreShare + (Speed == 0 ? 1 : 0));
            var place = Transform.TransformPoint(OnCourse(share, across));
            place.Y += Reflection > 0 ? Bob * (1 + MathF.Sin(time * 1.6f + phase)) : 0;
            if (list.Sees(Bounds.Around(place, new Vector3(1 + Reflection))))
            {
                var turn = Quaternion.Euler(0, float.RadiansToDegrees(phase) + time * Speed * across * 12, 0);
                list.Add(Lamp, Matrix4x4.FromPose(place, turn, new Vector3(size)), LampMaterial, Node.Layer);
                AddLight(eye, place, size * (1 + 0.08f * MathF.Sin(time * 7 + phase * 5)));
            }
        }

        if (_halos.QuadCount > 0)
        {
            SubmitQuads(list, _halos, Transform.TransformPoint(Course[Course.Length / 2]));
        }
    }

    private Vector3 OnCourse(float share, float across)
    {
        const float Step = 0.02f;
        var ahead = Spline.At(Course, MathF.Min(1, share + Step)) - Spline.At(Course, MathF.Max(0, share - Step));
        return Spline.At(Course, share) + Vector3.Cross(Vector3.Up, ahead).Normalized * across * Width / 2;
    }

    private void AddLight(Transform eye, Vector3 place, float size)
    {
        AddQuad(place + Vector3.Up * 0.25f * size, eye.Right * 0.5f * size, eye.Up * 0.5f * size, Glow);
        var toEye = (eye.Position - place).Flat.Normalized;
        float reach = (0.7f + Reflection / 2) * size;
        AddQuad(place + toEye * Reflection * size * 0.35f + Vector3.Up * 0.01f, Vector3.Cross(Vector3.Up, toEye) * 0.7f * size, toEye * reach, Glow);
    }

    private void AddQuad(Vector3 middle, Vector3 right, Vector3 up, Color color)
    {
        uint packed = color.Pack();
        _halos.AddQuad(
            new Vertex(middle - right - up, Vector2.Zero, packed),
            new Vertex(middle - right + up, Vector2.UnitY, packed),
            new Vertex(middle + right + up, Vector2.One, packed),
            new Vertex(middle + right - up, Vector2.UnitX, packed));
    }
}
