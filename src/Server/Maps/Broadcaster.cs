/*
 * Passes one buffer by reference from player to player, so the first who has a link fills it and
 * the rest reuse it.
 */
using Net.Message;

namespace Server;

/// <summary>Sends one record to many players, and encodes it only once.</summary>
internal static class Broadcaster
{
    /// <summary>
    /// The extra player is served first and not looked up in the set: one who is in both hears the
    /// record twice.
    /// </summary>
    public static void Send(object record, HashSet<Player> players, Player? also = null, Player? except = null)
    {
        byte[]? body = null;
        also?.Send(record, ref body);
        foreach (var player in players)
        {
            if (player != except)
            {
                player.Send(record, ref body);
            }
        }
    }

    public static byte[] Encode(object record) => ProtoBufPackageParser.EncodeProtobuf(MessageCatalog.CodeOf(record.GetType()), record);
}
