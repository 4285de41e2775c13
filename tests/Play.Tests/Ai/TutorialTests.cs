/*
 * Plays the opening lesson and the later hints through a running game, with keys and clicks on the
 * client and, where a scene must be forced, direct calls on the server. Each test starts its own
 * Game: Quest 1 puts the hero into the lesson, Quest 4 in copy 2 is used for hints. The lesson
 * tests wait for a guide sentence before they answer it, so the order of waits and keys is the
 * order of the lesson. They finish by checking the arrival in copy 1 with the crane.
 */
using Client.Combat;
using Engine.Interaction;
using message;

namespace Play.Tests.Ai;

public sealed class TutorialTests
{
    /// <summary>
    /// One id for two things: the item in the server's hero's bag, and the MetaID of the WuHun that
    /// the client shows.
    /// </summary>
    private const int PaperCrane = 3001;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Doing_what_the_crane_says_leads_to_the_town_once_no_boar_charges(int job)
    {
        using var game = new Game(new HeroSetup { Quest = 1, Class = job });
        game.WaitToRead("guide.walk");
        // J strikes later in the lesson, but pressed while walking is taught it must send no
        // damage message.
        game.Press(Key.J);
        game.Hold(Key.W, 1);
        Assert.Empty(game.Sent.OfType<C2S_SkillDamageInfo>());

        FellTheFirstBoar(game);
        foreach (var (words, key) in new[] { ("guide.skill", Key.Digit1), ("guide.dodge", Key.Space), ("guide.transform", Key.R) })
        {
            game.WaitToRead(words);
            game.Press(key);
        }

        game.RunUntil(() => ProxyUtil.SkillProxy!.IsDoingMorphSkill, 5);
        game.RunUntil(() => Boars().Count() == 6, 10);
        var boar = Boars().First();
        // The farewell must hold back while this boar has the hero as its target. Killing it alone
        // is enough, though six were alive.
        boar.AttackTargetEntity = game.Body;
        game.WaitToRead("guide.finish");
        game.Run(4);
        Assert.False(Game.Reads(Game.Sentence("guide.farewell")));
        game.Server.World.Fights.Wounds.Kill(game.OnServer.Room.Find<Server.Monster>(boar.ObjID)!, game.OnServer);
        game.WaitToRead("guide.farewell");
        AssertArrivesWithTheCrane(game);

        static IEnumerable<Client.Monsters.Monster> Boars() =>
            ProxyUtil.MonsterProxy!.GetAllMonster()!.Where(monster => monster is { EntityBasicInfo.IsDead: false });
    }

    [Fact]
    public void Red_ground_comes_again_and_again_until_the_hero_has_dodged_however_many_boars_have_fallen()
    {
        using var game = new Game(new HeroSetup { Quest = 1 });
        game.WaitToRead("guide.walk");
        game.Hold(Key.W, 1);
        FellTheFirstBoar(game);
        // The condition itself does the felling: each check kills one living boar, until 13 kills
        // are counted, the first boar's among them.
        game.RunUntil(() => FellOne() > 12, 60);
        game.WaitToRead("guide.skill");
        game.Press(Key.Digit1);

        game.WaitToRead("guide.dodge");
        // Waiting for the red to go as well as to come keeps one long red spell from being counted
        // as three charges.
        for (int charge = 0; charge < 3; charge++)
        {
            game.RunUntil(IsGroundRed, 5);
            game.RunUntil(() => !IsGroundRed(), 5);
        }

        Assert.True(Game.Reads(Game.Sentence("guide.dodge")));
        game.Press(Key.Space);
        game.WaitToRead("guide.transform");

        int FellOne()
        {
            // With no boar alive nothing is killed, and the next checks wait for more to come.
            if (game.OnServer.Room.Objects.OfType<Server.Monster>().FirstOrDefault(boar => !boar.IsDead) is { } boar)
            {
                game.Server.World.Fights.Wounds.Kill(boar, game.OnServer);
            }

            return game.Kills;
        }

        static bool IsGroundRed() => Scenes.FindAll<Damage>().Exists(blow => blow is { Enabled: true, delayActiveTime: > 0 });
    }

    [Fact]
    public void Skipping_it_brings_the_crane_too()
    {
        using var game = new Game(new HeroSetup { Quest = 1 });
        game.WaitToRead("guide.walk");
        game.Click("Hud", "Pointer/Skip");
        AssertArrivesWithTheCrane(game);
    }

    [Fact]
    public void A_hint_is_given_until_it_has_been_followed()
    {
        using var game = new Game(new HeroSetup { Quest = 4, Copy = 2 });
        game.Settle();
        Server.Rage.Add(game.OnServer, 100);
        game.WaitToRead("guide.hint.Morph");
        game.Press(Key.R);
        game.Run(8);

        Assert.Equal("Morph", ProxyUtil.GameMainProxy!.ClientData!.completedGuideKeys);
        game.Go(1);
        // Rage is filled a second time so that the hint's absence comes from the recorded key and
        // not from a lack of rage.
        Server.Rage.Add(game.OnServer, 100);
        game.Run(2);
        Assert.False(Game.Reads(Game.Sentence("guide.hint.Morph")));
    }

    [Fact]
    public void A_hint_is_there_while_the_button_that_it_names_can_be_pressed()
    {
        using var game = new Game(new HeroSetup { Quest = 4, Copy = 2 });
        game.Settle();
        Server.Rage.Add(game.OnServer, 100);
        // The calls run from left to right and build on each other: the hint is there, goes when B
        // opens the bag, and returns on Escape.
        Assert.Equal((true, false, true), (IsGiven(), IsGiven(Key.B), IsGiven(Key.Escape)));

        game.Press(Key.B);
        game.WaitFor("BagPanel");
        game.Click("Bag", "Window/Sheet/Companion");
        game.Click("Bag", "Window/Act");
        // Escape alone brought the hint back before. After the click on Act it does not, until the
        // server shows off the crane.
        Assert.False(IsGiven(Key.Escape));
        game.Server.World.Wardrobe.ShowOff(game.OnServer, game.OnServer.Hero.FindItem(PaperCrane)!);
        Assert.True(IsGiven());

        bool IsGiven(params Key[] keys)
        {
            game.Press(keys);
            game.Run(1);
            return Game.Widget("Hud", "Pointer/Hint").GetComponent<Engine.Ui.Group>()!.Alpha > 0;
        }
    }

    private static void FellTheFirstBoar(Game game)
    {
        game.WaitToRead("guide.strike");
        // J is held down, not tapped, until the first kill, and let go so that it does not go on
        // striking in the steps that follow.
        InputFeed.SetKey(Key.J, true);
        game.RunUntil(() => game.Kills == 1);
        InputFeed.SetKey(Key.J, false);
    }

    private static void AssertArrivesWithTheCrane(Game game)
    {
        game.RunUntil(() => ProxyUtil.MapProxy!.CopyMetaID == 1 && game.IsInPlay);
        // The pattern wants exactly one WuHun in the scenes, so a second one would keep this
        // waiting too.
        game.RunUntil(() => Scenes.FindAll<Client.Monsters.WuHun>() is [{ MetaID: PaperCrane }]);
        Assert.False(Game.Reads(Game.Sentence("guide.skip")));
    }
}
