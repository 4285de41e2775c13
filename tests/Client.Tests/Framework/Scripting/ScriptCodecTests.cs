/*
 * Sends protobuf messages from the C# serializer through the script codec and back, and compares
 * what comes out. Bytes serializes a message, Through hands the bytes to a Lua function body that
 * finds them as "bytes" next to "codec", and Filled builds a message with values in its fields.
 * The tests use LuaManager.State directly and don't start the manager's entry script.
 */
using message;
using ProtoBuf;
using Protocol;

namespace Client.Tests.Framework;

public sealed class ScriptCodecTests : IDisposable
{
    private readonly TestClient _client = new TestClient().With(typeof(LuaManager));

    public void Dispose() => _client.Dispose();

    [Fact]
    public void An_id_beyond_a_double_comes_back_exactly()
    {
        // Equals 9 * 2^50 + 1, which lies above 2^53 = 8 * 2^50. Doubles of that size are 2 apart,
        // so an odd number that passed through a Lua number would lose its last 1.
        const ulong Id = (9UL << 50) + 1;
        var list = new S2C_GetCharacterList { characterInfo = { new() { characterGUID = Id, account = "a", characterName = "灯" } } };

        byte[] answer = Through(Bytes(list), """
            local chosen = codec.decode("S2C_GetCharacterList", bytes).characterInfo[1]
            return codec.encode("C2S_EnterGame", { characterGUID = chosen.characterGUID, characterName = chosen.characterName })
            """);

        var request = Serializer.Deserialize<C2S_EnterGame>(answer.AsSpan());
        Assert.Equal((Id, "灯"), (request.characterGUID, request.characterName));
    }

    [Fact]
    public void Every_message_passes_through_a_script_unchanged()
    {
        // Records without a code are not messages of their own. They are covered where a message
        // contains them, since Filled descends into its properties.
        foreach (var record in MessageCatalog.Schema.Records.Where(record => record.Code is not null))
        {
            byte[] sent = Bytes(Filled(MessageCatalog.TypeOf(record.Code!.Value)!));
            // Comparing bytes, not objects, also catches a field that is left out, repeated or
            // written in another order.
            Assert.Equal(sent, Through(sent, $"return codec.encode('{record.Name}', codec.decode('{record.Name}', bytes))"));
        }
    }

    /// <summary>
    /// The pcall returns a success flag and then either the value or the error text. select(2, ...)
    /// drops the flag, so one expected column serves for results and mistakes alike. 2^60 is
    /// refused because Lua computes it as a floating-point number, and the misspelt exitgame must
    /// be an error, not a field silently ignored.
    /// </summary>
    [Theory]
    [InlineData("codec.decode('C2S_UserLogout', '').exitGame", "True")]
    [InlineData("codec.decode('S2C_UserLogout', '\\120\\1\\16\\2').logoutReason", "2")]
    [InlineData("codec.decode('S2C_CharacterPetInfo', '\\18\\2\\5\\6').groupSlot[2]", "6")]
    [InlineData("codec.codes().C2S_EnterGame", "1544")]
    [InlineData("codec.decode('S2C_EnterGame', '\\10\\9')", "cut short")]
    [InlineData("codec.encode('C2S_EnterGame', {})", "needs the field characterGUID")]
    [InlineData("codec.encode('C2S_EnterGame', { characterGUID = 2^60 })", "takes a 64-bit integer")]
    [InlineData("codec.encode('C2S_UserLogout', { exitgame = false })", "has no field exitgame")]
    public void Defaults_unknown_fields_and_mistakes(string expression, string expected) => Assert.Contains(
        expected, $"{LuaManager.State!.DoString($"local codec = require 'codec' return select(2, pcall(function() return {expression} end))")}");

    private static byte[] Through(byte[] bytes, string body)
    {
        // The body becomes a function with a parameter, so arbitrary bytes reach the script
        // without being escaped into its source text.
        using var function = (LuaFunction)LuaManager.State!.DoString($"local codec = require 'codec' return function(bytes) {body} end")!;
        return function.Invoke(Marshallers.Bytes, [bytes])!;
    }

    private static byte[] Bytes(object message)
    {
        var stream = new MemoryStream();
        Serializer.NonGeneric.Serialize(stream, message);
        return stream.ToArray();
    }

    // No value is a default, which the classes would leave out and a script sends.
    private static object Filled(Type type)
    {
        if (type.IsPrimitive || type == typeof(string) || type == typeof(byte[]))
        {
            // The first sample of the requested type is taken, and a simple type without a sample
            // makes First throw. The 64-bit samples can't be held exactly by a double, so rounding
            // on the way shows up.
            object[] samples = [-7, 4_000_000_000u, long.MinValue + 1, ulong.MaxValue - 1, 1.5f, 0.1, true, "灯河", new byte[] { 0, 255 }];
            return samples.First(type.IsInstanceOfType);
        }

        object record = Activator.CreateInstance(type)!;
        // Nested message types are filled by recursion, which ends at the simple types, so a
        // message type must not contain itself.
        foreach (var property in type.GetProperties().Where(property => property.IsDefined(typeof(ProtoMemberAttribute), false)))
        {
            object? known = property.GetValue(record);
            // Lists are already created by the record and are added to in place; two entries test
            // repetition. A byte array is also an IList but has a fixed size, so it is assigned
            // below.
            if (known is System.Collections.IList list and not byte[])
            {
                list.Add(Filled(property.PropertyType.GenericTypeArguments[0]));
                list.Add(list[0]);
            }
            else
            {
                // A bool is flipped instead of sampled, since its default may be true: exitGame
                // starts as true and has to become false to be written at all.
                property.SetValue(record, known is bool flag ? !flag : Filled(property.PropertyType));
            }
        }

        return record;
    }
}
