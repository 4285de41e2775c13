using System.Collections.Concurrent;
using Client.Framework;
using Engine.Interaction;
using Engine.Platform;
using Engine.Ui;
using message;
using Server;
using static Play.Tests.Door.Visitor;

namespace Play.Tests.Door;

/// <summary>The scripts' panels against the real server. No test may leave a script error in the log.</summary>
public sealed class DoorTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("lantern-river-");
    private readonly LocalServer _server;
    private Visitor _player;

    public DoorTests()
    {
        _server = new(ServerOptions.ForTests(Path.Combine(_folder.FullName, "server")) with { ServerId = 9 });
        _player = new(Home);
        _player.ChooseServer(_server.LoginPort);
    }

    private string Home => Path.Combine(_folder.FullName, "home");

    public void Dispose()
    {
        _player.Dispose();
        _server.Dispose();
        _folder.Delete(recursive: true);
        Assert.Empty(_player.Problems);
    }

    [Fact]
    public void A_new_account_makes_a_hero_of_each_class_and_deletes_one()
    {
        ArriveWithHero();
        _player.Click("Roster", "Vacancy2");
        _player.WaitFor("CreationPanel");
        _player.Create(2, "Reed");
        _player.WaitToRead("problem.NameTaken");
        _player.Create(2, "a|b");
        _player.WaitToRead("problem.NameInvalid");
        foreach (var (type, figure) in new[] { (2, "FengYu"), (3, "HuSha"), (4, "XuanLing") })
        {
            _player.Create(type, $"灯河{type}");
            _player.WaitFor("RosterPanel");
            Assert.Equal(figure + "Demo", Assert.Single(Scenes.FindAll<Client.Presentation.StageFigure>()).Name);
            if (type < 4)
            {
                _player.Click("Roster", "Vacancy4");
                _player.WaitFor("CreationPanel");
            }
        }

        _player.Click("Roster", "Bar/Delete");
        _player.WaitToRead("roster.delete.question", "灯河4");
        _player.Press(Key.Enter);
        _player.Settle();
        Assert.True(Shows("DialogPanel"));
        _player.Click("Dialog", "Window/Confirm");
        _player.WaitUntil(() => Widget("Roster", "Vacancy4").ActiveSelf);
    }

    [Fact]
    public void Entering_sends_the_whole_id_and_leads_back_to_the_list_as_often_as_one_likes()
    {
        var requests = new ConcurrentQueue<object>();
        _server.Switches.Received += requests.Enqueue;
        ArriveWithHero();

        for (int visit = 0; visit < 2; visit++)
        {
            Enter();
            _player.Press(Key.Enter);
            _player.WaitUntil(() => _player.Section == GameStateSection.SelChaMenuSection);
        }

        Assert.Equal([(9UL << 50) + 1, (9UL << 50) + 1], requests.OfType<C2S_EnterGame>().Select(request => request.characterGUID));
    }

    [Fact]
    public void The_next_start_remembers_account_server_and_settings_but_no_password()
    {
        ArriveWithHero();
        _player.Click("Roster", "Settings");
        _player.WaitFor("SettingsPanel");
        _player.Click("Settings", "Window/Page/MusicVolume");
        _player.Click("Settings", "Window/Page/Chinese");
        Assert.True(Reads("踏上旅途") && Reads("1 级 · 御龙"));
        Application.RequestClose();
        _player.WaitUntil(() => Application.QuitRequested);
        _player.Dispose();
        Assert.Empty(_player.Problems);

        _player = new(Home);

        Assert.True(Reads("anna") && Reads("请输入密码") && Reads($":{_server.LoginPort}"));
        Assert.True(Widget("Account", "Window/Password").GetComponent<InputField>()!.HasFocus);
        Assert.Equal(0.5f, Preferences.GetFloat("MusicVolume"), 0.01f);
        Assert.DoesNotContain(Directory.GetFiles(Home, "*", SearchOption.AllDirectories), file => File.ReadAllText(file).Contains("sesame"));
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
        _player.LogIn("bo", "barley");
        _player.WaitFor("CreationPanel");
    }

    [Fact]
    public void A_server_that_is_down_is_named_as_the_cause_and_the_form_works_again()
    {
        _server.Switches.GatewayReachable = false;
        _player.LogIn("anna", "open sesame");
        _player.WaitUntil(() => _player.Host.RunUntil(() => Reads(Sentence("problem.ServerDown")), atMostSeconds: 1));

        _server.Switches.GatewayReachable = true;
        _player.Press(Key.Enter);
        _player.WaitFor("CreationPanel");
    }

    [Fact]
    public void A_queue_can_be_left_and_lets_the_player_in_when_there_is_room()
    {
        _server.Switches.Capacity = 0;
        _player.LogIn("anna", "open sesame");
        _player.WaitFor("QueuePanel");
        Assert.Equal("1", Widget("Queue", "Window/Place").GetComponent<Text>()!.Value);
        _player.Press(Key.Escape);
        _player.WaitUntil(() => !Shows("QueuePanel"));

        _player.Press(Key.Enter);
        _player.WaitFor("QueuePanel");
        _server.Switches.Capacity = 1;
        _player.WaitFor("CreationPanel");
    }

    [Fact]
    public void A_link_that_breaks_in_the_queue_leads_back_to_the_form()
    {
        _server.Switches.Capacity = 0;
        _player.LogIn("anna", "open sesame");
        _player.WaitFor("QueuePanel");

        _server.Switches.CutLinks();
        _player.WaitToRead("problem.ServerDown");
        Assert.False(Shows("QueuePanel"));
    }

    [Theory]
    [InlineData(false, "problem.LinkLost")]
    [InlineData(true, "与游戏断开连接，请重新登陆哟。")]
    public void A_session_that_ends_on_the_stage_leads_back_to_the_form(bool kicked, string sentence)
    {
        ArriveWithHero();
        (kicked ? () => _server.Switches.Kick("anna") : (Action)_server.Switches.CutLinks)();
        _player.WaitToRead(sentence);
        _player.Press(Key.Enter);
        _player.WaitFor("AccountPanel");

        _player.LogIn("anna", "open sesame");
        _player.WaitFor("RosterPanel");
    }

    [Fact]
    public void A_link_that_breaks_in_the_game_is_restored_when_the_player_tries_again()
    {
        ArriveWithHero();
        Enter();
        _server.Switches.GatewayReachable = false;
        _server.Switches.CutLinks();
        _player.WaitToRead("wait.reconnect");
        _player.WaitUntil(() => _player.Host.RunUntil(() => Reads(Sentence("dialog.try_again")), atMostSeconds: 1));

        _server.Switches.GatewayReachable = true;
        _player.Press(Key.Enter);
        _player.WaitToRead("enter.no_world", "Reed");
        _player.Press(Key.Enter);
        _player.WaitUntil(() => _player.Section == GameStateSection.SelChaMenuSection);
    }

    [Fact]
    public void Escape_closes_only_what_is_on_top()
    {
        _player.Click("Account", "Settings");
        _player.WaitFor("SettingsPanel");
        _player.Press(Key.Escape);
        _player.Settle();
        Assert.False(Shows("SettingsPanel") || Shows("DialogPanel"));

        _player.Press(Key.Escape);
        _player.WaitToRead("exit.question");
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
        lua.DoString("survivors = setmetatable({}, { __mode = 'v' })");
        foreach (string panel in new[] { "Settings", "Server", "Account" })
        {
            lua.DoString($"require('Ui/Panels').Open '{panel}'");
            _player.Settle();
            _player.WaitFor(panel + "Panel");
            lua.DoString($"survivors.{panel} = assert(require('Ui/Panels').Find '{panel}') survivors.{panel}:Close()");
            _player.WaitUntil(() => !Shows(panel + "Panel"));
        }

        for (int round = 0; round < 3; round++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            lua.CollectGarbage();
        }

        Assert.Null(lua.DoString("return (next(survivors))"));
    }

    private void ArriveWithHero()
    {
        _player.LogIn("anna", "open sesame");
        _player.WaitFor("CreationPanel");
        _player.Create(1, "Reed");
        _player.WaitFor("RosterPanel");
    }

    private void Enter()
    {
        _player.Press(Key.Enter);
        _player.WaitToRead("enter.no_world", "Reed");
        Assert.Equal(GameStateSection.SceneChangeSection, _player.Section);
    }
}
