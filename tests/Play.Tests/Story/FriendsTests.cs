/*
 * Lets three friends play a stretch of the story side by side and checks that they and their carts
 * keep their distance. The clients take turns: Finish gives one after the other the word, presses
 * the story's key where auto-play is off, and then lets a second pass for the group. Between the
 * quests AssertApart measures carts or heroes in the server's rooms.
 */
using Engine.Interaction;
using Play.Tests.Ai;

namespace Play.Tests;

/// <summary>Friends who play the story together by its key alone, each with a client of their own.</summary>
public sealed class FriendsTests
{
    private const int ToTheBridge = 19;
    private const int ToTheShrine = 21;
    private const int Oil = 24;

    [Fact]
    public void Friends_who_bring_their_carts_upstream_together_stand_in_nobody_and_no_cart_halts_in_another()
    {
        var hero = new HeroSetup { Quest = 18, Level = 20, Copy = 2, At = (-147, 238) };
        // The friends are invited through this first game, which is the one disposed of at the
        // end.
        using var mei = new Game(hero);
        Game[] friends = [mei, mei.Invite(hero with { Name = "Lan", Class = 2 }), mei.Invite(hero with { Name = "Bo", Class = 4 })];

        foreach (int quest in new[] { 18, ToTheBridge, 20, ToTheShrine, Oil })
        {
            // Up to the shrine there is a cart for each friend, and they are measured before the
            // quest is played.
            if (quest <= ToTheShrine)
            {
                AssertApart(2.5f, mei.OnServer.Room.Objects.OfType<Server.Cart>());
            }

            Finish(quest, friends);
            mei.Run(1);
            if (quest is ToTheBridge or ToTheShrine or Oil)
            {
                AssertApart(1, friends.Select(friend => friend.OnServer));
            }
        }
    }

    private static void Finish(int quest, Game[] friends)
    {
        for (int seconds = 0; friends.Any(IsAtIt); seconds++)
        {
            Assert.InRange(seconds, 0, 90);
            foreach (var friend in friends.Where(IsAtIt))
            {
                // AutoPlay.IsOff is static and speaks of one client at a time, so the turn has to
                // be taken before it is read.
                friend.TakeTurn();
                if (AutoPlay.IsOff)
                {
                    friend.Press(Key.E);
                }
            }

            // Running the first game is taken as a second for the whole group, and the limit of 90
            // counts these rounds.
            friends[0].Run(1);
        }

        bool IsAtIt(Game friend) => friend.OnServer.Hero.Quest.Id == quest;
    }

    private static void AssertApart(float metres, IEnumerable<Server.WorldObject> things)
    {
        var all = things.ToList();
        // The count comes first, since the check below would pass for an empty list or a lone
        // cart.
        Assert.Equal(3, all.Count);
        // The upper bound of 10 keeps them together, so nobody passes by being left behind.
        Assert.All(all, one => Assert.All(all.Where(other => other != one), other => Assert.InRange(one.DistanceTo(other), metres, 10)));
    }
}
