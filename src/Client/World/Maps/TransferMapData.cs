namespace Client.World;

/// <summary>The body of "Map"/"TransferMap". Line 0 asks for any line; (1, 1, 1) stands for no position and for no facing.</summary>
public sealed class TransferMapData(int copyMetaId, int line = 0, int copyInstanceID = 0, int waveId = 1)
{
    public TransferMapData(int copyMetaId, int line, int copyInstanceID, Vector3 position, Vector3? heading = null)
        : this(copyMetaId, line, copyInstanceID) => (Position, Heading) = (position, heading ?? Vector3.One);

    public int CopyMetaId { get; set; } = copyMetaId;

    public int Line { get; set; } = line;

    public int CopyInstanceId { get; set; } = copyInstanceID;

    public Vector3 Position { get; set; } = Vector3.One;

    /// <summary>A direction.</summary>
    public Vector3 Heading { get; set; } = Vector3.One;

    public int WaveId { get; set; } = waveId;
}
