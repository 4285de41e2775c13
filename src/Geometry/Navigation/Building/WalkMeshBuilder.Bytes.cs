/*
 * Writes a builder's settings and points to a byte array and reads them back. ToBytes puts three
 * floats first, then the ground corners and each obstacle, every list led by its count; FromBytes
 * must read in that same order. SteepestSlope is left out, as AddGround has already applied it to
 * the stored corners.
 */
using System.Runtime.InteropServices;

namespace Geometry;

// What has been added travels as bytes, so that a server without scenes builds the very mesh that the client does.
public sealed partial class WalkMeshBuilder
{
    public static WalkMeshBuilder FromBytes(byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        var builder = new WalkMeshBuilder
        {
            AgentRadius = reader.ReadSingle(),
            AgentHeight = reader.ReadSingle(),
            HighestStep = reader.ReadSingle(),
        };
        builder._groundCorners.AddRange(ReadPoints(reader));
        // The number of obstacles is not stored: they run to the end of the bytes.
        while (reader.BaseStream.Position < bytes.Length)
        {
            builder._obstacles.Add(ReadPoints(reader));
        }

        return builder;
    }

    public byte[] ToBytes()
    {
        using var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        writer.Write(AgentRadius);
        writer.Write(AgentHeight);
        writer.Write(HighestStep);
        foreach (var points in _obstacles.Prepend([.. _groundCorners]))
        {
            writer.Write(points.Length);
            writer.Write(MemoryMarshal.AsBytes(points.AsSpan()));
        }

        return bytes.ToArray();
    }

    private static Vector3[] ReadPoints(BinaryReader reader)
    {
        var points = new Vector3[reader.ReadInt32()];
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(points.AsSpan()));
        return points;
    }
}
