namespace Engine.Desktop.OpenGl;

/// <summary>A depth texture with a framebuffer of its own. Making one leaves that framebuffer bound.</summary>
internal sealed unsafe class DepthBuffer : IDisposable
{
    public DepthBuffer(int width, int height, bool forShadows)
    {
        (Width, Height) = (width, height);
        int filter = forShadows ? GlCode.Linear : GlCode.Nearest;
        GpuTexture.Bind(GpuTexture.WorkUnit, Texture);
        GpuTexture.Sample(filter, filter, GlCode.ClampToEdge);
        Gl.TexParameteri(GlCode.Texture2D, GlCode.CompareMode, forShadows ? GlCode.CompareToTexture : 0);
        Gl.TexImage2D(GlCode.Texture2D, 0, forShadows ? GlCode.Depth16 : GlCode.Depth24, width, height, 0, GlCode.DepthComponent, GlCode.UnsignedInt, null);
        Gl.BindFramebuffer(GlCode.Framebuffer, Framebuffer);
        Gl.FramebufferTexture2D(GlCode.Framebuffer, GlCode.DepthAttachment, GlCode.Texture2D, Texture, 0);
        Gl.DrawBuffer(0);
        Gl.ReadBuffer(0);
    }

    public int Width { get; }

    public int Height { get; }

    public Rect Pixels => new(0, 0, Width, Height);

    public uint Texture { get; } = Gl.New(Gl.GenTextures);

    public uint Framebuffer { get; } = Gl.New(Gl.GenFramebuffers);

    /// <summary>The one that is there if it has that size, else a new one in its place.</summary>
    public static DepthBuffer Resized(ref DepthBuffer? kept, int width, int height, bool forShadows)
    {
        if (kept is null || (kept.Width, kept.Height) != (width, height))
        {
            kept?.Dispose();
            kept = new DepthBuffer(width, height, forShadows);
        }

        return kept;
    }

    /// <summary>Takes over the depths of a framebuffer of the same size and kind, within those pixels.</summary>
    public void CopyFrom(uint framebuffer, Rect pixels)
    {
        var (left, bottom, right, top) = ((int)pixels.X, (int)pixels.Y, (int)pixels.Max.X, (int)pixels.Max.Y);
        Gl.Disable(GlCode.ScissorTest);
        Gl.BindFramebuffer(GlCode.ReadFramebuffer, framebuffer);
        Gl.BindFramebuffer(GlCode.DrawFramebuffer, Framebuffer);
        Gl.BlitFramebuffer(left, bottom, right, top, left, bottom, right, top, GlCode.DepthBufferBit, GlCode.Nearest);
    }

    public void Dispose()
    {
        Gl.Free(Gl.DeleteFramebuffers, Framebuffer);
        Gl.Free(Gl.DeleteTextures, Texture);
    }
}
