namespace Server;

/// <summary>What stands behind a <see cref="Listener"/>. It is called on the lobby's thread, for each link one request at a time.</summary>
internal interface ILinkService
{
    Task HandleAsync(Link link, object request);

    void OnClosed(Link link)
    {
    }
}
