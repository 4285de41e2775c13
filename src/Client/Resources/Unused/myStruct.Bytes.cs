namespace VezuzaDadeDodido.Socket;

public partial class myStruct
{
    /// <summary>What followed the record in the bytes from which it was last read.</summary>
    public byte[] btZeroArraryData { get; private set; } = [];

    // By its class name, a nested record declares that it takes all remaining bytes.
    private bool IsOpenEnded => GetType().Name.Contains("stZeroArray");

    public byte[] GetStructBytes()
    {
        var bytes = new byte[getstructsize];
        foreach (var variable in m_structdic.Values)
        {
            byte[] value = VariableInfo.ToBytes(variable.ObjValue);
            value.AsSpan(0, Math.Min(value.Length, variable.nBytesLength)).CopyTo(bytes.AsSpan(variable.nOffSet));
        }

        return bytes;
    }

    /// <summary>Reads all variables. False, and nothing changes, when the bytes are too few.</summary>
    public bool SetVariable(byte[] bytes)
    {
        if (bytes.Length < getstructsize)
        {
            return false;
        }

        foreach (var variable in m_structdic.Values)
        {
            if (variable.ObjValue is myStruct { IsOpenEnded: true } rest)
            {
                rest.SetVariable(bytes[variable.nOffSet..]);
                break;
            }

            variable.Read(bytes[variable.nOffSet..(variable.nOffSet + variable.nBytesLength)]);
        }

        btZeroArraryData = bytes[getstructsize..];
        return true;
    }
}
