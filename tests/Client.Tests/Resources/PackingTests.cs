/*
 * Pins the byte layout of records whose variables are declared at run time, and the frames in
 * which commands travel. Greeting and its nested Point records are sent plain and compressed, then
 * read back into a fresh Greeting.
 */
using VezuzaDadeDodido.Socket;

namespace Client.Tests.Resources;

public sealed class PackingTests
{
    [Fact]
    public void Variables_keep_their_exact_types_and_array_lengths()
    {
        var record = new myStruct();
        record.AddVariableValue<short>("small", 7);
        record.AddVariableValue("three", 3, new[] { 1, 2, 3 });
        record.AddVariable<long>("small");
        record.AddVariable<bool>("flag");
        record.AddVariable<string>("text");

        // A short and three ints make 2 + 3 * 4 = 14. The repeated name, the bool and the string
        // without a length add nothing.
        Assert.Equal(14, record.getstructsize);
        Assert.Equal((0, 7), (record.GetVariable<int>("small"), record.GetVariable<short>("small")));
        // The literal 8 is an int, and a short variable does not take it.
        Assert.False(record.SetVariable("small", 8));
        Assert.False(record.SetVariable("three", new[] { 1, 2, 3, 4 }));
        // A shorter array is accepted and the rest is filled with zeros, whereas four elements
        // were too many.
        Assert.True(record.SetVariable("three", new[] { 9 }));
        Assert.Equal([9, 0, 0], record.GetVariable<int[]>("three")!);
        Assert.Equal((false, true), (record.RemoveLastVariable("small"), record.RemoveLastVariable("three")));
        Assert.Equal(2, record.getstructsize);
    }

    [Fact]
    public void A_command_is_framed_to_eight_bytes_and_read_back_with_what_follows_it()
    {
        var sent = new Greeting { cmd = 0x0102 };
        sent.SetVariable("name", "灯河水");
        sent.GetVariable<Point[]>("points")![1].SetVariable<short>("x", -2);

        // The first byte, 0A, counts the ten bytes after the six-byte head: two of command, four
        // of name and two shorts, low byte first. The third character of the name does not fit
        // into four bytes and is cut.
        Assert.Equal("0A0000000000" + "0201" + "B5C6BAD3" + "0000FEFF", Convert.ToHexString(sent.GetSendData()!));
        byte[] compressed = sent.GetRarSendData()!;
        Assert.Equal(0x80, compressed[5]);
        Assert.Equal(sent.GetProcessData(), MsgProcess.DecomBytes(compressed[10..(10 + sent.packsize)]));

        var received = new Greeting();
        Assert.True(received.SetVariable([.. sent.GetProcessData()!, 5, 6]));
        Assert.Equal("灯河", received.GetVariable<string>("name"));
        Assert.Equal(-2, received.GetVariable<Point[]>("points")![1].GetVariable<short>("x"));
        Assert.Equal([5, 6], received.GetVariable<stZeroArray>("rest")!.btZeroArraryData);
    }

    private sealed class stZeroArray : myStruct;

    private sealed class Point : myStruct
    {
        public Point() => AddVariable<short>("x");
    }

    private sealed class Greeting : stCmdBase
    {
        public Greeting()
        {
            // The order of these calls is the order in the data. The last variable has no fixed
            // size and takes the bytes left over.
            AddVariable<string>("name", 4, boCheckString: true);
            AddVariable<Point>("points", 2);
            AddVariable<stZeroArray>("rest");
        }
    }
}
