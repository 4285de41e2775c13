namespace Server;

/// <summary>Invitations of one kind that wait for an answer. Only one that was really made, and not long ago, can be accepted.</summary>
internal sealed class Offers
{
    // Who is asked has a minute, but is asked only after the fight that they are in.
    private const double SecondsOpen = 300;

    // One who is asked again and again would see nothing but the question.
    private const double SecondsBetween = 5;

    private readonly Dictionary<(Player From, Player To), Offer> _open = [];
    private readonly Dictionary<(Player From, Player To), double> _declinedAt = [];
    private readonly World _world;

    public Offers(World world)
    {
        _world = world;
        world.Events.Quit += Forget;
        world.Events.Arrived += Repeat;
    }

    /// <summary>Sends the question, unless it was put a moment ago.</summary>
    public ErrorId Make(Player from, Player to, object question)
    {
        if (IsRecent(_open.GetValueOrDefault((from, to))?.MadeAt) || IsRecent(_declinedAt.GetValueOrDefault((from, to), double.NegativeInfinity)))
        {
            return ErrorId.JustAsked;
        }

        _open[(from, to)] = new(_world.Now, question, to.Link);
        to.Send(question);
        return ErrorId.None;

        bool IsRecent(double? time) => _world.Now - time < SecondsBetween;
    }

    /// <summary>Closes the offer, and gives the one who made it if it still stood.</summary>
    public Player? Take(ulong from, Player to, bool isAccepted)
    {
        if (_world.FindPlayer(from) is not { } maker || !_open.Remove((maker, to), out var offer) || !IsOpen(offer))
        {
            return null;
        }

        if (!isAccepted)
        {
            _declinedAt[(maker, to)] = _world.Now;
        }

        return maker;
    }

    private bool IsOpen(Offer offer) => _world.Now - offer.MadeAt <= SecondsOpen;

    // The question, or the answer, may have been lost with the link.
    private void Repeat(Player player)
    {
        foreach (var (pair, offer) in _open.Where(entry => entry.Key.To == player && entry.Value.Link != player.Link && IsOpen(entry.Value)).ToArray())
        {
            _open[pair] = offer with { Link = player.Link };
            player.Send(offer.Question);
        }
    }

    private void Forget(Player player)
    {
        Forget(_open);
        Forget(_declinedAt);

        void Forget<T>(Dictionary<(Player From, Player To), T> pairs) =>
            pairs.Keys.Where(pair => pair.From == player || pair.To == player).ToList().ForEach(pair => pairs.Remove(pair));
    }

    /// <param name="Link">On which the question was last put.</param>
    private sealed record Offer(double MadeAt, object Question, Link? Link);
}
