using System.Buffers;

namespace Engine.Desktop.OpenGl;

/// <summary>Where shaders expect what.</summary>
internal enum VertexInput
{
    Position,
    Normal,
    Colour,
    Uv,
    RestPosition,
}

/// <summary>A vertex array with one buffer of its own, filled anew when its source's version has changed.</summary>
internal abstract unsafe class GpuGeometry : IDisposable
{
    public uint Array { get; } = Gl.New(Gl.GenVertexArrays);

    protected uint Buffer { get; set; } = Gl.New(Gl.GenBuffers);

    protected int? Version { get; set; }

    /// <summary>
    /// Binds the vertex array. Returns where the item's indices begin, in bytes, and how many of them are to be drawn:
    /// with a <paramref name="sieve"/> that may be fewer than it has.
    /// </summary>
    public virtual (int Offset, int Count) Bind(in DrawItem item, in TriangleSieve? sieve)
    {
        Gl.BindVertexArray(Array);
        return (item.FirstIndex * sizeof(int), item.IndexCount);
    }

    public virtual void Dispose()
    {
        Gl.Free(Gl.DeleteVertexArrays, Array);
        Gl.Free(Gl.DeleteBuffers, Buffer);
    }

    /// <summary>Whole numbers arrive in the shader as shares of their range.</summary>
    protected static void Point(VertexInput input, int count, int type, int stride, int offset)
    {
        Gl.EnableVertexAttribArray((int)input);
        Gl.VertexAttribPointer((int)input, count, type, type == GlCode.Float ? 0 : 1, stride, offset);
    }
}

internal sealed unsafe class GpuMesh(Mesh mesh, SiftedIndices sifted) : GpuGeometry
{
    private readonly uint _indices = Gl.New(Gl.GenBuffers);

    public GpuMesh Refresh()
    {
        if (Version == mesh.Version)
        {
            return this;
        }

        Version = mesh.Version;
        var vertices = ArrayPool<Packed>.Shared.Rent(mesh.VertexCount);
        for (int i = 0; i < mesh.VertexCount; i++)
        {
            vertices[i] = Pack(i);
        }

        Gl.BindVertexArray(Array);
        Gl.Upload<Packed>(GlCode.ArrayBuffer, Buffer, vertices.AsSpan(0, mesh.VertexCount), GlCode.StaticDraw);
        Gl.Upload<int>(GlCode.ElementArrayBuffer, _indices, mesh.Indices, GlCode.StaticDraw);
        ArrayPool<Packed>.Shared.Return(vertices);
        Attach();
        return this;
    }

    public override (int Offset, int Count) Bind(in DrawItem item, in TriangleSieve? sieve)
    {
        var all = base.Bind(item, sieve);
        if (sieve is not null)
        {
            return (0, sifted.Fill(item, sieve.Value));
        }

        Gl.BindBuffer(GlCode.ElementArrayBuffer, _indices);
        return all;
    }

    /// <summary>Points the bound vertex array at this mesh's buffers.</summary>
    public void Attach()
    {
        Gl.BindBuffer(GlCode.ArrayBuffer, Buffer);
        Gl.BindBuffer(GlCode.ElementArrayBuffer, _indices);
        Point(VertexInput.Position, 3, GlCode.Float, sizeof(Packed), 0);
        Point(VertexInput.RestPosition, 3, GlCode.Float, sizeof(Packed), 0);
        Point(VertexInput.Normal, 4, GlCode.Byte, sizeof(Packed), 12);
        Point(VertexInput.Colour, 4, GlCode.UnsignedShort, sizeof(Packed), 16);
        Point(VertexInput.Uv, 2, GlCode.Float, sizeof(Packed), 24);
    }

    public override void Dispose()
    {
        base.Dispose();
        Gl.Free(Gl.DeleteBuffers, _indices);
    }

    private Packed Pack(int i)
    {
        var n = Vector3.Round((i < mesh.Normals.Length ? mesh.Normals[i] : Vector3.Up) * sbyte.MaxValue);
        var c = Vector4.Round(Vector4.Clamp(i < mesh.Colors.Length ? mesh.Colors[i] : Vector4.One, Vector4.Zero, Vector4.One) * ushort.MaxValue);
        var uv = i < mesh.Uvs.Length ? mesh.Uvs[i] : default;
        return new(mesh.Positions[i], (sbyte)n.X, (sbyte)n.Y, (sbyte)n.Z, 0, (ushort)c.X, (ushort)c.Y, (ushort)c.Z, (ushort)c.W, uv);
    }

    // Linear colours need 16 bits: with 8, dark ones fall into steps.
    private readonly record struct Packed(Vector3 Position, sbyte X, sbyte Y, sbyte Z, sbyte W, ushort R, ushort G, ushort B, ushort A, Vector2 Uv);
}
