namespace Server;

/// <summary>Invitations of one kind that wait for an answer. Only one that was really made, and not long ago, can be accepted.</summary>
internal sealed class Offers
{
    // Who is asked has a minute, but is asked only after the fight that they are in.
    private const double SecondsOpen = 300;

    // One who is asked again and again would see nothing but the question.
    private const double SecondsBetween = 5;

    private readonly Dictionary<(Player From, Player To), double> _madeAt = [];
    private readonly Dictionary<(Player From, Player To), double> _declinedAt = [];
    private readonly World _world;

    public Offers(World world)
    {
        _world = world;
        world.Events.Quit += Forget;
    }

    /// <summary>Sends the question, unless it was put a moment ago.</summary>
    public ErrorId Make(Player from, Player to, object question)
    {
        if (IsRecent(_madeAt) || IsRecent(_declinedAt))
        {
            return ErrorId.JustAsked;
        }

        _madeAt[(from, to)] = _world.Now;
        to.Send(question);
        return ErrorId.None;

        bool IsRecent(Dictionary<(Player, Player), double> times) => times.TryGetValue((from, to), out double time) && _world.Now - time < SecondsBetween;
    }

    /// <summary>Closes the offer, and gives the one who made it if it still stood.</summary>
    public Player? Take(ulong from, Player to, bool isAccepted)
    {
        if (_world.FindPlayer(from) is not { } maker || !_madeAt.Remove((maker, to), out double time) || _world.Now - time > SecondsOpen)
        {
            return null;
        }

        if (!isAccepted)
        {
            _declinedAt[(maker, to)] = _world.Now;
        }

        return maker;
    }

    private void Forget(Player player)
    {
        foreach (var times in new[] { _madeAt, _declinedAt })
        {
            times.Keys.Where(pair => pair.From == player || pair.To == player).ToList().ForEach(pair => times.Remove(pair));
        }
    }
}
