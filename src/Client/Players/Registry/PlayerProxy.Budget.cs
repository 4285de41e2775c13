using Engine.Platform;

namespace Client.Players;

// The visible budget: how many other players are drawn. Those beyond it go on walking unseen.
public sealed partial class PlayerProxy
{
    private readonly HashSet<int> _withinBudget = [];
    private int _budget = Preferences.GetInt(SettingConst.PLAYER_COUNT);

    /// <summary>Whether it holds a place in the budget. A mirror is drawn without one.</summary>
    public bool IsPlayerVisible(int objID) => _withinBudget.Contains(objID);

    /// <summary>Hands out all places anew, in the registry's order.</summary>
    /// <param name="playerCount">The local player counts too.</param>
    public void SetPlayerCount(int playerCount)
    {
        if (playerCount < 1)
        {
            LogManager.LogError("playerCount < 0");
            return;
        }

        _budget = playerCount - 1;
        _withinBudget.Clear();
        foreach (var (objID, player) in _players)
        {
            if (TakePlace(objID))
            {
                player.Alive()?.IsVisible = true;
            }
            else if (player.Alive() is { IsVisible: true })
            {
                Hide(player);
            }
        }
    }

    private static void Hide(Player player)
    {
        if (player.PlayerBasicInfo is { IsMirror: false })
        {
            player.IsVisible = false;
        }
    }

    private bool TakePlace(int objID) => _withinBudget.Count < _budget && _withinBudget.Add(objID);
}
