using Client.Ai;
using Client.Ui;
using Engine.Interaction;
using message;

namespace Play.Tests.AtRandom;

/// <summary>What a player must be able to do after whatever has happened, on a whole line. One more is one more line.</summary>
internal static class Needs
{
    private const int Town = 1, Valley = 2;

    // The story's last evening may come in between.
    private const float Moment = 60;

    /// <summary>Everybody has these, one after the other.</summary>
    public static readonly Deed[] Always =
    [
        new("walks", it => Walk(it)),
        new("strikes", it => Strike(it)),
        new("wounds a foe", it => WoundFoe(it), it => it.IsInCopy && FoesHealth(it) > 0),
    ];

    /// <summary>And then one of these, or of the next.</summary>
    public static readonly Deed[] Mostly =
    [
        new("leaves the copy", it => LeaveCopy(it), it => it.IsInCopy),
        new("brings the story forward", it => GoOnWithTheStory(it), it => Moves.IsOutside(it) && it.One.Quest != 0),
    ];

    public static readonly Deed[] Sometimes =
    [
        .. Mostly,
        new("takes a teleport", it => TakeTeleport(it), it => it.Game.IsInPlay && it.Hero.Room.Copy.ID is Town or Valley),
        new("goes on an adventure", it => GoOnAdventure(it), it => it.Game.IsInPlay && it.Hero.Room.Copy.ID == Town && it.One.Hero.Level >= 12),
        new("follows a friend to another map", it => Follow(it), Moves.IsOutside),
    ];

    private static void Walk(RandomGame it)
    {
        var from = it.Game.Body.Transform.Position;
        it.Insist(() => it.Game.IsInPlay && (it.Game.Body.Transform.Position - from).Flat.Length() > 1, Moment, () => it.Game.Hold(it.Pick(Moves.Ways), 0.7f));
    }

    private static void Strike(RandomGame it)
    {
        double since = it.World.Now;
        it.Insist(() => it.Game.IsInPlay && it.Hero.Combat.Casts.Find(cast => cast.BeginsAt >= since, since) is not null, Moment, () => it.Game.Press(Key.J));
    }

    private static void LeaveCopy(RandomGame it)
    {
        int copy = it.Hero.Room.Copy.ID;
        it.Insist(() => it.Game.IsInPlay && !it.IsInCopy, 60, () => it.Game.Click("Hud", "CopyBoard/Board/Leave"));
        it.Game.Run(5);

        // A friend may have called to another.
        Assert.False(it.Hero.Room.Copy.ID == copy, "Something has led the hero in again.");
    }

    private static void WoundFoe(RandomGame it)
    {
        float least = FoesHealth(it);
        it.One.PlayUntil(() => FoesHealth(it) < least || !it.IsInCopy, 60);
    }

    private static float FoesHealth(RandomGame it) =>
        it.Hero.Room.Objects.OfType<Server.Creature>().Where(other => it.World.Fights.Pk.MayHurt(it.Hero, other)).Sum(foe => foe.Health);

    private static void GoOnWithTheStory(RandomGame it)
    {
        // By two steps: what goes wrong in a fight on a cart's road shows only when the cart rolls on.
        for (int steps = 2; steps > 0 && it.One.Quest != 0; steps--)
        {
            it.One.Finish(it.One.Quest, 600);
        }
    }

    // By a click on the big map, which does nothing for a place beside the hero.
    private static void TakeTeleport(RandomGame it)
    {
        int from = it.Hero.Room.Copy.ID;
        var gate = it.Hero.Room.Objects.OfType<Server.Teleport>().First(gate => gate.Target is Town or Valley).Position;
        it.Insist(() => it.Game.IsInPlay && it.Hero.Room.Copy.ID != from, 120, () =>
        {
            if ((it.Game.Body.Transform.Position - gate).Flat.Length() < 5)
            {
                it.Game.Hold(it.Pick(Moves.Ways), 0.5f);
            }
            else if (ProxyUtil.AIProxy!.MasterAIState == PlayerAIState.MANUAL)
            {
                Util.SendNotification("Map", FormattableString.Invariant($"{gate.X}|{gate.Z}"), "MapThumbnailsCalculatePath");
            }
        });
    }

    private static void GoOnAdventure(RandomGame it) => it.Insist(() => it.IsInCopy, 60, () =>
    {
        AppFacade.Instance.SendNotificationToLua("Npc", "6", "ClickFunctionNpc");
        it.Game.Run(1);
        if (Game.Shows("FerryPanel"))
        {
            it.Game.Click("Ferry", $"Window/List/Row{it.Between(1, 11):0}");
            it.Game.Click("Ferry", "Window/Go");
            it.Game.Run(3);
        }
    });

    private static void Follow(RandomGame it)
    {
        // From whatever they are up to. A cart sets out only when the server has answered.
        it.Game.Press(it.Pick(Key.E, Key.G, Key.H));
        it.Game.Run(3);

        if (it.Hero.Room.Copy.MapKind == MapType.COPY)
        {
            // The story has led them in, and nobody is followed out again.
            return;
        }

        int falls = it.One.Falls;
        it.World.Teams.Leave(it.Hero);
        it.World.Teams.Leave(it.Lan.Player);
        it.World.Teams.Join(it.Lan.Player, it.Hero);
        it.Insist(() => HeroView.IsFollowing, Moment, () =>
        {
            if (it.Lan.Player.Room != it.Hero.Room)
            {
                // Nobody can be followed back into the guild's yard, which the hero may just be leaving.
                it.World.Travel.Transfer(it.Lan.Player, it.Hero.Room);
            }

            it.Game.Run(1);
            LuaManager.State!.DoString("require('Logic/Team').ToggleFollowing()");
        });
        it.Lan.Tell(new C2S_TransferMap { metaMapID = (uint)(it.Hero.Room.Copy.ID == Valley ? Town : Valley) });
        it.Insist(() => (it.Hero.Room == it.Lan.Player.Room && it.Game.IsInPlay) || it.One.Falls > falls, 60, () => { });
        if (it.One.Falls == falls)
        {
            // Who falls on the way follows nobody any more.
            it.Game.Run(8);
            Assert.InRange(it.Hero.DistanceTo(it.Lan.Player), 0, 10);
        }
    }
}
