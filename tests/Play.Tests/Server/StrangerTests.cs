/*
 * Checks the limits on links, logins and names that keep strangers from crowding out players. The
 * first two tests go through real connections to the fixture's server; the others call the hash
 * queue, the socket link, the login attempts and the name check directly. Caller stands in for a
 * link where only its address and its being gone matter.
 */
using System.Net;
using System.Net.Sockets;
using message;
using Protocol;
using Server;

namespace Play.Tests.Servers;

/// <summary>A link that has not logged in gets little of everything.</summary>
public sealed class StrangerTests : ServerFixture
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task One_that_streams_unknown_packets_or_unkeyed_pings_is_closed(bool isKeyed)
    {
        var stranger = await DialGatewayAsync(switchKeyOn: isKeyed);
        // A keyed link sends a body of an unknown packet; an unkeyed one sends a proper ping,
        // which is at fault only for want of the key.
        byte[] body = isKeyed ? [0x70, 0x70] : Broadcaster.Encode(new C2S_Ping());
        try
        {
            // The server may close the link midway, and then sending throws; that counts as
            // success just as well.
            for (int i = 0; i < 1000; i++)
            {
                stranger.SendBody(body);
            }
        }
        catch (SocketException)
        {
            // It has been closed already.
        }

        Assert.True(await stranger.IsClosedByServerAsync());
    }

    [Fact]
    public async Task Idle_links_make_room_for_newcomers_and_never_push_a_player_out()
    {
        var (player, _) = await EnterGameAsync("ann");
        var first = await DialGatewayAsync();
        // Enough idle links to push out the oldest. A newcomer can still log in and create a
        // character, and the player who was there before them all still gets an answer.
        for (int i = 0; i < 400; i++)
        {
            await DialGatewayAsync();
        }

        Assert.True(await first.IsClosedByServerAsync());
        Assert.Null((await (await LogInAsync("bo")).CreateAsync("Bo")).error);
        player.Wants = code => code == MessageCatalog.CodeOf(typeof(S2C_Pong));
        player.Send(new C2S_Ping());
        while (await player.NextAsync<object>() is not S2C_Pong)
        {
        }
    }

    [Fact]
    public async Task In_a_rush_of_logins_addresses_take_turns_the_newest_goes_first_and_the_gone_get_no_hash()
    {
        var queue = new HashQueue(Server.Lobby, mostAtOnce: 1);
        using var gate = new ManualResetEventSlim();
        List<string> hashed = [];
        Task[] logins = [];
        // Queued in one go on the lobby, while the closed gate holds up the first hash, so the
        // others have to wait and be put in order.
        await Server.Lobby.RunAsync(() =>
        {
            logins = [Log("first", 1), Log("old", 1), Log("new", 1), Log("gone", 1, isGone: true), Log("other", 2)];
        });

        gate.Set();
        await Task.WhenAll(logins);
        // "first" is already under way. Then it is the turn of address 2 with "other", and address
        // 1 goes on with its newest, "new" before "old". "gone" is never hashed.
        Assert.Equal(["first", "other", "new", "old"], hashed);

        Task Log(string name, byte address, bool isGone = false) => queue.RunAsync(new Caller(Server, new([10, 0, 0, address]), isGone), () =>
        {
            gate.Wait();
            hashed.Add(name);
            return name;
        });
    }

    [Fact]
    public async Task A_link_that_its_peer_has_closed_is_known_to_be_gone_before_anything_is_read()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        using var peer = new TcpClient();
        await peer.ConnectAsync((IPEndPoint)listener.LocalEndpoint);
        using var socket = await listener.AcceptSocketAsync();
        var link = new SocketLink(socket, Server);
        Assert.False(link.IsGone);

        peer.Close();
        // Waits until the close has reached this side, without reading from the socket.
        socket.Poll(HeadlessHost.Patience, SelectMode.SelectRead);

        Assert.True(link.IsGone);
    }

    [Fact]
    public void Guesses_lock_out_the_addresses_that_guess_and_never_the_one_that_the_owner_came_from()
    {
        var (attempts, now, owner) = (new LoginAttempts(), Clock.GetUtcNow(), IPAddress.Loopback);
        attempts.NoteSuccess(owner);
        int Guesses(int address) => Enumerable.Range(0, 20).Count(_ => attempts.TryBegin(new([10, 0, 0, (byte)address]), now));

        Assert.Equal([5, 5], new[] { Guesses(1), Guesses(2) });
        // Five tries for each address would make 500 here, but the addresses share a limit as
        // well: 10 were let through above and 40 are now, 50 in all. The owner's address, known
        // from its success, is still let in.
        Assert.Equal(40, Enumerable.Range(3, 100).Sum(Guesses));
        Assert.True(attempts.TryBegin(owner, now));
    }

    /// <summary>
    /// Refused are an accent as a separate character, fillers that look blank, invisible marks,
    /// full-width letters, a double space and a name of dots alone.
    /// </summary>
    [Theory]
    [InlineData("Amélie", true)]
    [InlineData("灯河 2", true)]
    [InlineData("Ame\u0301lie", false)]
    [InlineData("\u3164", false)]
    [InlineData("\u2800", false)]
    [InlineData("Mei\uFE0F", false)]
    [InlineData("M\u034Fei", false)]
    [InlineData("Ｍｅｉ", false)]
    [InlineData("Mei  Li", false)]
    [InlineData("...", false)]
    public void A_name_can_be_neither_blank_nor_a_twin_of_anothers(string name, bool isAllowed) =>
        Assert.Equal(isAllowed, Names.CheckCharacterName(name) == ErrorId.None);

    private sealed class Caller(LocalServer server, IPAddress address, bool isGone) : Link(server)
    {
        public override IPAddress LocalAddress => IPAddress.Loopback;

        public override IPAddress RemoteAddress => address;

        public override bool IsGone => isGone;

        public override void Send(object record)
        {
        }

        public override void SendBodies(ReadOnlySpan<byte[]> bodies)
        {
        }

        public override void Close()
        {
        }
    }
}
