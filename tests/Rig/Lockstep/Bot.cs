using Net.Message;
using Protocol;
using Server;

namespace Fixtures;

/// <summary>
/// A scripted client in lockstep: another player for the real client, or the only one for a test of the server.
/// It keeps all that it hears, says that its scene stands whenever it is moved, and otherwise does what it is told.
/// </summary>
internal sealed class Bot : ICodecOwner
{
    private const float SecondsBetweenReports = 0.2f;

    private readonly LockstepServer _server;
    private readonly string _key;
    private readonly ulong _guid;
    private ProtoBufPackageParser _codec = null!;
    private Wire _wire = null!;

    public Bot(LockstepServer server, Hero hero)
    {
        (_server, _guid, Account) = (server, hero.Guid, hero.Account!.Name);
        _key = Present(port: 0, LockstepServer.Password).error!.errParams[2];
        Present(server.Server.GatewayPort, _key);
        Assert.Null(Ask<S2C_EnterGame>(new C2S_EnterGame { characterGUID = hero.Guid }).error);
        Tell(new C2S_EnterScene());
    }

    public string Account { get; }

    public List<object> Heard { get; } = [];

    /// <summary>Without this a bot that is moved stays on its loading screen.</summary>
    public bool Loads { get; set; } = true;

    /// <summary>As the server has it.</summary>
    public Server.Player Player => _server.World.FindPlayer(_guid) ?? throw new InvalidOperationException($"{Account} is not in the game.");

    public Hero Hero => _server.World.Accounts.FindHero(_guid)!;

    public int Id => Player.Id;

    public bool IsLinked => _wire.IsOpen;

    /// <summary>It arrives with the next step.</summary>
    public void Send(object request) => _wire.SendFromClient(_codec.EncodeImpl(Broadcaster.Encode(request)));

    /// <summary>Sends it and lets the server answer, and the bot answer that, without any time passing.</summary>
    public void Tell(object request)
    {
        Send(request);
        _server.Exchange();
        _server.Exchange();
    }

    public TAnswer Ask<TAnswer>(object request)
    {
        int before = Heard.Count;
        Tell(request);
        return Heard.Skip(before).OfType<TAnswer>().FirstOrDefault()
            ?? throw new InvalidOperationException($"No {typeof(TAnswer).Name} came, but: {string.Join(", ", Heard.Skip(before).Select(record => record.GetType().Name))}");
    }

    /// <summary>Those of that kind that it has heard since they were last taken.</summary>
    public List<T> Take<T>()
    {
        List<T> taken = [.. Heard.OfType<T>()];
        Heard.RemoveAll(record => record is T);
        return taken;
    }

    /// <summary>Honestly: along the ground and at its speed.</summary>
    /// <param name="wait">Lets that many seconds pass: <see cref="Game.Run"/> where there is a real client.</param>
    public void WalkTo(Vector3 goal, Action<float>? wait = null)
    {
        var (path, at, room) = (new WalkPath(), Player.Position, Player.Room);
        room.Ground.FindPath(at, room.OnGround(goal, radius: 5) ?? goal, path);
        foreach (var corner in path.Corners.ToArray())
        {
            while (at != corner && Player.Room == room)
            {
                var pose = Pose.Facing(at.MovedTowards(corner, Player.Speed * SecondsBetweenReports), corner - at);
                (wait ?? _server.Run)(SecondsBetweenReports);
                at = pose.Position;
                Send(new C2S_SyncPos { curX = at.X, curY = at.Y, curZ = at.Z, curHeading = pose.Heading });
            }
        }

        Tell(new C2S_SyncMoveStop { curX = at.X, curY = at.Y, curZ = at.Z, curHeading = Player.Pose.Heading });
    }

    public void CutLink()
    {
        _wire.Close();
        _server.Exchange();
    }

    /// <summary>Nothing more arrives either way, and nobody is told.</summary>
    public void SilenceLink() => _wire.IsSilent = true;

    /// <summary>Presents its key again. Whether its scene stands is for the test to say.</summary>
    public S2C_ConnectGateway Reconnect() => Present(_server.Server.GatewayPort, _key);

    Type? ICodecOwner.RecordTypeOf(int code) => MessageCatalog.TypeOf(code);

    void ICodecOwner.OnDecodeFault(Exception fault) => throw fault;

    private S2C_ConnectGateway Present(int port, string key)
    {
        var codec = _codec = new ProtoBufPackageParser(this, capacity: 256 * 1024);
        _wire = _server.Dial(port)!;
        _wire.Received += bytes => Hear(codec, bytes);
        _server.Exchange();
        return Ask<S2C_ConnectGateway>(new C2S_ConnectGateway { account = Account, sessionKey = key });
    }

    private void Hear(ProtoBufPackageParser codec, byte[] bytes)
    {
        List<NetMessage> packets = [];
        codec.Decode(bytes, packets);
        foreach (object record in packets.Select(packet => packet.Content!))
        {
            Heard.Add(record);
            if (record is S2C_WelcomeConnect welcome)
            {
                codec.EnableCrypt(welcome.key);
            }
            else if (record is S2C_TransferMap { erroMsg: null } && Loads)
            {
                Send(new C2S_EnterScene());
            }
        }
    }
}
