/*
 * Plays the client's side of the protocol against a server on this machine, over a real socket and
 * the real codec. ConnectAsync makes a client and reads the server's welcome; what is sent after
 * that passes through the codec to the socket, and ReceiveAsync takes bytes the other way into a
 * queue of decoded messages. The other waiting calls are built on ReceiveAsync and share its
 * buffer, queue and position without a lock, so only one may be waiting at a time. The client is
 * its codec's owner too, and is asked by it which type a code stands for.
 */
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using Net.Message;
using Protocol;

namespace Fixtures;

/// <summary>A client that is nothing but a socket and the codec, for putting the server through its paces.</summary>
public sealed class ScriptedClient : ICodecOwner, IDisposable
{
    private readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
    private readonly ProtoBufPackageParser _codec;
    private readonly byte[] _chunk = new byte[8192];
    private readonly List<NetMessage> _received = [];
    /// <summary>
    /// Index in _received of the first message not yet handed out. The list is emptied, and this
    /// set back to 0, only once all of it has been passed.
    /// </summary>
    private int _next;

    private ScriptedClient() => _codec = new ProtoBufPackageParser(this, capacity: 64 * 1024);

    public S2C_WelcomeConnect Welcome { get; private set; } = new();

    /// <summary>Set by <see cref="AtGatewayAsync"/>.</summary>
    public string SessionKey { get; private set; } = "";

    /// <summary>What is not wanted is skipped without being decoded.</summary>
    public Func<int, bool> Wants { get; set; } = _ => true;

    /// <summary>
    /// The welcome must be the first message, and it is read before encryption is on, since it
    /// brings the key. With switchKeyOn false the caller can send unencrypted first and call
    /// SwitchKeyOn later.
    /// </summary>
    public static async Task<ScriptedClient> ConnectAsync(int port, bool switchKeyOn = true)
    {
        var client = new ScriptedClient();
        await client._socket.ConnectAsync(IPAddress.Loopback, port);
        client.Welcome = await client.NextAsync<S2C_WelcomeConnect>();
        if (switchKeyOn)
        {
            client.SwitchKeyOn();
        }

        return client;
    }

    /// <summary>The login server's verdict.</summary>
    public static async Task<XErrorInfo> LogInAsync(int loginPort, string account, string password)
    {
        using var client = await ConnectAsync(loginPort);
        return (await client.PresentAsync(account, password)).error!;
    }

    /// <summary>Logs in and presents the key at the gateway.</summary>
    public static async Task<(ScriptedClient Client, S2C_ConnectGateway Answer)> AtGatewayAsync(int loginPort, string account)
    {
        // The login server's answer carries the way onward in its error parameters: the gateway's
        // port at index 1 and the session key at index 2. The caller must dispose of the client
        // that is returned.
        var ticket = (await LogInAsync(loginPort, account, "secret")).errParams;
        var client = await ConnectAsync(int.Parse(ticket[1], CultureInfo.InvariantCulture));
        client.SessionKey = ticket[2];
        return (client, await client.PresentAsync(account, client.SessionKey));
    }

    public void SwitchKeyOn() => _codec.EnableCrypt(Welcome.key);

    public Task<S2C_ConnectGateway> PresentAsync(string account, string key) =>
        AskAsync<S2C_ConnectGateway>(new C2S_ConnectGateway { account = account, sessionKey = key });

    public Task<S2C_CreateCharacter> CreateAsync(string name, uint type = 1) =>
        AskAsync<S2C_CreateCharacter>(new C2S_CreateCharacter { characterName = name, characterType = type });

    /// <summary>Everything that the server sends up to the end of the character's data.</summary>
    public async Task<List<object>> EnterGameAsync(ulong guid)
    {
        List<object> data = [await AskAsync<S2C_EnterGame>(new C2S_EnterGame { characterGUID = guid })];
        // A refusal ends the list at once, with the answer as its one entry; otherwise it grows
        // until the end marker. Wants has to let that marker through, or the loop waits on until
        // NextAsync throws.
        while (data[^1] is not (S2C_CharacterInfoEnd or S2C_EnterGame { error: not null }))
        {
            data.Add(await NextAsync<object>());
        }

        return data;
    }

    public void Send(object record) => _socket.Send(_codec.Encode(new NetMessage(MessageCatalog.CodeOf(record.GetType()), record)));

    public void SendBody(byte[] plain) => _socket.Send(_codec.EncodeImpl(plain));

    public Task<T> AskAsync<T>(object request)
    {
        // The answer is taken to be the next wanted message, so one left unread from before would
        // be taken in its place.
        Send(request);
        return NextAsync<T>();
    }

    /// <summary>The very next message, which must be a <typeparamref name="T"/>.</summary>
    public async Task<T> NextAsync<T>()
    {
        // The limit covers the whole wait, skipped messages included. It ends only the waiting,
        // not the read beneath, so do not receive again after a timeout.
        object? next = await ReceiveAsync().AsTask().WaitAsync(HeadlessHost.Patience);
        return next is T wanted ? wanted : throw new InvalidDataException($"{next ?? "The end"} came in place of {typeof(T).Name}.");
    }

    /// <summary>
    /// A wanted message that arrives first gives false, and is used up by the asking.
    /// </summary>
    public async Task<bool> IsClosedByServerAsync() => await ReceiveAsync().AsTask().WaitAsync(HeadlessHost.Patience) is null;

    /// <summary>Null when the link has ended.</summary>
    public async ValueTask<object?> ReceiveAsync()
    {
        while (true)
        {
            while (_next < _received.Count)
            {
                // Wants is asked again here, because it may have changed since the message was
                // decoded.
                if (_received[_next++] is { Content: { } record } packet && Wants(packet.Code))
                {
                    return record;
                }
            }

            _received.Clear();
            _next = 0;
            // A chunk need not match a message: one that adds nothing to _received leads to
            // another read, and one that adds several is handed out over several calls.
            if (await ReadAsync() is not (> 0 and int count))
            {
                return null;
            }

            _codec.Decode(_chunk.AsSpan(0, count), _received);
        }
    }

    public void Dispose() => _socket.Dispose();

    Type? ICodecOwner.RecordTypeOf(int code) => Wants(code) ? MessageCatalog.TypeOf(code) : null;

    void ICodecOwner.OnDecodeFault(Exception fault) => throw fault;

    private async ValueTask<int> ReadAsync()
    {
        try
        {
            return await _socket.ReceiveAsync(_chunk.AsMemory());
        }
        catch (Exception fault) when (fault is SocketException or ObjectDisposedException)
        {
            // A broken or disposed socket reads like an orderly close, so ReceiveAsync gives null
            // for both.
            return 0;
        }
    }
}
