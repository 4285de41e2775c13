/*
 * Plays the game through its screen as a player without knowledge would, for tests that follow the
 * story over long stretches. ActUntil is the heart: in each round it first lets Answer deal with
 * whatever panel is open, acts only if there was none, and then steps up to a second of frames.
 * PlayUntil and Finish are that loop with Play as the act, which keeps auto-play on the story.
 * Suffer brings about a mishap and leaves the way back into the game to Answer in the rounds that
 * follow.
 */
using Client.Ai;
using Client.Ui;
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

    /// <summary>
    /// Panels that Escape closes. Those in Questions need an answer of their own, and either kind
    /// keeps IsAtRest from being true.
    /// </summary>
    private static readonly string[] Windows = ["BagPanel", "BigMapPanel", "CompanyPanel", "SettingsPanel", "FerryPanel", "CreationPanel"];

    private static readonly string[] Questions = ["DialogPanel", "FallenPanel", "TalkPanel", "CopyEndPanel"];

    public Game Game => game;

    public Server.Hero Hero => game.Hero;

    public int Quest => Hero.Quest.Id;

    public int Falls { get; private set; }

    /// <summary>Nothing stands between the player and the game.</summary>
    public bool IsAtRest => game.IsInPlay && Game.Shows("HudPanel") && ProxyUtil.CutsceneProxy!.Cutscene is null && !Questions.Concat(Windows).Any(Game.Shows);

    /// <summary>
    /// Without an open dialog the script returns nil, which counts as not grave.
    /// </summary>
    private static bool IsAskedGravely => LuaManager.State!.DoString("local panel = require('Ui/Panels').Find 'Dialog' return panel and panel.dialog.isGrave") is true;

    private static bool IsOnAutoPlay => ProxyUtil.AIProxy!.MasterAIState == PlayerAIState.AUTO;

    /// <returns>The seconds that it took.</returns>
    public float Finish(int quest, float atMostSeconds = 180) => PlayUntil(() => Quest != quest, atMostSeconds);

    public float PlayUntil(Func<bool> condition, float atMostSeconds = 180) => ActUntil(condition, atMostSeconds, Play);

    /// <summary>Does what the screen asks for, and otherwise that.</summary>
    public float ActUntil(Func<bool> condition, float atMostSeconds, Action act)
    {
        // The limit and the result are both measured on the server's clock.
        var start = game.Server.Clock.GetUtcNow();
        while (!condition())
        {
            Assert.True(
                Spent() < atMostSeconds,
                $"Stuck at {Hero.Quest} in {ProxyUtil.MapProxy!.CopyMetaID}, auto-play {ProxyUtil.AIProxy!.MasterAIType} "
                + $"in {ProxyUtil.MasterProxy?.Player?.StateMachine?.StateName}. {Game.Screen()}");
            // A panel that was answered uses up the round, so the act never falls into a window
            // that is still closing.
            if (!Answer() && game.IsInPlay && Game.Shows("HudPanel"))
            {
                act();
            }

            // As many frames as make a second. The condition is asked before each one, so the
            // caller gets the very frame in which it came true and can strike there with a mishap.
            for (int frames = game.FrameRate; frames > 0 && !condition(); frames--)
            {
                game.Step();
            }
        }

        return Spent();

        float Spent() => (float)(game.Server.Clock.GetUtcNow() - start).TotalSeconds;
    }

    public void Suffer(Mishap mishap)
    {
        switch (mishap)
        {
            case Mishap.Death:
                // No killer is named, so the fall belongs to no fight.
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

        // Gives the client time to notice what has happened before anybody looks at it.
        game.Run(1);
    }

    /// <summary>Whatever stands between the player and the game is answered, closed or passed.</summary>
    /// <returns>False when nothing does.</returns>
    public bool Answer()
    {
        // The order matters. A dialog may lie over any other panel and goes first; roster and
        // login show while no hero is in play, so they come before that question is asked.
        if (Game.Shows("DialogPanel"))
        {
            // Enter does not answer a grave question.
            game.Press(IsAskedGravely ? Key.Escape : Key.Enter);
        }
        else if (Game.Shows("RosterPanel"))
        {
            // Cards are numbered from 1 and the list from 0: the hero at index 2 has Card3.
            game.Click("Roster", $"Card{Hero.Account!.Heroes.IndexOf(Hero) + 1}");
            game.Press(Key.Enter);
        }
        else if (Game.Shows("AccountPanel"))
        {
            game.LogIn(Hero.Account!.Name, LockstepServer.Password);
        }
        else if (Windows.Any(Game.Shows))
        {
            game.Press(Key.Escape);
        }
        else if (!game.IsInPlay)
        {
            // From here on a hero is in the world, which the look at their room below relies on.
            return false;
        }
        else if (Game.Shows("FallenPanel"))
        {
            // Counted when the fall is answered, not when the hero dies.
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
        else if (game.OnServer.Room.Copy.ID == Tutorial && Game.Shows("HudPanel"))
        {
            // Should a dialog ask back, the first branch answers it in a later round.
            game.Click("Hud", "CopyBoard/Board/Leave");
        }
        else
        {
            return false;
        }

        return true;
    }

    /// <summary>
    /// The false result makes it fit behind an "or" in a condition: the wait ends only when the
    /// panel shows, and each look that fails presses once more.
    /// </summary>
    private bool PressEscape()
    {
        game.Press(Key.Escape);
        game.Settle();
        return false;
    }

    private void Play()
    {
        // On a trip the key for auto-play is enough, and it is pressed only while auto-play is
        // off, as it would otherwise end it.
        if (game.OnServer.Room.Copy.MapKind == MapType.COPY)
        {
            if (!IsOnAutoPlay)
            {
                game.Press(Key.G);
            }
        }
        else if (!IsOnAutoPlay || ProxyUtil.AIProxy!.IsAutoBattle || HeroView.IsFollowing)
        {
            // Elsewhere auto-play alone does not suffice: it may be hunting or following somebody,
            // and the click on the tracker brings it back to the story.
            game.Click("Hud", "Tracker/Row");
        }
    }
}
