/*
 * Checks that a hero who leaves a faction ends with FactionGUID 0, both when the client's script
 * asks to leave and when the server's answer never arrives.
 */
using message;

namespace Play.Tests.People;

public sealed class LostAnswerTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_faction_that_is_left_is_gone_also_when_the_answer_is_lost(bool isLost)
    {
        using var game = new Game(new HeroSetup());
        game.Server.World.Factions.Found(game.OnServer, "Herons");
        game.RunUntil(() => ProxyUtil.FactionProxy!.FactionGUID != 0);

        if (isLost)
        {
            // The link goes silent before the server handles the quit, so the client cannot learn
            // of it from the answer.
            game.SilenceLink();
            game.Server.World.Requests.Handle(game.OnServer, new C2S_FactionMemberQuit());
        }
        else
        {
            LuaManager.State!.DoString("require('Logic/Faction').Leave()");
        }

        game.RunUntil(() => game.IsInPlay && ProxyUtil.FactionProxy!.FactionGUID == 0, 40);
    }
}
