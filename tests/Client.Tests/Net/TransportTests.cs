/*
 * Runs the client's network stack against a real loopback socket that plays the server. Connect
 * links the two and returns the server's end, on which a test sends raw packets or reads what the
 * client sent. Received messages wait in NetMessageQueue until a host step hands them to models
 * and scripts, so tests wait for the queue or the host before they assert. The last tests cover
 * address mapping, datagrams and the packet recorder.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Client.Net;
using message;
using Message;
using Net.Message;
using SimpleNetwork;
using static Client.Tests.Net.TestCodec;

namespace Client.Tests.Net;

/// <summary>The connection proxy and the network manager against a bare socket.</summary>
public sealed class TransportTests : IDisposable
{
    private readonly TestClient _client = new TestClient().With(
        typeof(NetProxy), typeof(UDPNetProxy), typeof(LuaManager), typeof(NetworkManager), typeof(GameStateManager));

    /// <summary>
    /// Port 0 lets the system choose a free port, which can be read once the listener has started.
    /// </summary>
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly List<Socket> _peers = [];
    /// <summary>
    /// Volatile, so that the polling in Connect sees the write from whichever thread raises the
    /// event.
    /// </summary>
    private volatile bool _isAnnounced;

    public TransportTests()
    {
        _listener.Start();
        Link.onServerConnected += (_, _) => _isAnnounced = true;
    }

    private static NetProxy Link => ProxyUtil.NetProxy!;

    private static NetMessage Roster => new(MessageCode.C2S_GetCharacterList, new C2S_GetCharacterList());

    private int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    public void Dispose()
    {
        // Before its peers: their end it would log on another thread, perhaps into the next test.
        _client.Dispose();
        _peers.ForEach(peer => peer.Dispose());
        _listener.Dispose();
    }

    [Fact]
    public void Messages_go_to_the_first_model_that_claimed_them_and_then_to_the_scripts_even_if_it_fails()
    {
        // Announces the error text that this test provokes on purpose.
        Faults.Expect("First got");
        // The script notes the code and body length of each message, in the order it hears them.
        LuaManager.State!.DoString("""
            heard = ""
            Network = { HandleMessage = function(code, buffer) heard = heard .. code .. ":" .. #buffer:ReadBuffer() .. " " end }
            """);
        // Both claim the same code. The second would leave its own name among the problems if it
        // were asked.
        _client.Facade.RegisterProxy(new FailingModel("First"));
        _client.Facade.RegisterProxy(new FailingModel("Second"));
        var peer = Connect();

        peer.Send([.. Frame(Hex("06 21 08 07")), .. Frame(Hex("06 1D")), .. Frame(Hex("06 24")), .. Frame(Hex("06 21 08 09"))]);
        // Four packets are sent but three are queued: 06 1D, code 1565, reaches neither the queue
        // nor the scripts.
        Assert.True(SpinWait.SpinUntil(() => NetMessageQueue.Instance.Count == 3, HeadlessHost.Patience));
        _client.Host.Step();

        Assert.Equal("1569:2 1572:0 1569:2 ", LuaManager.State.DoString("return heard"));
        // The model runs before the scripts for each message: at the first one nothing had been
        // heard, at the second two entries. Its exception doesn't keep the message from the
        // scripts.
        Assert.Collection(
            _client.Host.Problems,
            problem => Assert.Contains("First got 7 after \"\"", problem),
            problem => Assert.Contains("First got 9 after \"1569:2 1572:0 \"", problem));
    }

    [Fact]
    public void What_a_script_sends_arrives_as_it_was_encoded_and_in_order_however_slowly_the_peer_reads()
    {
        var peer = Connect();
        var noise = new Random(1);
        List<byte> expected = [];
        for (int i = 0; i < 200; i++)
        {
            // Long and short records alternate, some three million bytes in all, and the peer
            // starts reading after the last was sent. Each stays below the size that is
            // compressed, so Frame gives the expected bytes.
            byte[] record = noise.GetItems<byte>([1, 2, 3], i % 2 == 0 ? 30_000 : 3);
            var buffer = new ByteBuffer();
            buffer.WriteBuffer(record);
            ManagerUtil.NetworkManager!.SendMessage(7, buffer);
            expected.AddRange(Frame([0, 7, .. record]));
        }

        Assert.True(expected.SequenceEqual(Read(peer, expected.Count)));
    }

    [Fact]
    public void A_new_connection_starts_without_the_key_the_bytes_or_the_messages_of_the_old_one()
    {
        for (int i = 0; i < 50; i++)
        {
            var old = Connect();
            old.Send(Frame(Hex("06 1E")));
            // The message must be in the queue before the key is enabled, or it would be read with
            // that key.
            Assert.True(SpinWait.SpinUntil(() => NetMessageQueue.Instance.Count == 1, HeadlessHost.Patience));
            Link.EnableCrypt(77);
            // Announces 65,535 bytes and sends three, which leaves an unfinished packet in the
            // receive buffer.
            old.Send(Hex("00 00 FF FF 01 02 03"));

            var peer = Connect();
            peer.Send(Frame(Hex("06 24")));
            Assert.True(SpinWait.SpinUntil(() => NetMessageQueue.Instance.Count == 1, HeadlessHost.Patience));
            // Any leftover would show: the old message would come out first, and an old key or old
            // bytes would spoil this packet.
            Assert.Equal(1572, NetMessageQueue.Instance.DeQueue().Code);
        }

        Assert.Empty(_client.Host.Problems);
    }

    [Fact]
    public void A_spoiled_packet_is_all_that_is_lost_and_a_long_one_arrives_whole_in_pieces_of_any_size()
    {
        Faults.Expect("check sum failed!");
        _client.With(typeof(GameMainProxy));
        var peer = Connect();
        byte[] spoiled = new TestCodec().Encode(new S2C_CharacterClientInfo { datas = "{}"u8.ToArray() });
        spoiled[0]++;
        peer.Send(spoiled);
        // Waits for the fault before sending more, because a spoiled packet takes along whatever
        // arrives in the same chunk.
        Assert.True(_client.Host.Await(() => _client.Host.Problems.Any(problem => problem.Contains(nameof(InvalidDataPackageException)))));

        foreach (var (piece, key) in new[] { (1, 'a'), (1000, 'b'), (1_000_000, 'c') })
        {
            // Another letter in each round, so that the wait below can't end on the text of the
            // round before.
            string keys = new(key, 200_000);
            byte[] packet = new TestCodec().Encode(new S2C_CharacterClientInfo { datas = Encoding.UTF8.GetBytes($$"""{"completedGuideKeys":"{{keys}}"}""") });
            foreach (byte[] part in packet.Chunk(piece))
            {
                peer.Send(part);
            }

            Assert.True(_client.Host.Await(() => ProxyUtil.GameMainProxy!.ClientData?.completedGuideKeys == keys));
        }

        Assert.True(Link.Connected);
        Assert.Single(_client.Host.Problems);
    }

    [Fact]
    public void What_is_still_queued_when_the_client_closes_its_link_is_never_handled()
    {
        _client.With(typeof(GameMainProxy), typeof(GameMainCommand));
        var peer = Connect();
        peer.Send(new TestCodec().Encode(new S2C_CharacterInfoEnd()));
        // The message is now queued but not handled, since no step has run. Closing at this point
        // must discard it.
        Assert.True(SpinWait.SpinUntil(() => NetMessageQueue.Instance.Count == 1, HeadlessHost.Patience));

        Link.Close();
        _client.Host.Step();

        Assert.Equal(GameState.None, ManagerUtil.GameStateManager!.getCurState());
    }

    [Fact]
    public void Hostile_records_reach_the_model_or_not_and_the_link_carries_on()
    {
        Faults.Expect("ProtoException", "EndOfStreamException", "OverflowException", "Invalid length");
        Faults.Expect("CharacterInfoEnd failed.", "str is null or empty.", "clientData is null.", "Invalid nextWaveID");
        _client.WithTimers().With(typeof(GameMainProxy), typeof(Client.World.MapProxy));
        var random = new Random(3);
        // Takes the codes the model has registered, so a newly registered message joins the test
        // without a change here.
        int[] codes = [.. ProxyUtil.GameMainProxy!.MsgCodeToProtoDict.Keys];
        var peer = Connect();
        for (int i = 0; i < 5000; i++)
        {
            int code = codes[i % codes.Length];
            // The packets themselves are sound. The record is up to eleven bytes drawn from a few
            // values that often form field keys, lengths and unfinished varints.
            peer.Send(Frame([(byte)(code >> 8), (byte)code, .. random.GetItems<byte>([0, 1, 8, 9, 10, 0x7F, 0xFF], random.Next(12))]));
        }

        // The connection keeps the order, so once this valid message has arrived, all the others
        // have been dealt with.
        peer.Send(new TestCodec().Encode(new S2C_CharacterClientInfo { datas = """{"shieldGuidKeys":"last"}"""u8.ToArray() }));

        Assert.True(_client.Host.Await(() => ProxyUtil.GameMainProxy.ClientData?.shieldGuidKeys == "last"));
        Assert.True(Link.Connected);
    }

    [Fact]
    public void A_close_by_the_server_is_an_event_and_a_refusal_an_error()
    {
        ServerConnectedEventArgs? lost = null;
        Link.onServerDisconnected += (_, server) => lost = server;
        // Kept here because a stopped listener no longer tells the port it was given.
        int port = Port;
        Connect().Dispose();
        Assert.True(_client.Host.Await(() => lost is not null));
        Assert.Equal((ServerType.GATEWAY_TYPE, port, false), (lost!.ServerType, lost.ServerPort, Link.Connected));

        Link.SendMessage(Roster);
        _client.AssertLogged("Connect is broken, connecting ...");

        // With nobody listening, the next attempt is refused, which must be logged as a problem
        // rather than raise the event.
        _listener.Stop();
        Link.TryReconnect();
        Assert.True(_client.Host.Await(() => _client.Host.Problems.Any()));
        _client.AssertLogged($"TCP server 127.0.0.1:{port} exception occurred, ");
    }

    /// <summary>
    /// The IPv4 bytes follow the prefix 64:ff9b:: in hexadecimal: 192.168 is c0a8 and 1.10 is 010a.
    /// An IPv6 literal comes back unchanged and a host name gives null.
    /// </summary>
    [Theory]
    [InlineData("192.168.1.10", "64:ff9b::c0a8:010a")]
    [InlineData("::1", "::1")]
    [InlineData("gateway.example", null)]
    public void Only_an_IPv4_literal_is_mapped(string address, string? mapped) => Assert.Equal(mapped, NetworkUtility.mapToIPv6(address));

    [Fact]
    public void Datagrams_leave_only_while_the_session_stands()
    {
        // The timeout turns a lost datagram into a failure instead of an endless wait.
        using var receiver = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0)) { Client = { ReceiveTimeout = (int)HeadlessHost.Patience.TotalMilliseconds } };
        var udp = ProxyUtil.UDPNetProxy!;
        udp.LocalPort = 0;
        udp.Connect(ServerType.GATEWAY_TYPE, "127.0.0.1", ((IPEndPoint)receiver.Client.LocalEndPoint!).Port);
        // Sent before the TCP session stands, so it must not leave. If it did, it would be the
        // first datagram that the receiver reads below.
        udp.sendMessage(new NetMessage(MessageCode.C2S_SyncTime, new C2S_SyncTime()));

        var peer = Connect();
        udp.sendMessage(Roster);

        IPEndPoint? sender = null;
        Assert.Equal(Hex("05 00 00 02 06 02"), receiver.Receive(ref sender));
    }

    [Fact]
    public void The_recorder_appends_sent_packets_in_development_once_it_is_started()
    {
        var peer = Connect();
        var recorder = NetMsgRecorder.GetInstance();
        // The folder does not exist yet, so the recorder has to create it.
        recorder.FilePath = Path.Combine(_client.Folder, "new", "records.nmr");
        // Outside development the switch has no effect, which is why it is set again below.
        recorder.MsgRecordEnabled = true;
        Assert.False(File.Exists(recorder.FilePath));

        Application.IsDevelopment = true;
        recorder.MsgRecordEnabled = true;
        // Not recorded, because MsgRecordStart is still false.
        Link.SendMessage(Roster);
        recorder.MsgRecordStart = true;
        Link.SendMessage(Roster);
        _client.Host.Step(0.25f);
        // Enabling a running recorder again must neither empty the file nor restart its time.
        recorder.MsgRecordEnabled = true;
        Link.SendMessage(Roster);
        recorder.MsgRecordEnabled = false;

        // Each entry holds the milliseconds since the first one, the packet's length and the
        // packet, both numbers lowest byte first. The step of 0.25 seconds gives 250, or FA.
        Assert.Equal(Hex("00000000 06000000 050000020602 FA000000 06000000 050000020602"), File.ReadAllBytes(recorder.FilePath));
    }

    private static byte[] Read(Socket peer, int count)
    {
        var bytes = new byte[count];
        // The stream doesn't own the socket, so disposing it leaves the peer open. ReadExactly
        // gathers the bytes however TCP has split them and throws if the peer closes early or the
        // timeout passes.
        using var stream = new NetworkStream(peer) { ReadTimeout = (int)HeadlessHost.Patience.TotalMilliseconds };
        stream.ReadExactly(bytes);
        return bytes;
    }

    private Socket Connect()
    {
        // Reset first, since a test may connect several times and the flag of the last connection
        // would end the wait too soon.
        _isAnnounced = false;
        Link.Connect(ServerType.GATEWAY_TYPE, "127.0.0.1", Port);
        _peers.Add(_listener.AcceptSocket());
        // Waits for the event as well as the state, so that a test starts with the connection
        // fully announced.
        Assert.True(_client.Host.Await(() => _isAnnounced && Link.Connected));
        return _peers[^1];
    }

    /// <summary>
    /// Claims one message code and fails on each such message. The exception text carries what the
    /// scripts had heard by then, which lets the test read the order of handling from the logged
    /// problems.
    /// </summary>
    private sealed class FailingModel(string name) : BaseProxy(name)
    {
        public override void HandleMessage(int msgCode, object? msgData) => throw new InvalidOperationException(
            $"{ProxyName} got {((S2C_NotifyEnterQueue)msgData!).queuePosition} after \"{LuaManager.State!.DoString("return heard")}\"");

        protected override void InitMsgCodeToProtoMap() => RegisterProto(MessageCode.S2C_NotifyEnterQueue, typeof(S2C_NotifyEnterQueue));
    }
}
