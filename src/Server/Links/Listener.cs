using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using SimpleNetwork;

namespace Server;

/// <summary>One listening port and the links that have come in through it.</summary>
internal sealed class Listener : IDisposable
{
    private const int MostLinks = 20_000;

    private readonly ConcurrentDictionary<SocketLink, Task> _links = new();
    private readonly ServerType _type;
    private readonly LocalServer _server;
    private readonly ILinkService _service;
    private Socket _socket;
    private Task? _accepting;

    public Listener(ServerType type, int port, LocalServer server, ILinkService service)
    {
        (_type, _server, _service) = (type, server, service);
        _socket = Bind(port);
        Port = ((IPEndPoint)_socket.LocalEndPoint!).Port;
        IsOpen = true;
    }

    public int Port { get; }

    public ServerType Type => _type;

    public ILinkService Service => _service;

    public IEnumerable<Link> Links => _links.Keys;

    /// <summary>A closed listener keeps its port and refuses connections.</summary>
    public bool IsOpen
    {
        set
        {
            if (value && _accepting is null)
            {
                _socket.Listen();
                _accepting = AcceptAsync(_socket);
            }
            else if (!value && _accepting is not null)
            {
                StopAccepting();
                _socket = Bind(Port);
            }
        }
    }

    public void Dispose()
    {
        StopAccepting();
        foreach (var link in Links)
        {
            link.Close();
        }

        Task.WaitAll(_links.Values);
    }

    private Socket Bind(int port)
    {
        var address = _server.Options.Address;
        var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(new IPEndPoint(address, port));
        return socket;
    }

    private void StopAccepting()
    {
        _socket.Dispose();
        _accepting?.Wait();
        _accepting = null;
    }

    private async Task AcceptAsync(Socket listener)
    {
        while (!listener.SafeHandle.IsClosed)
        {
            try
            {
                Admit(await listener.AcceptAsync().ConfigureAwait(ConfigureAwaitOptions.ForceYielding));
            }
            catch (Exception fault)
                when (fault is ObjectDisposedException or SocketException { SocketErrorCode: SocketError.OperationAborted })
            {
                return;
            }
            catch (SocketException)
            {
                // A peer that left at once, or no descriptor to spare: either passes.
                await Task.Delay(10).ConfigureAwait(false);
            }
        }
    }

    private void Admit(Socket socket)
    {
        if (_links.Count >= MostLinks)
        {
            socket.Dispose();
            return;
        }

        var link = new SocketLink(socket, _server);
        var serving = Task.Run(() => link.ServeAsync(_type, _service));
        _links[link] = serving;
        serving.ContinueWith(_ => _links.TryRemove(link, out Task? _), TaskScheduler.Default);
    }
}
