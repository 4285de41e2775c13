/*
 * Drives the client's login stage through a TestClient: notifications go in with Send, server
 * records go straight to GameMainProxy.HandleMessage. Results are read from the log, from what was
 * sent to the scripts, from the proxy and from the current state section. The proxies and managers
 * are reached through static accessors, so the client has to exist before a test touches them and
 * is disposed of after each test.
 */
using Client.World;
using System.Text;
using Client.Net;
using message;
using Protocol;

namespace Client.Tests.Framework;

public sealed class GameMainTests : IDisposable
{
    private readonly TestClient _client = new TestClient().WithTimers().With(
        typeof(MapProxy), typeof(NetProxy), typeof(GameMainProxy), typeof(GameMainCommand), typeof(WorldBossCommand), typeof(GameStateManager));

    private static GameMainProxy Proxy => ProxyUtil.GameMainProxy!;

    private static int Section => ManagerUtil.GameStateManager!.getCurStateSection();

    public void Dispose() => _client.Dispose();

    [Fact]
    public void Client_data_reaches_the_scripts_and_is_saved_whole()
    {
        // No client data has come yet, so this save finds nothing to write into and has to log
        // that rather than create an empty record.
        _client.Send("GameMain", "SaveShieldGuids", "1");
        _client.AssertLogged("clientData is null.");

        ReceiveClientData("""{"shieldGuidKeys":"灯","other":1,"completedGuideKeys":"a|b"}""");
        _client.Send("WorldBoss", "SaveWorldBossAttention", "3");

        // The three models are filled in this fixed order. The key that the JSON lacks arrives as
        // an empty string, not as null.
        Assert.Equal(
            [
                new("Guide", "a|b", "InitCompletedGuideKeys"),
                new("WorldBoss", "", "InitWorldBossAttention"),
                new("Social", "灯", "InitShieldGuids"),
            ],
            _client.ToLua);
        // The saved text has its own key order, not that of the received text. It leaves out the
        // unknown key "other", includes the "3" saved meanwhile and keeps 灯 unescaped.
        Assert.Equal(
            """{"completedGuideKeys":"a|b","worldBossAttentionKeys":"3","shieldGuidKeys":"灯"}""",
            Encoding.UTF8.GetString(Proxy.ClientData!.ToBytes()));
    }

    [Theory]
    [InlineData("", "str is null or empty.")]
    [InlineData("{", "clientData is null. str:{")]
    public void Unusable_client_data_keeps_the_old(string text, string error)
    {
        ReceiveClientData("""{"shieldGuidKeys":"old"}""");
        ReceiveClientData(text);

        _client.AssertLogged(error);
        Assert.Equal("old", Proxy.ClientData!.shieldGuidKeys);
    }

    [Fact]
    public void The_end_of_the_data_counts_once_until_the_models_are_cleared()
    {
        // The first end record moves the section and leaves a wait timer set. While that is set, a
        // second one is refused and the section stays at the login menu; OnClear resets it, so the
        // third counts again.
        Receive(new S2C_CharacterInfoEnd());
        Assert.Equal(GameStateSection.SceneChangeSection, Section);

        _client.Send("GameMain", "ChangeGameState", GameStateSection.LoginMenuSection);
        Receive(new S2C_CharacterInfoEnd());
        _client.AssertLogged("CharacterInfoEnd failed. _waitToLoadWaveTimer != -1");
        Assert.Equal(GameStateSection.LoginMenuSection, Section);

        Proxy.OnClear();
        Receive(new S2C_CharacterInfoEnd());
        Assert.Equal(GameStateSection.SceneChangeSection, Section);
    }

    [Fact]
    public void Aliases_replace_the_earlier_ones_and_skip_what_is_no_pair()
    {
        _client.Send("GameMain", "SetServerAliasIds", "3-300");
        _client.Send("GameMain", "SetServerAliasIds", "1-101|bad|x-4|1-9|2-102");

        // Id 1 gives 101 because the first of two pairs wins over "1-9". Id 3 gives itself, since
        // the second list dropped "3-300" and an id without an alias is returned unchanged.
        Assert.Equal([101, 102, 3], Enumerable.Range(1, 3).Select(Proxy.GetServerAliasId));
    }

    [Fact]
    public void A_login_changes_scene_and_section_only_behind_the_loading_panel_and_only_the_hub_leads_back_to_the_stage()
    {
        _client.With(typeof(MySceneManager));
        _client.Send("GameMain", "ReturnToSelectCharacter");
        _client.AssertLogged("curScene is not HubScene. Failed to go to the select character scene.");

        _client.Send("GameMain", "LoginSuccess");
        // LoginSuccess only asks for the loading panel. The scene change waits in the callback
        // that travels as the notification's body, so nothing may be changing yet.
        Assert.False(ManagerUtil.MySceneManager!.IsChangingState);

        var onShown = (Action<Node>)_client.Notifications.Single(sent => sent.Type == "PushLoadingPanel").Body!;
        // Plays the part of the panel that reports itself shown; only this call starts the scene
        // change and moves the section.
        onShown(new Node("Loading"));
        Assert.IsType<Client.World.SelectCharacterScene>(ManagerUtil.MySceneManager.NextScene);
        Assert.Equal(GameStateSection.SelChaMenuSection, Section);
    }

    /// <summary>
    /// Looks up the message code from the record's type, so a record takes the proxy's own dispatch
    /// by code.
    /// </summary>
    private static void Receive(object record) => Proxy.HandleMessage(MessageCatalog.CodeOf(record.GetType()), record);

    private static void ReceiveClientData(string json) => Receive(new S2C_CharacterClientInfo { datas = Encoding.UTF8.GetBytes(json) });
}
