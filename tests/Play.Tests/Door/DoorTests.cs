/*
 * Walks a player through login, queue, hero creation and roster up to the stage and back, and
 * checks which panel or sentence each success or failure leads to. The constructor starts a client
 * and server, types the server's address into the form and leaves the account panel open, where
 * most tests begin. ArriveWithHero takes them on to a roster with one hero. Input goes through
 * clicks and keys, and the outcome is awaited on the screen, while Switches changes the server's
 * behaviour behind the player's back. Preferences live in a temporary folder that outlasts a
 * single client, so that a restart can be played.
 */
using Engine.Interaction;
using Engine.Platform;
using Engine.Ui;
using message;
using Server;
using static Fixtures.Game;

namespace Play.Tests.Door;

/// <summary>The scripts' panels from the title to the stage, against the real server.</summary>
public sealed class DoorTests : IDisposable
{
    private const int Port = 4321;

    private readonly DirectoryInfo _home = Directory.CreateTempSubdirectory("lantern-river-");
    /// <summary>
    /// Not readonly, because the restart test puts a second client in its place; Dispose then ends
    /// whichever is current.
    /// </summary>
    private Game _player;

    public DoorTests()
    {
        // The server id ends up in the upper bits of the character ids, which the test of entering
        // relies on.
        _player = new(server: options => options with { ServerId = 9, HasTutorial = false }, home: _home.FullName);
        _player.Click("Account", "Window/Server");
        _player.WaitFor("ServerPanel");
        _player.Fill("Server", "Window/Address", $"127.0.0.1:{Port}");
        _player.Press(Key.Enter);
        _player.Settle();
    }

    private static int Section => ManagerUtil.GameStateManager!.getCurStateSection();

    private TestSwitches Switches => _player.Server.Server.Switches;

    public void Dispose()
    {
        // The client goes first, since it works in the folder that is deleted next.
        _player.Dispose();
        _home.Delete(recursive: true);
    }

    [Fact]
    public void A_new_account_makes_a_hero_of_each_class_and_deletes_one()
    {
        ArriveWithHero();
        _player.Click("Roster", "Vacancy2");
        _player.WaitFor("CreationPanel");
        // Reed already exists from ArriveWithHero. Both refusals leave the creation panel open, so
        // the next Create can follow without opening it again.
        Create(2, "Reed");
        _player.WaitToRead("problem.NameTaken");
        Create(2, "a|b");
        _player.WaitToRead("problem.NameInvalid");
        foreach (var (type, figure) in new[] { (2, "FengYu"), (3, "HuSha"), (4, "XuanLing") })
        {
            Create(type, $"灯河{type}");
            _player.WaitFor("RosterPanel");
            Assert.Equal(figure + "Demo", Assert.Single(Scenes.FindAll<Client.Presentation.StageFigure>()).Name);
            // The fourth hero fills the roster, so there is no vacancy left to click after the
            // last class.
            if (type < 4)
            {
                _player.Click("Roster", "Vacancy4");
                _player.WaitFor("CreationPanel");
            }
        }

        _player.Click("Roster", "Bar/Delete");
        _player.WaitToRead("roster.delete.question", "灯河4");
        // Enter must not confirm a deletion: the dialog has to be still there afterwards, and only
        // a click on Confirm removes the hero.
        _player.Press(Key.Enter);
        _player.Settle();
        Assert.True(Shows("DialogPanel"));
        _player.Click("Dialog", "Window/Confirm");
        _player.RunUntil(() => Widget("Roster", "Vacancy4").ActiveSelf);
    }

    [Fact]
    public void Entering_sends_the_whole_id_and_leads_back_to_the_list_as_often_as_one_likes()
    {
        ArriveWithHero();

        for (int visit = 0; visit < 2; visit++)
        {
            _player.SetOut("anna");
            LuaManager.State!.DoString("require('Logic/FrontEnd').ReturnToRoster()");
            _player.WaitFor("RosterPanel");
            Assert.Equal(GameStateSection.SelChaMenuSection, Section);
        }

        // (9 << 50) + 1 is 10133099161583617, an odd number above 2^53. A double cannot hold it,
        // so an id that went through an ordinary Lua number would arrive as a different one. Two
        // entries are expected, one for each visit.
        Assert.Equal([(9UL << 50) + 1, (9UL << 50) + 1], _player.Sent.OfType<C2S_EnterGame>().Select(request => request.characterGUID));
    }

    [Fact]
    public void The_next_start_remembers_account_server_and_settings_but_no_password()
    {
        ArriveWithHero();
        _player.Click("Roster", "Settings");
        _player.WaitFor("SettingsPanel");
        // The click lands in the middle of the slider, hence the 0.5 expected after the restart.
        _player.Click("Settings", "Window/Page/MusicVolume");
        _player.Click("Settings", "Window/Page/Chinese");
        Assert.True(Reads("踏上旅途") && Reads("级 · 御龙"));
        // Asks for a regular close and waits until it is granted before the client is disposed, so
        // the shutdown runs as it would for a player.
        Application.RequestClose();
        _player.RunUntil(() => Application.QuitRequested);
        _player.Dispose();

        // Same folder, but no address is typed this time: account, port and language can only come
        // from what the first client stored.
        _player = new(home: _home.FullName);

        Assert.True(Reads("anna") && Reads("请输入密码") && Reads($":{Port}"));
        Assert.True(Widget("Account", "Window/Password").GetComponent<InputField>()!.HasFocus);
        Assert.Equal(0.5f, Preferences.GetFloat("MusicVolume"), 0.01f);
        // Searches the whole folder for a part of the password "open sesame" that was used to log
        // in.
        Assert.DoesNotContain(Directory.GetFiles(_home.FullName, "*", SearchOption.AllDirectories), file => File.ReadAllText(file).Contains("sesame"));
    }

    [Fact]
    public void After_a_logout_a_wrong_password_is_explained_and_another_account_is_empty()
    {
        ArriveWithHero();
        _player.Press(Key.Escape);
        _player.WaitToRead("roster.log_out.question");
        _player.Press(Key.Enter);
        _player.WaitFor("AccountPanel");

        _player.LogIn("anna", "barley");
        _player.WaitToRead("problem.WrongPassword");
        // The password that was wrong for anna opens a new account under another name, and its
        // lack of heroes leads straight to creation.
        _player.LogIn("小梅", "barley");
        _player.WaitFor("CreationPanel");
    }

    [Fact]
    public void A_server_that_is_down_is_named_as_the_cause_and_the_form_works_again()
    {
        // The failed connection is reported as a fault containing this text, so it is announced
        // before it happens.
        Faults.Expect("TCP server");
        _player.Server.IsReachable = false;
        _player.LogIn("anna", "open sesame");
        _player.WaitToRead("problem.ServerDown");

        _player.Server.IsReachable = true;
        // Enter alone is enough, because the form still holds the account and password from the
        // failed attempt.
        _player.Press(Key.Enter);
        _player.WaitFor("CreationPanel");
    }

    [Fact]
    public void A_queue_can_be_left_and_lets_the_player_in_when_there_is_room()
    {
        // With no room at all even the only player has to queue, and so stands in place 1.
        Switches.Capacity = 0;
        _player.LogIn("anna", "open sesame");
        _player.WaitFor("QueuePanel");
        Assert.Equal("1", Widget("Queue", "Window/Place").GetComponent<Text>()!.Value);
        _player.Press(Key.Escape);
        _player.RunUntil(() => !Shows("QueuePanel"));

        _player.Press(Key.Enter);
        _player.WaitFor("QueuePanel");
        // Room is made without any further input from the player, so the queue itself must let him
        // in.
        Switches.Capacity = 1;
        _player.WaitFor("CreationPanel");
    }

    [Fact]
    public void A_link_that_breaks_in_the_queue_leads_back_to_the_form()
    {
        Switches.Capacity = 0;
        _player.LogIn("anna", "open sesame");
        _player.WaitFor("QueuePanel");

        _player.CutLink();
        _player.WaitToRead("problem.ServerDown");
        Assert.False(Shows("QueuePanel"));
    }

    [Theory]
    [InlineData(false, "problem.LinkLost")]
    [InlineData(true, "与游戏断开连接，请重新登陆哟。")]
    public void A_session_that_ends_on_the_stage_leads_back_to_the_form(bool kicked, string sentence)
    {
        // The hero exists before the session is broken, so the second login must lead to the
        // roster and not to creation.
        ArriveWithHero();
        (kicked ? () => Switches.Kick("anna") : (Action)_player.CutLink)();
        _player.WaitToRead(sentence);
        _player.Press(Key.Enter);
        _player.WaitFor("AccountPanel");

        _player.LogIn("anna", "open sesame");
        _player.WaitFor("RosterPanel");
    }

    [Fact]
    public void A_hero_of_a_class_that_only_a_newer_client_knows_is_left_out_of_the_list()
    {
        var anna = _player.Server.Prepare(new HeroSetup { Name = "Anna" }).Account!;
        // Put in front of Anna, which moves her to index 1, the place given to SetOut below. The
        // hidden hero must not disturb the choice of the right one.
        anna.Heroes.Insert(0, new Hero { Guid = 77, Name = "Stranger", Class = 9, Account = anna });

        _player.LogIn("Anna", LockstepServer.Password);
        _player.WaitFor("RosterPanel");

        Assert.True(Reads("Anna") && !Reads("Stranger"));
        _player.SetOut("Anna", place: 1);
    }

    [Fact]
    public void Escape_closes_only_what_is_on_top()
    {
        _player.Click("Account", "Settings");
        _player.WaitFor("SettingsPanel");
        // One Escape closes the settings and must not also raise the question about leaving, which
        // only the next one brings up.
        _player.Press(Key.Escape);
        _player.Settle();
        Assert.False(Shows("SettingsPanel") || Shows("DialogPanel"));

        _player.Press(Key.Escape);
        _player.WaitToRead("exit.question");
        // Here Escape answers no: the question closes, the game runs on and the account field has
        // the focus again.
        _player.Press(Key.Escape);
        _player.Settle();
        Assert.False(Shows("DialogPanel") || Application.QuitRequested);
        Assert.True(Widget("Account", "Window/Account").GetComponent<InputField>()!.HasFocus);
    }

    [Fact]
    public void The_river_is_heard_until_sounds_are_switched_off()
    {
        var river = Assert.Single(Scenes.FindAll<Engine.Audio.EffectSource>());
        Assert.True(river.Loudness > 0);

        _player.Click("Account", "Settings");
        _player.WaitFor("SettingsPanel");
        _player.Click("Settings", "Window/Page/SoundOn");
        Assert.Equal(0, river.Loudness);
    }

    [Fact]
    public void A_closed_panel_leaves_nothing_behind_in_the_scripts()
    {
        var lua = LuaLayer.LuaManager.State!;
        // The table holds its values weakly, so a panel stays in it only as long as something else
        // still refers to it.
        lua.DoString("survivors = setmetatable({}, { __mode = 'v' })");
        foreach (string panel in new[] { "Settings", "Server", "Account" })
        {
            lua.DoString($"require('Ui/Panels').Open '{panel}'");
            _player.Settle();
            _player.WaitFor(panel + "Panel");
            lua.DoString($"survivors.{panel} = assert(require('Ui/Panels').Find '{panel}') survivors.{panel}:Close()");
            _player.RunUntil(() => !Shows(panel + "Panel"));
        }

        // Compiled scripts keep whatever they once called.
        lua.DoString("require('jit').flush()");
        // Several rounds, because the two collectors depend on each other: a .NET finalizer may
        // release a Lua object, which only the next Lua collection removes, and that may in turn
        // free .NET objects.
        for (int round = 0; round < 3; round++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            lua.CollectGarbage();
        }

        // next gives nil for an empty table; otherwise the name of a surviving panel comes back.
        // The parentheses cut the result to that one value.
        Assert.Null(lua.DoString("return (next(survivors))"));
    }

    /// <summary>
    /// Relies on the account being new, since only an account without heroes is taken directly to
    /// the creation panel. Ends on the roster with Reed, a hero of class 1.
    /// </summary>
    private void ArriveWithHero()
    {
        _player.LogIn("anna", "open sesame");
        _player.WaitFor("CreationPanel");
        Create(1, "Reed");
        _player.WaitFor("RosterPanel");
    }

    /// <summary>
    /// Only fills in and submits. The caller waits for the outcome, which may be the roster or a
    /// complaint about the name.
    /// </summary>
    private void Create(int characterType, string name)
    {
        _player.Click("Creation", $"Card{characterType}");
        _player.Fill("Creation", "Bar/Name", name);
        _player.Press(Key.Enter);
    }
}
