namespace Fixtures;

/// <summary>The base of tests that play on a small stage: a client without a server, and with just the models that its subject needs.</summary>
public abstract class ClientTest : IDisposable
{
    protected TestClient Client { get; } = new();

    protected HeadlessHost Host => Client.Host;

    public virtual void Dispose()
    {
        Client.Dispose();
        GC.SuppressFinalize(this);
    }
}
