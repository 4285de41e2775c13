using Engine.Desktop.OpenGl;

namespace Engine.Desktop;

/// <summary>
/// The sun's shadow map. What stands still is drawn into a map that is kept; what moves is added to a copy
/// from its lightest meshes, after the part of the copy that it covered before has been restored.
/// </summary>
internal sealed unsafe class SunShadow(Painter painter, ViewBlock view, DriverClock clock) : IDisposable
{
    private readonly DrawList _casters = new();
    private readonly Material _depthOnly = Passes.Load("Depth");
    private DepthBuffer? _still;
    private DepthBuffer? _whole;
    private (ShadowArea Area, int Casters) _stillHolds;
    private Rect _differing;
    private uint _map;

    public ShadowArea Area { get; private set; }

    /// <summary>Brings the map up to date for that camera and binds it.</summary>
    public void Draw(Camera camera, in Lighting light)
    {
        var quality = Quality.Current;
        Area = Area.Following(camera, light, quality.ShadowMapSize);
        if (Area != _stillHolds.Area || Time.FrameCount % Math.Max(quality.ShadowInterval, 1) == 0)
        {
            var projection = Area.ViewProjection;
            _casters.CollectCasters(projection, camera.CullingMask);
            painter.Store.Prepare(_casters, new Vector2(Area.MapSize));
            using var _ = clock.Measure();
            view.Set(projection);
            painter.Features = ShaderFeatures.None;
            Gl.Enable(GlCode.PolygonOffsetFill);
            Gl.PolygonOffset(1.5f, 2);
            _map = Redraw().Texture;
            Gl.Disable(GlCode.PolygonOffsetFill);
        }

        GpuTexture.Bind(GpuProgram.ShadowUnit, _map);
    }

    /// <summary>
    /// After the last draw that needs the map. Restoring it makes a software renderer finish all that it has been given,
    /// which costs nothing where the next pass waits for that anyway.
    /// </summary>
    public void RestoreEarly()
    {
        if (_map == _whole?.Texture && Quality.Current.ShadowInterval <= 1)
        {
            Restore(_whole, _still!);
        }
    }

    public void Dispose()
    {
        _still?.Dispose();
        _whole?.Dispose();
    }

    // A material that cuts holes can change them without moving.
    private static bool StandsStill(in DrawItem item) => item.IsStill && !CutsHoles(item);

    private static bool CutsHoles(in DrawItem item) => item.Material.Queue >= DrawQueue.Cutout;

    private DepthBuffer Redraw()
    {
        var (fingerprint, moving) = Survey();
        var still = DepthBuffer.Resized(ref _still, Area.MapSize, Area.MapSize, forShadows: true);
        if (_stillHolds != (Area, fingerprint))
        {
            _stillHolds = (Area, fingerprint);
            _differing = still.Pixels;
            Aim(still);
            painter.Clear(null);
            DrawCasters(standing: true);
        }

        if (moving is not { } covered)
        {
            return still;
        }

        var whole = DepthBuffer.Resized(ref _whole, Area.MapSize, Area.MapSize, forShadows: true);
        Restore(whole, still);
        _differing = Area.TexelsUnder(covered);
        Aim(whole);
        DrawCasters(standing: false);
        return whole;
    }

    private void Restore(DepthBuffer whole, DepthBuffer still)
    {
        if (_differing != default)
        {
            whole.CopyFrom(still.Framebuffer, _differing);
            _differing = default;
        }
    }

    private (int Fingerprint, Bounds? MovingOnMap) Survey()
    {
        var (fingerprint, toMap) = (0, Area.ToMap);
        Bounds? moving = null;
        for (int i = 0; i < _casters.Count; i++)
        {
            ref readonly var item = ref _casters[i];
            if (StandsStill(item))
            {
                fingerprint += HashCode.Combine(item.Mesh!.InstanceId, item.Mesh.Version, item.FirstIndex, item.Matrix.W);
            }
            else
            {
                var onMap = item.Bounds.Transformed(toMap);
                moving = moving?.Including(onMap.Min).Including(onMap.Max) ?? onMap;
            }
        }

        return (fingerprint, moving);
    }

    private void Aim(DepthBuffer map) => painter.Aim(new Area(map.Framebuffer, map.Pixels), shown: map.Pixels);

    private void DrawCasters(bool standing)
    {
        for (int i = 0; i < _casters.Count; i++)
        {
            ref readonly var item = ref _casters[i];
            if (StandsStill(item) == standing)
            {
                // The clip keeps a vertex that strays beyond its bounds from leaving a mark that nothing restores.
                painter.Draw(item with { Material = CutsHoles(item) ? item.Material : _depthOnly, Clip = _differing }, isPrepared: true);
            }
        }
    }
}
