namespace Net.Message;

/// <summary>
/// A developer's tool: appends every sent packet to a file, as milliseconds since the last one, length (both 32 bits,
/// little-endian) and bytes. The file holds passwords and session keys, so it cannot be enabled outside development.
/// </summary>
public sealed class NetMsgRecorder : Singleton<NetMsgRecorder>, IDisposable
{
    public const string RECORD_FILE_NAME = "./records.nmr";

    private BinaryWriter? _writer;

    public bool MsgRecordEnabled
    {
        get => _writer is not null;
        set
        {
            _writer?.Dispose();
            _writer = null;
            if (value && Application.IsDevelopment)
            {
                Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(FilePath))!);
                _writer = new BinaryWriter(new FileStream(FilePath, FileMode.Append, FileAccess.Write, FileShare.Read));
            }
        }
    }

    /// <summary>Set when the player first enters a scene.</summary>
    public bool MsgRecordStart { get; set; }

    /// <summary>On the server clock; 0 before the first record.</summary>
    public long LastMsgRecordTime { get; set; }

    internal string FilePath { get; set; } = RECORD_FILE_NAME;

    public void WriteData(byte[] data)
    {
        if (_writer is null)
        {
            return;
        }

        long now = ServerDateTime.GetTimeMillis();
        _writer.Write(LastMsgRecordTime == 0 ? 0 : unchecked((int)(now - LastMsgRecordTime)));
        _writer.Write(data.Length);
        _writer.Write(data);
        _writer.Flush();
        LastMsgRecordTime = now;
    }

    public void Dispose() => MsgRecordEnabled = false;

    internal void RecordIfStarted(byte[] packet)
    {
        if (MsgRecordStart)
        {
            WriteData(packet);
        }
    }
}
