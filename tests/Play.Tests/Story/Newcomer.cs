using Client.Ai;
using Engine.Interaction;

namespace Play.Tests;

/// <summary>Plays as someone who knows nothing: clicks the tracker, agrees to everything, and gets up again after a fall.</summary>
internal sealed class Newcomer(Game game)
{
    private const int Tutorial = 100;

    public int Quest => game.OnServer.Hero.Quest.Id;

    public int Falls { get; private set; }

    public int Clicks { get; private set; }

    private static bool IsOnAutoPlay => ProxyUtil.AIProxy!.MasterAIState == PlayerAIState.AUTO;

    /// <returns>The seconds that it took.</returns>
    public float Finish(int quest, float atMostSeconds = 180) => PlayUntil(() => Quest != quest, atMostSeconds);

    public float PlayUntil(Func<bool> condition, float atMostSeconds = 180)
    {
        double start = game.Server.World.Now;
        while (!condition())
        {
            Assert.True(
                game.Server.World.Now - start < atMostSeconds,
                $"Stuck at {game.OnServer.Hero.Quest} in {game.OnServer.Room.Copy.ID} at {game.OnServer.Position}, auto-play {ProxyUtil.AIProxy!.MasterAIType} "
                + $"in {ProxyUtil.MasterProxy?.Player?.StateMachine?.StateName}. {Game.Screen()}");
            Act();
            for (int frames = game.FrameRate; frames > 0 && !condition(); frames--)
            {
                game.Step();
            }
        }

        return (float)(game.Server.World.Now - start);
    }

    private void Act()
    {
        if (!game.IsInPlay)
        {
            return;
        }

        if (Game.Shows("FallenPanel"))
        {
            Falls++;
            game.Click("Fallen", "Window/Away");
        }
        else if (Game.Shows("TalkPanel") || Game.Shows("CopyEndPanel") || Game.Shows("DialogPanel"))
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
            Clicks++;
            game.Click("Hud", "Tracker/Row");
        }
    }
}
