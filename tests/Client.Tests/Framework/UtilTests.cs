/*
 * Checks the helpers that scripts call for conversions, paths, node search and clicks. The Lua
 * state that TestClient sets up runs the expressions, while the path and search tests call Util
 * directly. Each test gets its own client, which Dispose tears down.
 */
using Engine.Platform;

namespace Client.Tests.Framework;

public sealed class UtilTests : IDisposable
{
    private readonly TestClient _client = new TestClient().With(typeof(LuaManager));

    public void Dispose() => _client.Dispose();

    /// <summary>
    /// Halves round to the even neighbour (2.5 gives 2, 3.5 gives 4), and a server id is what
    /// stands from bit 50 upward, so 2^50 gives 1 and -1 gives fourteen set bits, 16383. The Long
    /// case is 2^53 + 1, which a double would round.
    /// </summary>
    [Theory]
    [InlineData("Util.Uid 'a_b_c' .. Util.Uid 'abc'", "cabc")]
    [InlineData("Util.Int(2.5) .. Util.Int(3.5) .. Util.Int '12'", "2412")]
    [InlineData("('%.4f'):format(Util.Float(3.14159))", "3.1400")]
    [InlineData("Util.Long '9007199254740993'", "9007199254740993")]
    [InlineData("Util.GetServerIDByGUID(2^50) .. ' ' .. Util.GetServerIDByGUID '-1'", "1 16383")]
    [InlineData("Util.md5 'a'", "0cc175b9c0f1b6a831c399e269772661")]
    public void Scripts_get_their_values_converted(string expression, string expected) =>
        Assert.Equal(expected, $"{LuaManager.State!.DoString("return " + expression)}");

    [Fact]
    public void The_writable_folder_is_never_a_relative_one()
    {
        Assert.Equal(Folders.Persistent + "/telvan/", Util.PersistentDataPath);
        Device.Current.IsMobile = false;
        Assert.True(Path.IsPathFullyQualified(Util.PersistentDataPath));
    }

    [Fact]
    public void A_later_find_by_name_replaces_an_earlier_one()
    {
        var root = new Node("Root");
        // The expected match hangs under First, although another Gem is added under Last
        // afterwards.
        var later = new Node("Gem", new Node("First", root));
        _ = new Node("Gem", new Node("Last", root));
        Transform? found = null;

        Util.FindChildByName("Gem", root.Transform, ref found);

        Assert.Same(later.Transform, found);
    }

    [Fact]
    public void Click_handlers_add_up_until_they_are_cleared()
    {
        var node = (Node)LuaManager.State!.DoString("""
            local node = Node "Lamp"
            Util.AddClick(node, function(go, n) print(go.Name .. n) end, 1)
            Util.AddClick(node, function(go, n) print(go.Name .. n) end, 2)
            return node
            """)!;
        var listener = EventTriggerListener.GetListener(node);

        // Invoked before the clearing, since ClearClick leaves the delegate null.
        listener.onPointerClick!(node, null!);
        Util.ClearClick(node);

        Assert.Equal(["Lamp1", "Lamp2"], _client.Log.TakeLast(2));
        Assert.Null(listener.onPointerClick);
    }
}
