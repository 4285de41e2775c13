/*
 * Holds the tables of deeds from which RandomGame draws a player's next move, and the helpers that
 * carry them out. Some deeds use keys and clicks, some send the client's own notifications, and
 * some act on the server's world directly. Departures are part of All and also serve Mishaps,
 * which strikes while one is under way, and Adventures open the game of a hero without a quest. A
 * deed with no condition of its own is possible whenever the hero is in play.
 */
using Engine.Interaction;
using Engine.Ui;
using message;

namespace Play.Tests.AtRandom;

/// <summary>What players do. One more is one more line.</summary>
internal static class Moves
{
    /// <summary>
    /// Ids of copies, as Travel and C2S_TransferMap take them.
    /// </summary>
    private const int Town = 1, Valley = 2, NightValley = 3, GuildYard = 4, DeepCave = 1501;

    private static readonly int[] Battles = [1701, 1702, 1703, 1704, 1705];

    public static readonly Key[] Ways = [Key.W, Key.A, Key.S, Key.D];

    /// <summary>
    /// For single presses. The walking keys are missing here because they are held instead, by way
    /// of Ways.
    /// </summary>
    private static readonly Key[] Keys =
    [
        Key.J, Key.RightMouse, Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4, Key.Space, Key.R, Key.Tab, Key.F, Key.E, Key.Q, Key.H, Key.G,
        Key.B, Key.M, Key.T, Key.Escape, Key.Enter,
    ];

    // One ends the program, and one changes what the window is.
    private static readonly string[] LeftAlone = ["Quit", "FullScreen"];

    /// <summary>
    /// Must stand above Departures: static fields are set in the order of the text, and the table
    /// would otherwise take in a null. The same holds for Adventures before Departures, and
    /// Departures before All.
    /// </summary>
    public static readonly Deed LeaveCopy = new("leave the copy", _ => AppFacade.Instance.SendNotification("Map", null, "LeaveCopy"), it => it.IsInCopy);

    public static readonly Deed[] Adventures =
    [
        new("go on an adventure", it => Travel(it, it.Pick(Adventure.Copies)), IsOutside),
        new("go to a battle", it => Travel(it, it.Pick(Battles)), IsOutside),
    ];

    /// <summary>Each ends with another map, with none, or with a window. A mishap on the way is the worst.</summary>
    public static readonly Deed[] Departures =
    [
        .. Adventures,
        new("take the road", it => Travel(it, it.Pick(Town, Valley, NightValley)), IsOutside),
        new("go to the guild's yard", it => { it.World.Factions.Found(it.Hero, "Reeds"); Travel(it, GuildYard); }, IsOutside),
        new("change the channel", it => Util.SendNotification("Map", it.Hero.Room.Line % 2 + 1, "ChangeLine"), IsOutside),
        LeaveCopy,
        new("go back to the stage", it => Leave(it, "Heroes")),
        new("log out", it => Leave(it, "LogOut")),
        new("beat all foes", it => Beat(it), it => it.IsInCopy),
        new("lose", it => it.Hero.Room.Run?.OnClaim(it.Hero, hasWon: false), it => it.IsInCopy),
        new("fall", it => it.World.Fights.Wounds.Kill(it.Hero, null)),
    ];

    /// <summary>
    /// The departures are spread in one by one, so each possible deed has the same chance. Pressing
    /// Enter is possible at any time and choosing a hero whenever the roster shows, which leaves
    /// something to do when the hero is not in play.
    /// </summary>
    public static readonly Deed[] All =
    [
        .. Departures,
        new("press a key", it => it.Game.Press(it.Pick(Keys))),
        new("hold a key", it => it.Game.Hold(it.Pick([.. Ways, Key.J, Key.RightMouse]), it.Between(0, 3))),
        new("click a button", it => Click(it)),
        new("click five buttons", it => Click(it, 5)),
        new("click on the ground", it => it.Game.Tap(it.Game.Body.Transform.Position + new Vector3(it.Between(-10, 10), 0, it.Between(-10, 10))), SeesTheWorld),
        new("click on somebody", it => it.Game.Tap(it.Pick([.. it.Hero.InSight]).Position), it => SeesTheWorld(it) && it.Hero.InSight.Count > 0),
        new("do the story's next step", it => it.Game.Press(Key.E)),
        new("play on for a while", it => it.PlayOn(40)),
        new("let auto-play fight", it => it.Game.Press(Key.G)),
        new("ride", it => it.Game.Press(Key.H)),
        new("transform", it => { Server.Rage.Add(it.Hero, 100); it.Game.Settle(); it.Game.Press(Key.R); }),
        new("see the Ferryman", _ => AppFacade.Instance.SendNotificationToLua("Npc", "6", "ClickFunctionNpc"), IsOutside),
        new("turn to the leader", _ => LuaManager.State!.DoString("local Team = require 'Logic/Team' if Team.CanFollow() then Team.ToggleFollowing() end")),
        new("make a friend leader", it => it.Lan.Tell(new C2S_ChangeLeader { teamerId = it.One.Hero.Guid })),
        new("be invited by a friend", it => it.Lan.Tell(new C2S_InviteJoinTeam { invitedGuid = it.One.Hero.Guid })),
        new("join a friend", it => it.World.Teams.Join(it.Lan.Player, it.Hero), it => it.Game.IsInPlay && it.World.Teams.Of(it.Hero) is null),
        new("be called to the Deep Cave", it => it.Lan.Tell(new C2S_TransferMap { metaMapID = DeepCave })),
        new("press Enter", it => it.Game.Press(Key.Enter), _ => true),
        new("choose the other hero", it => Choose(it), _ => Game.Shows("RosterPanel")),
    ];

    /// <summary>
    /// Being in play must be asked for separately: IsInCopy is also false while no map is being
    /// played.
    /// </summary>
    public static bool IsOutside(RandomGame it) => it.Game.IsInPlay && !it.IsInCopy;

    // A click would hit a window, and there may be the button that ends the program.
    private static bool SeesTheWorld(RandomGame it) => it.One.IsAtRest;

    /// <summary>
    /// The copy's id goes first in the text, so the Valley is sent as "2|0|0".
    /// </summary>
    private static void Travel(RandomGame it, int copy) => Util.SendNotification("Map", $"{copy}|0|0", "TransferMap");

    private static void Click(RandomGame it, int times = 1)
    {
        for (; times > 0; times--)
        {
            // Gathered anew for each click, since the one before may have opened or closed a
            // window. With no button to be had, the round passes without a click.
            var buttons = ManagerUtil.PanelManager!.RootCanvasTF!.Node.GetComponentsInChildren<Button>()
                .Where(button => button.Interactable && button.Node.ActiveInHierarchy && !LeftAlone.Contains(button.Node.Name)).ToList();
            if (buttons.Count > 0)
            {
                it.Game.Click(it.Pick(buttons).Node);
                it.Game.Settle();
            }
        }
    }

    /// <summary>
    /// Works on a copy of the list, so that a kill that changes the room's objects cannot break the
    /// loop.
    /// </summary>
    private static void Beat(RandomGame it) =>
        it.Hero.Room.Objects.OfType<Server.Monster>().ToList().ForEach(foe => it.World.Fights.Wounds.Kill(foe, it.Hero));

    private static void Leave(RandomGame it, string button)
    {
        it.Game.Press(Key.Escape);
        it.Game.Settle();
        // Escape may have closed another window instead of opening the settings. Then nobody
        // leaves, and the deed ends here.
        if (Game.Shows("SettingsPanel"))
        {
            it.Game.Click("Settings", "Window/" + button);
            it.Game.Settle();
        }
    }

    private static void Choose(RandomGame it)
    {
        var heroes = it.One.Hero.Account!.Heroes;
        // The next hero in the account, and after the last the first again. Places count from 0
        // and cards from 1: of two heroes, the one at place 0 leads to Card2, and the one at place
        // 1 to Card1.
        int place = (heroes.IndexOf(it.One.Hero) + 1) % heroes.Count;
        // Set by hand because the test's side must know whom the click enters with; GiveTurnTo
        // later takes the session's hero if there is one.
        it.Game.Hero = heroes[place];
        it.Game.Click("Roster", $"Card{place + 1}");
    }
}
