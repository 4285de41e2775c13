namespace Server;

/// <summary>A player who sends too fast, or of whom others hear too much, must wait: nothing is lost, and nobody else is flooded.</summary>
internal sealed class RequestLimit
{
    // A blow into a crowd reports each victim by itself.
    private const int MostInATick = 32;

    // For each who listens.
    private const float BytesInATick = 600;

    // What a fight against fifteen needs, and less than the smallest share.
    private const float LoudBytes = BytesInATick / 5;

    private const int TicksInAdvance = 20;

    // A thin line has room for so many who use up theirs. More of them share what these may say.
    private const float MostLoud = 10;

    private int _count;
    private float _bytes;
    private float _share = BytesInATick;
    private TaskCompletionSource? _pause;

    private bool IsLoud => _bytes > LoudBytes;

    private bool IsSpent => _bytes >= TicksInAdvance * _share;

    /// <summary>With every tick, for all who hear each other.</summary>
    public static void Renew(List<Player> players)
    {
        int loud = players.Count(player => player.RequestLimit.IsLoud);
        foreach (var player in players)
        {
            player.RequestLimit.Renew(BytesInATick * Math.Min(1, MostLoud / loud));
        }
    }

    /// <summary>What others were told because of the player, divided by their number.</summary>
    public void NoteHeard(float bytes) => _bytes += bytes;

    /// <summary>Ends when the next request may come.</summary>
    public Task Count() => ++_count < MostInATick && !IsSpent
        ? Task.CompletedTask
        : (_pause ??= new(TaskCreationOptions.RunContinuationsAsynchronously)).Task;

    public void Release()
    {
        _pause?.SetResult();
        (_count, _pause) = (0, null);
    }

    private void Renew(float share)
    {
        _share = share;
        _bytes = Math.Max(0, _bytes - share);
        if (!IsSpent)
        {
            Release();
        }
    }
}
