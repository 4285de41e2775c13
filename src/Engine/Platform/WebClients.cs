using System.Net;

namespace Engine.Platform;

public static class WebClients
{
    /// <summary>It goes through the system's proxy, but not to this machine: a proxy would look for the local server on its own.</summary>
    public static HttpClient Create(TimeSpan timeout) => new(new SocketsHttpHandler { Proxy = new SystemProxy() }) { Timeout = timeout };

    private sealed class SystemProxy : IWebProxy
    {
        public ICredentials? Credentials
        {
            get => HttpClient.DefaultProxy.Credentials;
            set => HttpClient.DefaultProxy.Credentials = value;
        }

        public Uri? GetProxy(Uri destination) => HttpClient.DefaultProxy.GetProxy(destination);

        public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
    }
}
