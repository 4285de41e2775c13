using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>A graphic's quads. The corners of each run top left, top right, bottom right, bottom left.</summary>
public sealed class UiMesh
{
    public const int StreamVerticesPerQuad = 6;

    private readonly List<Vertex> _vertices = [];

    public int QuadCount => _vertices.Count / 4;

    /// <summary>Four for each quad, to be changed in place.</summary>
    public Span<Vertex> Vertices => CollectionsMarshal.AsSpan(_vertices);

    public void Clear() => _vertices.Clear();

    public void Add(params ReadOnlySpan<Vertex> corners) => _vertices.AddRange(corners);

    public void AddQuad(Rect area, Rect uv, uint color) => Add(
        new Vertex(new(area.X, area.Max.Y, 0), new(uv.X, uv.Max.Y), color),
        new Vertex(new(area.Max, 0), uv.Max, color),
        new Vertex(new(area.Max.X, area.Y, 0), new(uv.Max.X, uv.Y), color),
        new Vertex(new(area.Min, 0), uv.Min, color));

    /// <summary>Only what lies inside <paramref name="window"/>; there is a quad even if that is nothing.</summary>
    public void AddQuad(Rect area, Rect uv, uint color, Rect window)
    {
        var seen = area.Intersect(window);
        var scale = area is { Width: > 0, Height: > 0 } ? uv.Size / area.Size : Vector2.Zero;
        AddQuad(seen, Rect.FromCorners(uv.Min + (seen.Min - area.Min) * scale, uv.Min + (seen.Max - area.Min) * scale), color);
    }

    /// <summary>Appends the triangles to <paramref name="stream"/>: of each quad the corners 0, 1, 2, 2, 3, 0.</summary>
    public void ReadStream(List<Vertex> stream)
    {
        for (var rest = Vertices; !rest.IsEmpty; rest = rest[4..])
        {
            stream.AddRange([rest[0], rest[1], rest[2], rest[2], rest[3], rest[0]]);
        }
    }

    /// <summary>Adds the quads of a stream in the form that <see cref="ReadStream"/> gives.</summary>
    public void AddStream(List<Vertex> stream)
    {
        for (var rest = CollectionsMarshal.AsSpan(stream); rest.Length >= StreamVerticesPerQuad; rest = rest[StreamVerticesPerQuad..])
        {
            Add(rest[0], rest[1], rest[2], rest[4]);
        }
    }
}
