namespace Engine.Rendering;

/// <summary>Streaks the world's picture away from a point for a while. It sits on an effect's node, and plays whenever that is activated.</summary>
public sealed class RadialBlur : Component
{
    private float _age;

    /// <summary>Without one, the middle of the picture.</summary>
    public Transform? Center { get; set; }

    /// <summary>Over 0 to 1: the length of the streaks as a share of their distance from the centre.</summary>
    public Curve Strength { get; set; } = new(new CurveKey(0, 0), new CurveKey(0.15f, 0.12f), new CurveKey(1, 0));

    /// <summary>The seconds that <see cref="Strength"/> is stretched over.</summary>
    public float CurveLength { get; set; } = 1;

    /// <summary>The second at which the blur stops showing.</summary>
    public float EndTime { get; set; } = 1;

    /// <summary>The second at which it stops playing.</summary>
    public float Lifetime { get; set; } = 1;

    public bool IsPlaying { get; private set; }

    public void Restart() => (_age, IsPlaying) = (0, IsActiveAndEnabled);

    public void Deactivate() => IsPlaying = false;

    /// <summary>The strongest one that shows: its centre as shares of the camera's picture, and its strength.</summary>
    internal static Vector3? SeenBy(Camera camera)
    {
        Vector3? strongest = null;
        foreach (var blur in Services.Get<RenderWorld>().RadialBlurs)
        {
            float strength = blur.IsPlaying && blur._age < blur.EndTime ? blur.Strength.Evaluate(Maths.InverseMix(0, blur.CurveLength, blur._age)) : 0;
            if (strength > (strongest?.Z ?? 0))
            {
                strongest = new Vector3(blur.CenterIn(camera), strength);
            }
        }

        return strongest;
    }

    protected override void OnEnable()
    {
        Services.Get<RenderWorld>().RadialBlurs.Add(this);
        Restart();
    }

    protected override void OnDisable()
    {
        Services.Get<RenderWorld>().RadialBlurs.Remove(this);
        Deactivate();
    }

    protected override void OnFrame()
    {
        _age += Time.Delta;
        IsPlaying &= _age < Lifetime;
    }

    private Vector2 CenterIn(Camera camera) => Center.IsAlive() && camera.WorldToScreen(Center.Position) is { Z: > 0 } point
        ? Vector2.Clamp((new Vector2(point.X, point.Y) - camera.PixelRect.Min) / camera.PixelRect.Size, Vector2.Zero, Vector2.One)
        : new Vector2(0.5f);
}
