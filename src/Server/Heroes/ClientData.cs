namespace Server;

/// <summary>The bytes that a client keeps on the server for itself.</summary>
internal static class ClientData
{
    private const int Longest = 16 * 1024;

    // The client refuses empty data, and without any it never saves.
    private static readonly byte[] None = "{}"u8.ToArray();

    public static void Join(World world) => world.Requests.On<C2S_SaveClientData>((player, request) =>
    {
        if (request.datas is { Length: > 0 and <= Longest })
        {
            player.Hero.ClientData = request.datas;
            world.Database.Save(player.Hero);
        }
    });

    public static S2C_CharacterClientInfo Of(Hero hero) => new() { datas = hero.ClientData ?? None };
}
