/*
 * Encodes a script table as tagged binary fields: numbers as varints or little-endian fixed bytes,
 * strings and nested records with their length in front. Write refuses unknown keys, then walks
 * the layout's fields; WriteField checks each value with a marshaller before WriteValue encodes
 * it. Values pass through the shared Lua stack, so each step pops what it has pushed.
 */
using System.Buffers;
using System.Buffers.Binary;
using Protocol;

namespace LuaLayer;

/// <summary>Turns a table into a record's bytes. A missing required field, a misspelt one and a value of the wrong kind are errors.</summary>
internal sealed class RecordWriter(LuaStack stack, int depth = 0)
{
    /// <summary>
    /// They only judge values here: WriteValue reads the stack itself and relies on their range
    /// checks for its casts.
    /// </summary>
    private static readonly IntegerMarshaller<int> Int32 = new();
    private static readonly IntegerMarshaller<uint> UInt32 = new();
    private static readonly IntegerMarshaller<long> Int64 = new();
    private static readonly RealMarshaller<double> Real = new();

    /// <summary>
    /// Never cleared, so a writer serves one Write: a second would append to the first record.
    /// </summary>
    private readonly ArrayBufferWriter<byte> _output = new();

    public ReadOnlySpan<byte> Write(RecordLayout layout, int table)
    {
        // A table that contains itself would recurse without end; the depth limit turns that into
        // an error.
        if (stack.TypeAt(table) != LuaType.Table || depth > LuaStack.DeepestNesting)
        {
            throw new ScriptException($"{layout.Name} takes a table that does not contain itself, got {stack.Describe(table)}");
        }

        // Comes first, so that a misspelt required field is reported by the name the script gave
        // it and not as missing.
        RefuseUnknownKeys(layout, table);
        foreach (var field in layout.Fields)
        {
            if (stack.PushField(table, field.Key) != LuaType.Nil)
            {
                WriteField(layout, field, stack.Top);
            }
            else if (field.Schema.Label == FieldLabel.Required)
            {
                throw new ScriptException($"{layout.Name} needs the field {field.Schema.Name}");
            }

            stack.Pop();
        }

        return _output.WrittenSpan;
    }

    private static Marshaller KindOf(FieldType type) => type switch
    {
        FieldType.Int32 => Int32,
        FieldType.UInt32 => UInt32,
        FieldType.Int64 or FieldType.Fixed64 or FieldType.SFixed64 => Int64,
        FieldType.Float or FieldType.Double => Real,
        FieldType.Bool => Marshallers.Boolean,
        FieldType.Record => Marshallers.LuaTable,
        _ => Marshallers.String,
    };

    private void RefuseUnknownKeys(RecordLayout layout, int table)
    {
        // The pop drops only the value, since lua_next goes on from the key. The table needs a
        // positive index, as the pushes shift negative ones.
        for (stack.PushNil(); LuaApi.lua_next(stack.Thread, table) != 0; stack.Pop())
        {
            string key = stack.ToText(-2) ?? stack.Describe(-2);
            if (!layout.Fields.Exists(field => field.Schema.Name == key))
            {
                throw new ScriptException($"{layout.Name} has no field {key}");
            }
        }
    }

    private void WriteField(RecordLayout layout, FieldLayout field, int index)
    {
        Check(layout, field, field.IsRepeated ? Marshallers.LuaTable : KindOf(field.Type), index);
        if (!field.IsRepeated)
        {
            WriteValue(field, index);
            return;
        }

        // Each item gets a tag of its own, and an empty table writes nothing. A nil item fails the
        // check.
        for (int position = 1; position <= stack.LengthOf(index); position++)
        {
            stack.PushItem(index, position);
            Check(layout, field, KindOf(field.Type), stack.Top);
            WriteValue(field, stack.Top);
            stack.Pop();
        }
    }

    private void Check(RecordLayout layout, FieldLayout field, Marshaller kind, int index)
    {
        if (!kind.Accepts(stack, index))
        {
            throw new ScriptException($"{layout.Name}.{field.Schema.Name} takes a {kind.Name}, got {stack.Describe(index)}");
        }
    }

    private void WriteValue(FieldLayout field, int index)
    {
        Varint((ulong)field.Schema.Tag << 3 | (uint)field.Wire);
        switch (field.Wire)
        {
            case WireType.Varint:
                // A negative integer is sign-extended to 64 bits, so -1 takes ten bytes.
                Varint(field.Type == FieldType.Bool ? Convert.ToUInt64(stack.ToBoolean(index)) : (ulong)stack.ToInt64(index));
                break;
            case WireType.EightBytes:
                Fixed(field.Type == FieldType.Double ? BitConverter.DoubleToInt64Bits(stack.ToNumber(index)) : stack.ToInt64(index), 8);
                break;
            case WireType.FourBytes:
                Fixed(BitConverter.SingleToInt32Bits((float)stack.ToNumber(index)), 4);
                break;
            default:
                // The length goes before the body, so a nested record is first finished in a
                // buffer of its own, one level deeper.
                var body = field.Record is { } record ? new RecordWriter(stack, depth + 1).Write(record, index) : stack.ToBytes(index);
                Varint((ulong)body.Length);
                _output.Write(body);
                break;
        }
    }

    private void Fixed(long bits, int size)
    {
        // Eight bytes are written but only the first size of them are kept; the next write covers
        // the rest.
        BinaryPrimitives.WriteInt64LittleEndian(_output.GetSpan(sizeof(long)), bits);
        _output.Advance(size);
    }

    private void Varint(ulong value)
    {
        // 300 goes out as AC 02: its low seven bits with the high bit set, then 300 >> 7 = 2.
        for (; value >= 0x80; value >>= 7)
        {
            Fixed((long)value | 0x80, 1);
        }

        Fixed((long)value, 1);
    }
}
