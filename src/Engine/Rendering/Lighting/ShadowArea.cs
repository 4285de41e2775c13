namespace Engine.Rendering;

/// <summary>The square, as the sun sees it, that a shadow map covers.</summary>
public readonly record struct ShadowArea(Vector3 Center, Vector3 TowardsSun, float Width, int MapSize)
{
    private static readonly Matrix4x4 CubeToMap = Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(new Vector3(0.5f));

    /// <summary>Its centre is snapped to whole texels, so that the edges of shadows stay where they are when the area moves.</summary>
    public Matrix4x4 ViewProjection
    {
        get
        {
            var turn = Quaternion.LookRotation(-TowardsSun, MathF.Abs(TowardsSun.Y) > 0.99f ? Vector3.Forward : Vector3.Up);
            var snapped = turn * (Vector3.Round(Quaternion.Conjugate(turn) * Center / Texel) * Texel);
            float depth = MathF.Max(2 * Width, 60);
            return Projections.View(snapped, turn) * Projections.Orthographic(new Vector2(Width / 2), -depth, depth);
        }
    }

    /// <summary>From the world to the map's coordinates and depth, each from 0 to 1.</summary>
    public Matrix4x4 ToMap => MapSize > 0 ? ViewProjection * CubeToMap : default;

    /// <summary>How far a point is lifted off its surface before it is looked up.</summary>
    public float NormalOffset => MapSize > 0 ? 1.5f * Texel : 0;

    private float Texel => Width / MapSize;

    /// <summary>The whole texels of the map that hold a box given in its coordinates, with one to spare.</summary>
    public Rect TexelsUnder(in Bounds onMap)
    {
        var min = Vector2.Round(onMap.Min.AsVector2() * MapSize, MidpointRounding.ToNegativeInfinity) - Vector2.One;
        var max = Vector2.Round(onMap.Max.AsVector2() * MapSize, MidpointRounding.ToPositiveInfinity) + Vector2.One;
        return Rect.FromCorners(min, max).Intersect(new Rect(0, 0, MapSize, MapSize));
    }

    /// <summary>This area for as long as it serves that camera, since what stands still need not be drawn into it again.</summary>
    public ShadowArea Following(Camera camera, in Lighting light, int mapSize)
    {
        var center = camera.Transform.Position + camera.Transform.Forward * light.ShadowRange * 0.33f;
        var wanted = new ShadowArea(center, light.Sun.Towards, light.ShadowRange, mapSize);
        return wanted with { Center = Center } == this && Vector3.Distance(center, Center) < Width / 7 ? this : wanted;
    }
}
