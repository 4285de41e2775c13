namespace Engine.Rendering;

/// <summary>The ways to draw that are not a renderer on a node.</summary>
public static class Drawing
{
    /// <summary>A host or a test supplies one as a service; without that nothing is drawn.</summary>
    public static IGraphicsDevice Device => Services.Find<IGraphicsDevice>() ?? Services.Get<HeadlessDevice>();

    /// <summary>From now on every camera asks it for its quads. Sources are asked in the order of adding.</summary>
    public static void Add(IDrawSource source) => Services.Get<RenderWorld>().Sources.Add(source);

    public static void Remove(IDrawSource source) => Services.Get<RenderWorld>().Sources.Remove(source);

    /// <summary>Shows the mesh in this frame only, to every camera that draws the layer. The block is read when they draw.</summary>
    public static void DrawMesh(Mesh mesh, in Matrix4x4 matrix, Material material, int layer, PropertyBlock? block = null) =>
        Services.Get<RenderWorld>().Passing.Add((mesh, matrix, material, layer, block));

    /// <summary>Draws inside the call. Only for <see cref="IAfterRenderListener"/>s.</summary>
    public static void DrawNow(Mesh mesh, in Matrix4x4 matrix, Material material)
    {
        if (!Services.Get<RenderWorld>().IsAfterRender)
        {
            throw new InvalidOperationException("Immediate draws belong into a camera's after-render hook.");
        }

        Device.DrawNow(new DrawItem { Mesh = mesh, IndexCount = mesh.Indices.Length, Matrix = matrix, Material = material });
    }
}
