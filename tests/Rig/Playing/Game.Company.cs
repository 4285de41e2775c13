using ContentBuilder;

namespace Fixtures;

/// <summary>Friends at the same server, each with a real client of their own. All of them play on with every step, but only one at a time can be looked at and played.</summary>
internal sealed partial class Game
{
    private readonly List<Game> _company;
    private HiddenRun? _hidden;

    private Game(Game host)
    {
        (_seed, _company, _home, Server) = (host._seed, host._company, _folder.FullName, host.Server);
        host._hidden = Services.Exchange();
        var headless = new HeadlessHost();
        (_host, _clock, Frame) = (headless, headless.Clock, headless.Step);
        _company.Add(this);
        Start(language: "en-US");
    }

    /// <summary>A friend whose hero stands in its map. This client stays the one that can be played.</summary>
    public Game Invite(HeroSetup hero)
    {
        TakeTurn();
        var friend = new Game(this);
        Server.Prepare(hero);
        friend.Enter(hero.Name);
        TakeTurn();
        return friend;
    }

    /// <summary>Now this client can be looked at and played.</summary>
    public void TakeTurn()
    {
        if (_hidden is { } run)
        {
            _company.Single(game => game._hidden is null)._hidden = Services.Exchange(run);
            _hidden = null;
        }
    }
}
