using System.Runtime.InteropServices;

namespace VezuzaDadeDodido.Socket;

/// <summary>One variable of a <see cref="myStruct"/>: a number, a text, a nested record, or an array of numbers or records.</summary>
public sealed class VariableInfo(int offset, int length, object value)
{
    public readonly int nOffSet = offset;
    public readonly int nBytesLength = length;
    public object ObjValue = value;

    /// <summary>Null for what has no fixed layout: texts, flags, characters, and classes that are no records.</summary>
    internal static int? SizeOf(object? value) => value switch
    {
        myStruct record => record.getstructsize,
        Array items => items.Cast<object?>().Aggregate((int?)0, (sum, item) => item is Array ? null : sum + SizeOf(item)),
        not (null or bool or char) when value.GetType().IsPrimitive => Marshal.SizeOf(value),
        _ => null,
    };

    /// <summary>Numbers as they lie in memory. What is too long for its place is cut.</summary>
    internal static byte[] ToBytes(object value) => value switch
    {
        string text => MsgProcess.StringToBytes(text),
        myStruct record => record.GetStructBytes(),
        myStruct[] records => [.. records.SelectMany(record => record.GetStructBytes())],
        Array numbers => BytesOf(numbers).ToArray(),
        _ => BytesOf(ArrayOf(value)).ToArray(),
    };

    internal void Read(byte[] bytes)
    {
        switch (ObjValue)
        {
            case string:
                ObjValue = MsgProcess.BytesToString(bytes);
                break;
            case myStruct record:
                record.SetVariable(bytes);
                break;
            case myStruct[] records:
                ReadEach(records, bytes);
                break;
            case Array numbers:
                bytes.CopyTo(BytesOf(numbers));
                break;
            default:
                var one = ArrayOf(ObjValue);
                bytes.CopyTo(BytesOf(one));
                ObjValue = one.GetValue(0)!;
                break;
        }
    }

    private static void ReadEach(myStruct[] records, ReadOnlySpan<byte> bytes)
    {
        foreach (var record in records)
        {
            if (bytes.Length >= record.getstructsize)
            {
                record.SetVariable(bytes[..record.getstructsize].ToArray());
                bytes = bytes[record.getstructsize..];
            }
        }
    }

    private static Array ArrayOf(object number)
    {
        var one = Array.CreateInstance(number.GetType(), 1);
        one.SetValue(number, 0);
        return one;
    }

    private static Span<byte> BytesOf(Array numbers) =>
        MemoryMarshal.CreateSpan(ref MemoryMarshal.GetArrayDataReference(numbers), Buffer.ByteLength(numbers));
}
