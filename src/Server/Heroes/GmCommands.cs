using System.Globalization;

namespace Server;

/// <summary>The console's commands, for the accounts that the server's options name and for nobody else. There is no answer.</summary>
internal sealed class GmCommands
{
    // Of the console's resources only this one exists here.
    private const int Experience = 4;

    private readonly World _world;

    public GmCommands(World world)
    {
        _world = world;
        world.Requests.On<C2S_GmChat>((player, request) =>
        {
            if (IsGameMaster(player.Hero.Account) && request.chatText?.Split(' ', StringSplitOptions.RemoveEmptyEntries) is ["@kvb", var verb, .. var values])
            {
                // What is no integer becomes 0, so "additem 7 x" arrives as [7, 0] and matches no
                // case.
                Run(player, verb, [.. values.Select(value => int.TryParse(value, CultureInfo.InvariantCulture, out int number) ? number : 0)]);
            }
        });
    }

    private bool IsGameMaster(Account? account) =>
        account is not null && _world.Options.GameMasters.Any(name => name == "*" || Names.Comparer.Equals(name, account.Name));

    private void Run(Player player, string verb, int[] values)
    {
        switch (verb, values)
        {
            case ("level", [> 0 and var level]):
                _world.Levels.Set(player, level);
                break;
            case ("addres", [Experience, var amount]):
                _world.Levels.Give(player, amount);
                break;
            case ("additem", [var id, > 0 and var count]) when _world.Content.Find<ItemMetaData>(id) is { } row:
                _world.Inventory.Give(player, row, count);
                break;
        }
    }
}
