/*
 * Holds what components register for drawing and, once a frame in the cameras' phase, draws it.
 * Projected shadows go first, then the active cameras from lowest to highest depth, then the
 * screen fade. For each camera the shared list is emptied and collected anew; collecting calls
 * back into `Submit`, which offers the renderers, passing meshes and sources. The device must
 * therefore be done with the list before the next camera's turn.
 */
namespace Engine.Rendering;

/// <summary>All that is enabled for drawing, and the frame's step that lets the cameras draw it.</summary>
internal sealed class RenderWorld
{
    private readonly List<Renderer> _renderers = [];
    private readonly List<Camera> _byDepth = [];
    private readonly DrawList _list = new();

    public RenderWorld() => Frame.On(FramePhase.Cameras, DrawFrame);

    public List<Camera> Cameras { get; } = [];

    public List<Light> Lights { get; } = [];

    public List<Atmosphere> Atmospheres { get; } = [];

    public List<ShadowTextureRenderer> ProjectedShadows { get; } = [];

    public List<RadialBlur> RadialBlurs { get; } = [];

    public List<IDrawSource> Sources { get; } = [];

    /// <summary>Meshes that show in this frame only.</summary>
    public List<(Mesh Mesh, Matrix4x4 Matrix, Material Material, int Layer, PropertyBlock? Block)> Passing { get; } = [];

    public Mood Daylight { get; } = new();

    public ScreenFade? Fade { get => field.Alive(); set; }

    public bool IsAfterRender { get; private set; }

    public void Add(Renderer renderer)
    {
        // The renderer remembers its place, so that `Remove` needs no search.
        renderer.Index = _renderers.Count;
        _renderers.Add(renderer);
    }

    public void Remove(Renderer renderer)
    {
        // The last renderer fills the gap: with four of them, removing index 1 moves the one at 3
        // to 1, updates its `Index` and drops the end. The order thus changes, and the renderer
        // must be in the list.
        var last = _renderers[^1];
        _renderers[last.Index = renderer.Index] = last;
        _renderers.RemoveAt(_renderers.Count - 1);
    }

    public void Submit(DrawList list, int cullingMask)
    {
        bool forShadow = list.Camera is null;
        var shows = list.Camera?.Shows;
        for (int i = 0; i < _renderers.Count; i++)
        {
            var renderer = _renderers[i];
            // Layer 3 is tested as bit 8 of the mask. A camera without a `Shows` filter yields
            // null here, which counts as yes.
            if ((cullingMask & (1 << renderer.Node.Layer)) != 0 && (!forShadow || renderer is { CastsShadows: true } and (MeshRenderer or SkinnedRenderer))
                && shows?.Invoke(renderer) != false)
            {
                Guard.Run(renderer, renderer, list, static (renderer, list) => renderer.SubmitTo(list));
            }
        }

        if (!forShadow)
        {
            SubmitOthers(list);
        }
    }

    private void SubmitOthers(DrawList list)
    {
        foreach (var (mesh, matrix, material, layer, block) in Passing)
        {
            // Either may have been destroyed since it was queued.
            if (mesh.IsAlive() && material.IsAlive())
            {
                list.Add(mesh, matrix, material, layer, block: block);
            }
        }

        for (int i = 0; i < Sources.Count; i++)
        {
            Guard.Run(Sources[i], Sources[i], list, static (source, list) => source.Submit(list));
        }
    }

    private void DrawFrame()
    {
        Drawing.Device.BeginFrame();
        foreach (var shadow in ProjectedShadows)
        {
            Guard.Run(shadow, shadow, _list, static (shadow, list) => shadow.Draw(list));
        }

        SortCameras();
        foreach (var camera in _byDepth)
        {
            // A hook of an earlier camera may have switched it off.
            if (camera.IsActiveAndEnabled)
            {
                Guard.Run(camera, this, camera, static (stage, camera) => stage.Draw(camera));
            }
        }

        // Comes after the cameras so that it covers their pictures too; the amount replaces the
        // colour's own alpha.
        if (Fade is { Amount: > 0 } fade)
        {
            Drawing.Device.Cover(fade.Color.WithAlpha(fade.Amount));
        }

        // Not before this, since each camera submits the same passing meshes.
        Passing.Clear();
    }

    // By insertion, so that cameras of equal depth keep their order.
    private void SortCameras()
    {
        _byDepth.Clear();
        foreach (var camera in Cameras)
        {
            int place = _byDepth.Count;
            // Stops at an equal depth: 0, 5, 0 becomes 0, 0, 5, with the two zeros in the order of
            // `Cameras`.
            while (place > 0 && _byDepth[place - 1].Depth > camera.Depth)
            {
                place--;
            }

            _byDepth.Insert(place, camera);
        }
    }

    private void Draw(Camera camera)
    {
        _list.Collect(camera);
        Drawing.Device.Draw(_list);
        // `Drawing.DrawNow` throws unless this is set, and it draws as seen by the camera that
        // drew last, so the hooks must follow the device's draw.
        IsAfterRender = true;
        camera.Node.Send<IAfterRenderListener, Camera>(camera, static (listener, camera) =>
        {
            if (listener is Component { Enabled: true })
            {
                listener.OnAfterRender(camera);
            }
        });
        IsAfterRender = false;
    }
}
