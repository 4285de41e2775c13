using System.Net;

namespace Server;

/// <summary>
/// Slows the guessing of one account's password without locking its owner out: each address has a few attempts, and all
/// together some more, which do not count against the address of the last success. An attempt counts from its start, so
/// parallel links gain nothing.
/// </summary>
internal sealed class LoginAttempts
{
    private const int MostOfAnAddress = 5;
    private const int MostOfAll = 50;

    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(30);

    private readonly List<(IPAddress Address, DateTimeOffset Time)> _recent = [];
    private IPAddress? _owners;

    public bool TryBegin(IPAddress address, DateTimeOffset now)
    {
        _recent.RemoveAll(attempt => now - attempt.Time >= Pause);
        if (_recent.Count(attempt => attempt.Address.Equals(address)) >= MostOfAnAddress || (_recent.Count >= MostOfAll && !address.Equals(_owners)))
        {
            return false;
        }

        _recent.Add((address, now));
        return true;
    }

    public void NoteSuccess(IPAddress address)
    {
        _recent.RemoveAll(attempt => attempt.Address.Equals(address));
        _owners = address;
    }
}
