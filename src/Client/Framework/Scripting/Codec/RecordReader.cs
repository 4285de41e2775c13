/*
 * Reads the Protocol Buffers wire format straight into Lua tables. Push lays down a table of
 * defaults, then takes header after header and overwrites or extends the fields they name, until
 * no bytes are left. Nested records and packed lists get a reader of their own over just their
 * bytes, on the same Lua stack. Malformed input throws a ScriptException.
 */
using System.Buffers.Binary;

namespace LuaLayer;

/// <summary>Turns a record's bytes into a table. Unknown fields are skipped, absent ones get their defaults, lists are never nil.</summary>
internal ref struct RecordReader(LuaStack stack, ReadOnlySpan<byte> bytes, int depth = 0)
{
    /// <summary>
    /// What is still unread. Only Take moves it on, so whatever is read or skipped goes through
    /// there.
    /// </summary>
    private ReadOnlySpan<byte> _rest = bytes;

    public void Push(RecordLayout layout)
    {
        if (depth > LuaStack.DeepestNesting)
        {
            throw new ScriptException($"{layout.Name} is nested too deeply");
        }

        int table = PushDefaults(layout);
        while (!_rest.IsEmpty)
        {
            ulong header = Varint();
            // The low three bits give the wire type and the rest the tag: a header of 18 is tag 2,
            // Counted.
            var wire = (WireType)(header & 7);
            if (layout.FieldAt(header >> 3) is { } field)
            {
                ReadField(table, field, wire);
            }
            else
            {
                // The value is dropped; reading it is what moves past the unknown field.
                _ = wire == WireType.Varint ? Varint() : (ulong)Body(wire).Length;
            }
        }
    }

    private readonly int PushDefaults(RecordLayout layout)
    {
        int table = stack.PushTable(fields: layout.Fields.Count);
        foreach (var field in layout.Fields)
        {
            stack.PushBytes(field.Key);
            if (field.IsRepeated)
            {
                stack.PushTable();
            }
            else
            {
                // A record's default is nil, so its key stays absent until the field is sent.
                stack.Push(field.Default);
            }

            stack.SetField(table);
        }

        return table;
    }

    private void ReadField(int table, FieldLayout field, WireType wire)
    {
        // A repeated field may also come packed, as one counted block of values without headers.
        if (wire != field.Wire && !(field.IsRepeated && wire == WireType.Counted))
        {
            throw new ScriptException($"{field.Schema.Name} has come in a form that is not its type's");
        }

        if (!field.IsRepeated)
        {
            // Setting the key again replaces the value, so the last of several wins; records sent
            // twice are not merged.
            stack.PushBytes(field.Key);
            PushValue(field);
            stack.SetField(table);
            return;
        }

        stack.PushField(table, field.Key);
        if (wire == field.Wire)
        {
            Append(field);
        }
        else
        {
            // Body has already moved this reader past the whole block. Records never come this
            // way, as their own wire type is Counted, so the new reader's depth of 0 does no harm.
            for (var packed = new RecordReader(stack, Body(wire)); !packed._rest.IsEmpty;)
            {
                packed.Append(field);
            }
        }

        // The list is the same table that the record holds, so it needs no storing back.
        stack.Pop();
    }

    /// <summary>
    /// Expects the list on top of the stack. Lua counts from 1, so the first value of an empty list
    /// goes to position 1.
    /// </summary>
    private void Append(FieldLayout field)
    {
        int list = stack.Top;
        PushValue(field);
        stack.SetItem(list, stack.LengthOf(list) + 1);
    }

    /// <summary>
    /// Consumes one value and pushes exactly one, which callers then store.
    /// </summary>
    private void PushValue(FieldLayout field)
    {
        ulong number = field.Wire == WireType.Varint ? Varint() : 0;
        var body = field.Wire == WireType.Varint ? default : Body(field.Wire);
        switch (field.Type)
        {
            case FieldType.Bool:
                stack.PushBoolean(number != 0);
                break;
            case FieldType.Int32 or FieldType.UInt32:
                // The casts keep the low 32 bits: a varint with all 64 bits set becomes -1 as
                // Int32 and 4294967295 as UInt32.
                stack.PushNumber(field.Type == FieldType.Int32 ? (int)number : (uint)number);
                break;
            case FieldType.Int64 or FieldType.SFixed64:
                // An empty body means Int64, which came as a varint; SFixed64 has its eight bytes
                // here, or Take would have thrown.
                stack.PushInt64(body.IsEmpty ? (long)number : BinaryPrimitives.ReadInt64LittleEndian(body));
                break;
            case FieldType.Fixed64:
                stack.PushUInt64(BinaryPrimitives.ReadUInt64LittleEndian(body));
                break;
            case FieldType.Float:
                stack.PushNumber(BinaryPrimitives.ReadSingleLittleEndian(body));
                break;
            case FieldType.Double:
                stack.PushNumber(BinaryPrimitives.ReadDoubleLittleEndian(body));
                break;
            case FieldType.Record:
                new RecordReader(stack, body, depth + 1).Push(field.Record!);
                break;
            default:
                stack.PushBytes(body);
                break;
        }
    }

    /// <summary>
    /// Callers read varints themselves, since one has no length to know beforehand; here it would
    /// count as unknown.
    /// </summary>
    private ReadOnlySpan<byte> Body(WireType wire) => Take(wire switch
    {
        WireType.EightBytes => 8,
        WireType.FourBytes => 4,
        WireType.Counted => Varint(),
        _ => throw new ScriptException($"the message holds the unknown wire type {(int)wire}"),
    });

    /// <summary>
    /// Seven bits a byte, lowest first, with the high bit set while more follow: AC 02 is 44 + (2
    /// &lt;&lt; 7) = 300. The tenth byte is the last allowed.
    /// </summary>
    private ulong Varint()
    {
        ulong value = 0;
        for (int shift = 0; shift < 64; shift += 7)
        {
            byte part = Take(1)[0];
            value |= (ulong)(part & 0x7F) << shift;
            if (part < 0x80)
            {
                return value;
            }
        }

        throw new ScriptException("the message holds a number without end");
    }

    private ReadOnlySpan<byte> Take(ulong count)
    {
        // Compared as ulong, so a huge length can't turn negative in the cast to int and slip
        // through.
        var taken = count <= (ulong)_rest.Length ? _rest[..(int)count] : throw new ScriptException("the message is cut short");
        _rest = _rest[taken.Length..];
        return taken;
    }
}
