/*
 * Mirrors an engine texture in an OpenGL texture, which Refresh fills again whenever the source's
 * version differs from the one last uploaded. For drawing into it, BindAsTarget makes a
 * framebuffer around the same texture on first use, and a depth buffer once somebody asks for one.
 * CopyFrom blits between two such framebuffers. All of it works through OpenGL's current bindings,
 * so calls change the active unit or the bound framebuffer for whatever runs next.
 */
namespace Engine.Desktop.OpenGl;

/// <summary>A texture's pixels on the card. That of a render texture can also be drawn into.</summary>
internal sealed unsafe class GpuTexture(Texture texture) : IDisposable
{
    /// <summary>The unit on which textures are bound to be filled, so that no draw loses its own.</summary>
    public const int WorkUnit = 15;

    /// <summary>
    /// Null until the first upload and so unequal to any version, which makes the first Refresh
    /// upload even at version 0.
    /// </summary>
    private int? _version;
    private uint _framebuffer;
    private DepthBuffer? _depth;

    public uint Name { get; } = Gl.New(Gl.GenTextures);

    public static void Bind(int unit, uint name)
    {
        Gl.ActiveTexture(GlCode.Texture0 + unit);
        Gl.BindTexture(GlCode.Texture2D, name);
    }

    /// <summary>
    /// Sets the texture bound to the active unit, so Bind must come first.
    /// </summary>
    public static void Sample(int minFilter, int magFilter, int wrap)
    {
        Gl.TexParameteri(GlCode.Texture2D, GlCode.MinFilter, minFilter);
        Gl.TexParameteri(GlCode.Texture2D, GlCode.MagFilter, magFilter);
        Gl.TexParameteri(GlCode.Texture2D, GlCode.WrapS, wrap);
        Gl.TexParameteri(GlCode.Texture2D, GlCode.WrapT, wrap);
    }

    public GpuTexture Refresh()
    {
        if (_version != texture.Version)
        {
            _version = texture.Version;
            Upload();
        }

        return this;
    }

    /// <summary>Makes it the place that is drawn into, and returns its framebuffer.</summary>
    public uint BindAsTarget(bool withDepth)
    {
        bool isNew = _framebuffer == 0;
        Gl.BindFramebuffer(GlCode.Framebuffer, isNew ? _framebuffer = Gl.New(Gl.GenFramebuffers) : _framebuffer);
        if (isNew)
        {
            Gl.FramebufferTexture2D(GlCode.Framebuffer, GlCode.ColorAttachment, GlCode.Texture2D, Name, 0);
        }

        if (withDepth && _depth is null)
        {
            _depth = new DepthBuffer(texture.Width, texture.Height, forShadows: false);
            // Bound again, because the attachment below goes to the current framebuffer and making
            // a depth buffer may have changed that.
            Gl.BindFramebuffer(GlCode.Framebuffer, _framebuffer);
            Gl.FramebufferTexture2D(GlCode.Framebuffer, GlCode.DepthAttachment, GlCode.Texture2D, _depth.Texture, 0);
        }

        return _framebuffer;
    }

    /// <summary>Takes over the pixels of a render texture of the same size. Leaves this one's framebuffer bound.</summary>
    public void CopyFrom(GpuTexture other)
    {
        // Both calls also make sure that the framebuffers exist before the blit names them.
        var (from, to) = (other.BindAsTarget(withDepth: false), BindAsTarget(withDepth: false));
        // The scissor would clip the blit too. It stays off afterwards.
        Gl.Disable(GlCode.ScissorTest);
        Gl.BindFramebuffer(GlCode.ReadFramebuffer, from);
        Gl.BindFramebuffer(GlCode.DrawFramebuffer, to);
        Gl.BlitFramebuffer(0, 0, texture.Width, texture.Height, 0, 0, texture.Width, texture.Height, GlCode.ColorBufferBit, GlCode.Nearest);
    }

    public void Dispose()
    {
        _depth?.Dispose();
        Gl.Free(Gl.DeleteFramebuffers, _framebuffer);
        Gl.Free(Gl.DeleteTextures, Name);
    }

    private void Upload()
    {
        var (storage, format) = texture.Format switch
        {
            TextureFormat.Alpha8 => (GlCode.R8, GlCode.Red),
            TextureFormat.Rgb24 => (GlCode.Rgba8, GlCode.Rgb),
            _ => (GlCode.Rgba8, GlCode.Rgba),
        };
        // Mip levels are made only here, at upload, so those of a render texture would not follow
        // what is drawn into it later.
        bool mips = texture is { HasMips: true } and not RenderTexture;
        Bind(WorkUnit, Name);
        Sample(mips ? GlCode.LinearMipmapLinear : GlCode.Linear, GlCode.Linear, texture.Repeats ? GlCode.Repeat : GlCode.ClampToEdge);
        // Rows lie close together in the array. By default OpenGL expects each to start at a
        // multiple of 4 bytes, but a row of three Rgb24 pixels takes 9.
        Gl.PixelStorei(GlCode.UnpackAlignment, 1);

        // A render texture starts blank, whatever was in that memory.
        fixed (byte* pixels = texture is RenderTexture ? new byte[texture.Width * texture.Height * 4] : texture.Pixels)
        {
            Gl.TexImage2D(GlCode.Texture2D, 0, storage, texture.Width, texture.Height, 0, format, GlCode.UnsignedByte, pixels);
        }

        if (texture.Format == TextureFormat.Alpha8)
        {
            // The single stored channel is read as alpha and the colour as full white: a byte of
            // 255 samples as (1, 1, 1, 1), a byte of 0 as (1, 1, 1, 0).
            Gl.TexParameteri(GlCode.Texture2D, GlCode.SwizzleR, 1);
            Gl.TexParameteri(GlCode.Texture2D, GlCode.SwizzleG, 1);
            Gl.TexParameteri(GlCode.Texture2D, GlCode.SwizzleB, 1);
            Gl.TexParameteri(GlCode.Texture2D, GlCode.SwizzleA, GlCode.Red);
        }

        if (mips)
        {
            // Must follow the upload of level 0, from which the smaller levels are computed.
            Gl.GenerateMipmap(GlCode.Texture2D);
        }
    }
}
