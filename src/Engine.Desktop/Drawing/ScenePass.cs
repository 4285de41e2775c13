using Engine.Desktop.OpenGl;

namespace Engine.Desktop;

/// <summary>Draws a camera's list: the sun's shadows, the opaque things, the sky in what they leave free, then all the rest.</summary>
internal sealed class ScenePass(
    Painter painter, Passes passes, OutlinePass outlines, Presenter presenter, ViewBlock view, DriverClock clock, bool hasGraphicsCard)
    : IDisposable
{
    private readonly SunShadow _shadow = new(painter, view, clock);
    private readonly Material _sky = Passes.Load("Sky");
    private DepthBuffer? _depths;

    /// <summary>The last refinements of the light are hard to see, and would cost a software renderer a quarter of its frame.</summary>
    public ShaderFeatures FeaturesFor(bool shadows, bool bloom)
    {
        var quality = Quality.Current;
        return (bloom ? ShaderFeatures.Bloom : 0)
            | (shadows ? ShaderFeatures.Shadows : 0)
            | (shadows && quality.SoftShadows && hasGraphicsCard ? ShaderFeatures.SoftShadows : 0)
            | (quality.LightByFragment && hasGraphicsCard ? ShaderFeatures.LightByFragment : 0);
    }

    /// <summary>Without a <paramref name="background"/> only the depths are cleared.</summary>
    public void Draw(DrawList list, in Lighting light, in PictureEffects effects, Area area, Color? background)
    {
        var camera = list.Camera!;
        bool shadows = light.ShadowRange > 0 && Quality.Current.ShadowMapSize > 0;
        if (shadows)
        {
            _shadow.Draw(camera, light);
        }

        painter.Store.Prepare(list, area.Pixels.Size);
        using var _ = clock.Measure();

        // Holding it any longer would gain nothing: these draws wait for all before them.
        presenter.ShowLast();
        outlines.Deliver();
        view.Set(list.ViewProjection, camera, light, shadows ? _shadow.Area : default);
        painter.Features = FeaturesFor(shadows, effects.HasBloom);
        painter.Aim(area, camera.PixelRect);
        painter.Clear(camera.Clear == ClearMode.Sky ? null : background);
        painter.Draw(list, 0, list.OpaqueCount);
        if (camera.Clear == ClearMode.Sky)
        {
            DrawSky(camera);
        }

        if (effects.DepthTexture && list.Count > list.OpaqueCount)
        {
            OfferDepths(area);
            painter.Aim(area, camera.PixelRect);
        }

        // What is there so far is filled while the rest is placed.
        painter.Flush();
        painter.Draw(list, list.OpaqueCount, list.Count);
    }

    /// <inheritdoc cref="SunShadow.RestoreEarly"/>
    public void RestoreShadowMap() => _shadow.RestoreEarly();

    public void Dispose()
    {
        _shadow.Dispose();
        _depths?.Dispose();
    }

    private void DrawSky(Camera camera)
    {
        var half = camera.Orthographic ? Vector2.Zero : camera.HalfSizeAt(1);
        _sky.SetVector("_Forward", new Vector4(camera.Transform.Forward, 0));
        _sky.SetVector("_Right", new Vector4(camera.Transform.Right * half.X, 0));
        _sky.SetVector("_Up", new Vector4(camera.Transform.Up * half.Y, 0));
        passes.Cover(_sky);
    }

    // A copy, because a picture's own depths cannot be read while they are tested against.
    private void OfferDepths(Area area)
    {
        var depths = DepthBuffer.Resized(ref _depths, (int)area.Pixels.Width, (int)area.Pixels.Height, forShadows: false);
        depths.CopyFrom(area.Framebuffer, depths.Pixels);
        GpuTexture.Bind(GpuProgram.DepthUnit, depths.Texture);
        painter.Features |= ShaderFeatures.DepthTexture;
    }
}
