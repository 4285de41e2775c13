using Engine.Desktop.OpenGl;

namespace Engine.Desktop;

/// <summary>A rectangle of a framebuffer, in its pixels.</summary>
internal readonly record struct Area(uint Framebuffer, Rect Pixels)
{
    public bool IsInWindow => Framebuffer == 0;
}

/// <summary>Makes the OpenGL calls for draw items, leaving out those that would change nothing.</summary>
internal sealed unsafe class Painter(Presenter presenter, DriverClock clock, bool hasGraphicsCard) : IDisposable
{
    // A software renderer places triangles on the caller's thread, and fills them on its own only after a flush.
    // The first flush of a picture comes soon, since those threads have nothing to do until then.
    private const int TrianglesBeforeFirstFlush = 1000;
    private const int TrianglesPerFlush = 14_000;

    private readonly ProgramCache _programs = new();
    private int _untilFlush;
    private GpuProgram? _program;
    private (DrawState State, bool Mirrored, bool Bloom)? _state;
    private Rect _scissor;
    private Area _area;
    private Rect _shown;

    public GpuStore Store { get; } = new(clock, hasGraphicsCard);

    /// <summary>What holds for all items until it is changed.</summary>
    public ShaderFeatures Features { get; set; }

    /// <summary>Forgets what it knows of OpenGL's state, which others may have changed.</summary>
    public void Reset() => (_program, _state) = (null, null);

    /// <summary>From now on draws go there. <paramref name="shown"/> is the same rectangle in the pixels that clips are given in.</summary>
    public void Aim(Area area, Rect shown = default)
    {
        if (area.IsInWindow)
        {
            presenter.ShowLast();
        }

        (_area, _shown, _scissor, _untilFlush) = (area, shown, default, TrianglesBeforeFirstFlush);
        var pixels = area.Pixels;
        Gl.BindFramebuffer(GlCode.Framebuffer, area.Framebuffer);
        Gl.Viewport((int)pixels.X, (int)pixels.Y, (int)pixels.Width, (int)pixels.Height);
        Gl.Enable(GlCode.ScissorTest);
        Cut(pixels);
    }

    /// <summary>All of a render texture.</summary>
    public Area AreaOf(RenderTexture target, bool withDepth = false) =>
        new(Store.Of(target).BindAsTarget(withDepth), new Rect(0, 0, target.Width, target.Height));

    /// <summary>Clears the depths, and with a colour the picture too.</summary>
    public void Clear(Color? color)
    {
        var (red, green, blue, alpha) = color ?? default;
        _state = null;
        Cut(_area.Pixels);
        Gl.DepthMask(1);
        Gl.ClearColor(red, green, blue, alpha);
        Gl.Clear(GlCode.DepthBufferBit | (color is null ? 0 : GlCode.ColorBufferBit));
    }

    public void Compile(Shader shader, uint keywordMask, ShaderFeatures features)
    {
        _programs.Get(shader, keywordMask, ForItem(features, shader.State.Blends, quads: shader.State.Blends));
        _program = null;
    }

    /// <summary>Items of the list that the store has prepared.</summary>
    public void Draw(DrawList list, int first, int end)
    {
        for (int i = first; i < end; i++)
        {
            // The scenery has most of the pixels and the figures most of the triangles: one is filled while the others are placed.
            if (i > first && i < list.OpaqueCount && list[i].Pose is not null && list[i - 1].Pose is null)
            {
                Flush();
            }

            Draw(list[i], isPrepared: true);
        }
    }

    /// <summary><paramref name="isPrepared"/>: it comes from the list that the store has prepared, and goes into that list's picture.</summary>
    public void Draw(in DrawItem item, bool isPrepared = false)
    {
        var state = item.State;
        var (offset, count) = Store.Bind(item, mayBeSifted: isPrepared && state.Cull == CullMode.Back);
        if (count == 0)
        {
            return;
        }

        var features = item.Pose is { IsCloseUp: true } && (Features & ShaderFeatures.Shadows) != 0 ? Features | ShaderFeatures.SoftShadows : Features;
        var program = _programs.Get(item.Material.Shader, item.Material.KeywordMask, ForItem(features, state.Blends, item.Quads is not null));
        if (program != _program)
        {
            (_program = program).Use();
        }

        program.Apply(item, Store);
        SetState(state, mirrored: state.Cull != CullMode.Off && item.Matrix.GetDeterminant() < 0);
        Cut(item.Clip is { } clip ? InArea(clip) : _area.Pixels);
        Gl.DrawElements(GlCode.Triangles, count, GlCode.UnsignedInt, offset);
        if ((_untilFlush -= count / 3) < 0)
        {
            Flush();
        }
    }

    /// <summary>Lets a software renderer fill what has been drawn so far, while the main thread goes on.</summary>
    public void Flush()
    {
        _untilFlush = TrianglesPerFlush;
        if (!hasGraphicsCard)
        {
            Gl.Flush();
        }
    }

    public void Dispose()
    {
        Store.Dispose();
        _programs.Dispose();
    }

    private static ShaderFeatures ForItem(ShaderFeatures features, bool blends, bool quads) =>
        (blends ? (features & ~ShaderFeatures.Bloom) | ShaderFeatures.Blended : features) | (quads ? ShaderFeatures.Quads : 0);

    private static int Code(BlendFactor factor) => factor switch
    {
        BlendFactor.Zero => 0,
        BlendFactor.DstColor => GlCode.DstColor,
        BlendFactor.SrcColor => GlCode.SrcColor,
        BlendFactor.OneMinusDstColor => GlCode.OneMinusDstColor,
        BlendFactor.SrcAlpha => GlCode.SrcAlpha,
        BlendFactor.OneMinusSrcColor => GlCode.OneMinusSrcColor,
        BlendFactor.OneMinusSrcAlpha => GlCode.OneMinusSrcAlpha,
        _ => 1,
    };

    private void SetState(DrawState state, bool mirrored)
    {
        bool bloom = (Features & ShaderFeatures.Bloom) != 0;
        if (_state == (state, mirrored, bloom))
        {
            return;
        }

        // The picture's alpha is either its bloom, which only what covers it dims, or how much of it is covered.
        _state = (state, mirrored, bloom);
        int keptAlpha = !bloom || state.Destination == BlendFactor.OneMinusSrcAlpha ? GlCode.OneMinusSrcAlpha : 1;
        Gl.Switch(GlCode.Blend, state.Blends);
        Gl.BlendFuncSeparate(Code(state.Source), Code(state.Destination), bloom ? 0 : 1, keptAlpha);
        Gl.Switch(GlCode.DepthTest, state.TestsDepth || state.WritesDepth);
        Gl.DepthFunc(state.TestsDepth ? GlCode.LessOrEqual : GlCode.Always);
        Gl.DepthMask(state.WritesDepth ? 1 : 0);
        Gl.Switch(GlCode.CullFace, state.Cull != CullMode.Off);
        Gl.CullFace(state.Cull == CullMode.Front ? GlCode.Front : GlCode.Back);
        Gl.FrontFace(mirrored ? GlCode.CounterClockwise : GlCode.Clockwise);
    }

    private Rect InArea(Rect clip)
    {
        var (pixels, scale) = (_area.Pixels, _area.Pixels.Size / _shown.Size);
        var min = Vector2.Round(pixels.Min + (clip.Min - _shown.Min) * scale);
        return Rect.FromCorners(min, Vector2.Round(pixels.Min + (clip.Max - _shown.Min) * scale)).Intersect(pixels);
    }

    private void Cut(Rect pixels)
    {
        if (pixels != _scissor)
        {
            _scissor = pixels;
            Gl.Scissor((int)pixels.X, (int)pixels.Y, (int)pixels.Width, (int)pixels.Height);
        }
    }
}
