namespace Engine.Rendering;

/// <summary>What turns draw lists into pixels: the window's OpenGL, or nothing.</summary>
public interface IGraphicsDevice
{
    /// <summary>Before the first camera.</summary>
    void BeginFrame();

    /// <summary>Clears the texture, and draws the casters into it in white.</summary>
    void DrawOutlines(DrawList casters, RenderTexture into);

    /// <summary>Draws for <see cref="DrawList.Camera"/>, with its shadows, sky and effects.</summary>
    void Draw(DrawList list);

    /// <summary>Draws at once, as seen by the camera that drew last.</summary>
    void DrawNow(in DrawItem item);

    /// <summary>After the last camera: lays a colour over the whole screen, by its opacity.</summary>
    void Cover(Color color);

    void Compile(Shader shader, uint keywordMask);

    /// <summary>Copies that area of the screen to the bottom left of the texture's pixels.</summary>
    void ReadScreen(Rect area, Texture into);
}

/// <summary>Draws nothing. Its screen reads as grey, since callers take black for a picture that is not ready yet.</summary>
public class HeadlessDevice : IGraphicsDevice
{
    public virtual void BeginFrame()
    {
    }

    public virtual void DrawOutlines(DrawList casters, RenderTexture into)
    {
    }

    public virtual void Draw(DrawList list)
    {
    }

    public virtual void DrawNow(in DrawItem item)
    {
    }

    public virtual void Cover(Color color)
    {
    }

    public virtual void Compile(Shader shader, uint keywordMask)
    {
    }

    public virtual void ReadScreen(Rect area, Texture into) => into.Fill(new Color(0.5f, 0.5f, 0.5f));
}
