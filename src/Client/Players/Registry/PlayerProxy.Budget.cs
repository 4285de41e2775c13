using Engine.Platform;

namespace Client.Players;

// The visible budget: how many other players are drawn. Those beyond it go on walking unseen.
public sealed partial class PlayerProxy
{
    private int _budget = Preferences.GetInt(SettingConst.PLAYER_COUNT);

    /// <summary>Whether it holds a place in the budget. A mirror is drawn without one.</summary>
    public bool IsPlayerVisible(int objID) => _entries.GetValueOrDefault(objID) is { HasPlace: true };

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
        foreach (var entry in _entries.Values)
        {
            entry.HasPlace = false;
        }

        foreach (var entry in _entries.Values.Where(entry => entry.Body is not null))
        {
            if (TakePlace(entry))
            {
                entry.Body.Alive()?.IsVisible = true;
            }
            else if (entry.Body.Alive() is { IsVisible: true } player)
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

    private bool TakePlace(PlayerEntry entry) => entry.HasPlace = _entries.Values.Count(other => other.HasPlace) < _budget;
}
