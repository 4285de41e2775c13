using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using SimpleNetwork;

namespace Server;

/// <summary>One listening port and the links that have come in through it.</summary>
internal sealed class Listener : IDisposable
{
    // Of all descriptors a quarter for each port's strangers at most, and the rest for the gateway's sessions.
    private static readonly int MostStrangers = Math.Min(256, Descriptors.ForLinks / 4);
    private static readonly int MostLinks = Descriptors.ForLinks - MostStrangers;

    private readonly ConcurrentDictionary<SocketLink, Task> _links = new();

    // Links without a session, the oldest first. Only the accepting task touches the list.
    private readonly List<SocketLink> _strangers = [];
    private readonly ServerType _type;
    private readonly LocalServer _server;
    private readonly ILinkService _service;
    private readonly Socket _socket;
    private readonly Task _accepting;
    private bool _isShortOfDescriptors;

    public Listener(ServerType type, int port, LocalServer server, ILinkService service)
    {
        (_type, _server, _service) = (type, server, service);
        _socket = new Socket(server.Options.Address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            _socket.Bind(new IPEndPoint(server.Options.Address, port));
        }
        catch (SocketException fault)
        {
            _socket.Dispose();
            throw new IOException(fault.SocketErrorCode == SocketError.AddressAlreadyInUse
                ? $"another program uses port {port}. If that is a server of the game, all is well. If not, please close it, and start again."
                : $"port {port} can't be opened ({fault.Message}).", fault);
        }

        _socket.Listen();
        Port = ((IPEndPoint)_socket.LocalEndPoint!).Port;
        _accepting = AcceptAsync();
    }

    public int Port { get; }

    public ServerType Type => _type;

    public ILinkService Service => _service;

    public IEnumerable<Link> Links => _links.Keys;

    public void Dispose()
    {
        _socket.Dispose();
        _accepting.Wait();
        foreach (var link in Links)
        {
            link.Close();
        }

        Task.WaitAll(_links.Values);
    }

    private async Task AcceptAsync()
    {
        while (!_socket.SafeHandle.IsClosed)
        {
            try
            {
                Admit(await _socket.AcceptAsync().ConfigureAwait(ConfigureAwaitOptions.ForceYielding));
            }
            catch (Exception fault)
                when (fault is ObjectDisposedException or SocketException { SocketErrorCode: SocketError.OperationAborted })
            {
                return;
            }
            catch (SocketException fault)
            {
                // A peer that left at once, or no descriptor to spare: either passes.
                if (fault.SocketErrorCode == SocketError.TooManyOpenSockets && !_isShortOfDescriptors)
                {
                    _isShortOfDescriptors = true;
                    _server.Options.Report($"Port {Port} cannot take connections: {fault.Message}");
                }

                await Task.Delay(10).ConfigureAwait(false);
            }
        }
    }

    private void Admit(Socket socket)
    {
        _isShortOfDescriptors = false;
        MakeRoom();

        // An evicted link stays listed for a moment, but holds no descriptor.
        if (_links.Count >= MostLinks && _strangers.Count + Links.Count(link => link.Session is not null) >= MostLinks)
        {
            socket.Dispose();
            return;
        }

        var link = new SocketLink(socket, _server);
        var serving = Task.Run(() => link.ServeAsync(_type, _service));
        _links[link] = serving;
        _strangers.Add(link);
        serving.ContinueWith(_ => _links.TryRemove(link, out Task? _), TaskScheduler.Default);
    }

    // A newcomer is never turned away for strangers. Of the address that has the most, one of the older half goes: an idler if there is one.
    private void MakeRoom()
    {
        _strangers.RemoveAll(link => link.Session is not null || !_links.ContainsKey(link));
        if (_strangers.Count >= MostStrangers)
        {
            var crowd = _strangers.GroupBy(link => link.RemoteAddress).MaxBy(links => links.Count())!;
            var evicted = crowd.Take((crowd.Count() + 1) / 2).FirstOrDefault(link => !link.HasSpoken || link.IsRetired) ?? crowd.First();
            _strangers.Remove(evicted);
            evicted.Close();
        }
    }
}
