namespace Engine.Rendering;

/// <summary>Simple meshes, one unit across and centred on the origin. Each call makes a new one.</summary>
public static class Shapes
{
    /// <summary>Upright, seen by one who looks along +z.</summary>
    public static Mesh Quad() => Grid("Quad", 1, 1, uv => (new Vector3(uv.X - 0.5f, uv.Y - 0.5f, 0), -Vector3.Forward));

    /// <summary>Flat on the ground, seen from above.</summary>
    public static Mesh Floor() => Grid("Floor", 1, 1, uv => (new Vector3(uv.X - 0.5f, 0, uv.Y - 0.5f), Vector3.Up));

    public static Mesh Sphere(int segments = 24, int rings = 12) => Grid("Sphere", segments, rings, uv =>
    {
        var normal = Quaternion.Euler(90 - uv.Y * 180, -uv.X * 360, 0) * Vector3.Forward;
        return (normal / 2, normal);
    });

    /// <summary>Upright and open at both ends, seen from inside.</summary>
    public static Mesh Tube(int sides = 24) => Grid("Tube", sides, 1, uv =>
    {
        var outwards = Quaternion.Euler(0, uv.X * 360, 0) * Vector3.Forward;
        return (outwards / 2 + Vector3.Up * (uv.Y - 0.5f), -outwards);
    });

    private static Mesh Grid(string name, int columns, int rows, Func<Vector2, (Vector3 Position, Vector3 Normal)> surface)
    {
        int stride = columns + 1;
        Vector2[] uvs = [.. Enumerable.Range(0, stride * (rows + 1)).Select(i => new Vector2(i % stride, i / stride) / new Vector2(columns, rows))];
        var cells = Enumerable.Range(0, columns * rows).Select(cell => cell / columns * stride + cell % columns);
        return new Mesh
        {
            Name = name,
            Uvs = uvs,
            Positions = [.. uvs.Select(uv => surface(uv).Position)],
            Normals = [.. uvs.Select(uv => surface(uv).Normal)],
            Indices = [.. cells.SelectMany(i => new[] { i, i + stride, i + stride + 1, i + stride + 1, i + 1, i })],
        };
    }
}
