using Client.Ai;
using Engine.Interaction;

namespace Play.Tests;

public enum Mishap
{
    Death,
    LostLink,
    LogOut,
    ServerRestart,
}

/// <summary>Plays as someone who knows nothing: clicks the tracker, agrees to everything, and gets up again after a fall.</summary>
internal sealed class Newcomer(Game game)
{
    private const int Tutorial = 100;

    public Server.Hero Hero => game.Server.World.Accounts.FindHero(new HeroSetup().Name)!;

    public int Quest => Hero.Quest.Id;

    public int Falls { get; private set; }

    private static bool IsOnAutoPlay => ProxyUtil.AIProxy!.MasterAIState == PlayerAIState.AUTO;

    /// <returns>The seconds that it took.</returns>
    public float Finish(int quest, float atMostSeconds = 180) => PlayUntil(() => Quest != quest, atMostSeconds);

    public float PlayUntil(Func<bool> condition, float atMostSeconds = 180)
    {
        var start = game.Host.Clock.GetUtcNow();
        while (!condition())
        {
            Assert.True(
                Spent() < atMostSeconds,
                $"Stuck at {Hero.Quest} in {ProxyUtil.MapProxy!.CopyMetaID}, auto-play {ProxyUtil.AIProxy!.MasterAIType} "
                + $"in {ProxyUtil.MasterProxy?.Player?.StateMachine?.StateName}. {Game.Screen()}");
            Act();
            for (int frames = game.FrameRate; frames > 0 && !condition(); frames--)
            {
                game.Step();
            }
        }

        return Spent();

        float Spent() => (float)(game.Host.Clock.GetUtcNow() - start).TotalSeconds;
    }

    public void Suffer(Mishap mishap)
    {
        switch (mishap)
        {
            case Mishap.Death:
                game.Server.World.Fights.Wounds.Kill(game.OnServer, null);
                break;
            case Mishap.LostLink:
                game.CutLink();
                break;
            case Mishap.ServerRestart:
                game.Server.Restart();
                break;
            case Mishap.LogOut:
                // Escape ends a talk first, and a cutscene does not listen to it.
                game.RunUntil(() => Game.Shows("SettingsPanel") || PressEscape());
                game.Click("Settings", "Window/LogOut");
                game.WaitFor("DialogPanel");
                game.Click("Dialog", "Window/Confirm");
                game.WaitFor("AccountPanel");
                break;
        }

        game.Run(1);
    }

    private bool PressEscape()
    {
        game.Press(Key.Escape);
        game.Settle();
        return false;
    }

    private void Act()
    {
        if (Game.Shows("DialogPanel"))
        {
            game.Press(Key.Enter);
        }
        else if (Game.Shows("AccountPanel"))
        {
            game.Enter(Hero.Name);
        }
        else if (game.IsInPlay)
        {
            Play();
        }
    }

    private void Play()
    {
        if (Game.Shows("FallenPanel"))
        {
            Falls++;
            game.Click("Fallen", "Window/Away");
        }
        else if (Game.Shows("TalkPanel"))
        {
            game.Press(Key.E);
        }
        else if (Game.Shows("CopyEndPanel"))
        {
            game.Press(Key.Enter);
        }
        else if (game.OnServer.Room.Copy.ID == Tutorial)
        {
            game.Click("Hud", "CopyBoard/Board/Leave");
        }
        else if (!IsOnAutoPlay && game.OnServer.Room.Copy.mapType == (int)MapType.COPY)
        {
            game.Press(Key.G);
        }
        else if (!IsOnAutoPlay && Game.Shows("HudPanel"))
        {
            game.Click("Hud", "Tracker/Row");
        }
    }
}
