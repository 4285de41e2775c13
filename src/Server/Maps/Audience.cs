using System.Runtime.InteropServices;
using Net.Message;

namespace Server;

/// <summary>The players whose scene stands, and what each is to hear. A record is encoded once, and a tick is one write a player.</summary>
internal sealed class Audience
{
    private readonly Dictionary<Player, Listener> _listeners = [];

    public IEnumerable<Player> Players => _listeners.Keys;

    public bool Contains(Player player) => _listeners.ContainsKey(player);

    /// <summary>False when the player was here already; then only the link is new.</summary>
    public bool Add(Player player, Link link)
    {
        bool isNew = !Contains(player);
        _listeners[player] = new Listener(link, []);
        return isNew;
    }

    public void Mute(Player player)
    {
        if (_listeners.TryGetValue(player, out var listener))
        {
            _listeners[player] = listener with { Link = null };
        }
    }

    public bool Remove(Player player) => _listeners.Remove(player);

    public void Tell(Player player, object record) => _listeners[player].Bodies.Add(Encode(record));

    public void TellOthers(Player source, object record)
    {
        byte[] body = Encode(record);
        foreach (var (player, listener) in _listeners)
        {
            if (player != source)
            {
                listener.Bodies.Add(body);
            }
        }
    }

    public void Flush()
    {
        foreach (var (link, bodies) in _listeners.Values)
        {
            link?.SendBodies(CollectionsMarshal.AsSpan(bodies));
            bodies.Clear();
        }
    }

    private static byte[] Encode(object record) => ProtoBufPackageParser.EncodeProtobuf(MessageCatalog.CodeOf(record.GetType()), record);

    private readonly record struct Listener(Link? Link, List<byte[]> Bodies);
}
