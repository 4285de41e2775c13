/*
 * Packs the view's matrix, camera, light and shadow values into rows of four floats and uploads
 * them to one uniform buffer at binding 0. Each Set sends a full block, so a pass calls it before
 * its draws.
 */
using Engine.Desktop.OpenGl;

namespace Engine.Desktop;

/// <summary>The uniform block "View" that all shaders share; Light.glsl declares its layout.</summary>
internal sealed unsafe class ViewBlock : IDisposable
{
    // Shaders animate with sines of the time, which would grow coarse after hours.
    private const float TimeWrap = 1000 * MathF.Tau;

    /// <summary>
    /// Must equal the rows listed in the longer Set, so that the shorter one, which fills just the
    /// matrix, uploads a block of the same size.
    /// </summary>
    private const int Rows = 23;

    private readonly uint _buffer = Gl.New(Gl.GenBuffers);

    /// <summary>For casters of shadows, which no light touches.</summary>
    public void Set(in Matrix4x4 viewProjection)
    {
        Span<Vector4> rows = stackalloc Vector4[Rows];
        (rows[0], rows[1], rows[2], rows[3]) = (viewProjection.X, viewProjection.Y, viewProjection.Z, viewProjection.W);
        Upload(rows);
    }

    public void Set(in Matrix4x4 viewProjection, Camera camera, in Lighting light, in ShadowArea shadow = default)
    {
        var (mood, fog) = (light.Mood, light.Mood.Fog);
        var toMap = shadow.ToMap;
        // Cosine of half the disc's angle: 60 degrees gives cos 30, about 0.866. Without a disc, 2
        // is more than any cosine can reach.
        float discEdge = mood.Disc.Size > 0 ? MathF.Cos(mood.Disc.Size / 2 * Maths.DegreesToRadians) : 2;
        // The order is the layout, and spare fourth components carry single numbers. The lower
        // bounds prevent division by zero: a default shadow's map size of 0 gives 1, and fog from
        // 10 to 40 gives 3 / 30 = 0.1, but at most 300 when its ends meet.
        ReadOnlySpan<Vector4> rows =
        [
            viewProjection.X, viewProjection.Y, viewProjection.Z, viewProjection.W,
            toMap.X, toMap.Y, toMap.Z, toMap.W,
            new(camera.Transform.Position, Time.Now % TimeWrap),
            new(light.Sun.Towards, shadow.NormalOffset),
            new(light.Sun.Colour, mood.Glow),
            new(mood.Halo.Towards.Normalized, mood.Halo.Sharpness),
            new(mood.Halo.Colour, discEdge),
            new(mood.Disc.Colour, mood.Exposure),
            new(mood.Sky.Zenith, mood.Bloom.Threshold),
            new(mood.Sky.Middle, 1f / Math.Max(shadow.MapSize, 1)),
            new(mood.Sky.Horizon, camera.Near),
            new(mood.Sky.Ground, camera.Far),
            new(mood.Ambient.Above, fog.Start),
            new(mood.Ambient.Side, 3 / MathF.Max(fog.End - fog.Start, 0.01f)),
            new(mood.Ambient.Below, light.FogGround),
            new(fog.Colour, fog.Above),
            new(1 / MathF.Max(fog.Height, 0.01f), 0, 0, 0),
        ];
        Upload(rows);
    }

    public void Dispose() => Gl.Free(Gl.DeleteBuffers, _buffer);

    private void Upload(ReadOnlySpan<Vector4> rows)
    {
        Gl.Upload(GlCode.UniformBuffer, _buffer, rows, GlCode.StreamDraw);
        Gl.BindBufferBase(GlCode.UniformBuffer, 0, _buffer);
    }
}
