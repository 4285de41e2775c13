/*
 * Moves the GameStateManager from section to section and judges its handlers by their log lines,
 * by the notifications sent to the scripts and by the reconnect flags. Most tests go through
 * Change, which makes one move and returns the state lines that it logged. Time passes only when a
 * test runs the host, so the login time limits are checked without real waiting.
 */
using Client.Entities;
using Client.Players;
using Client.World;
using Client.Net;
using static Client.Flow.GameStateSection;

namespace Client.Tests.Framework;

/// <summary>The machine and its handlers, with no link.</summary>
public sealed class GameStateTests : IDisposable
{
    private readonly TestClient _client = new TestClient().With(
        typeof(MapProxy), typeof(MasterProxy), typeof(TeamProxy),
        typeof(NetProxy), typeof(GameMainProxy), typeof(GameMainCommand), typeof(GameStateManager));

    private static GameStateManager States => ManagerUtil.GameStateManager!;

    private int Failures => _client.ToLua.Count(sent => sent == new Sent("Login", null, "ConnectServerFailed"));

    public void Dispose() => _client.Dispose();

    [Fact]
    public void Two_sections_of_one_state_leave_and_enter_but_the_return_from_a_reconnect_does_not_enter()
    {
        // 196609 is 0x30001 and comes as a double, the form in which script numbers arrive. The
        // next line logs nothing because that section is already the current one.
        _client.Send("GameMain", "ChangeGameState", 196609.0);
        Assert.Empty(Change(GameSceneSection));
        Assert.Equal(["角色离开了游戏状态", "角色进入了游戏状态"], Change(CopySection));
        // Entering the reconnect keeps the section that was left as the old one, which the return
        // needs.
        Assert.Equal(["角色离开了游戏状态", "即将进入重连状态", "角色进入了重连状态"], Change(ReconnectSection));
        Assert.Equal(CopySection, States.getOldStateSection());

        // What resumes is the saved section, whichever is asked for.
        Assert.Equal(["角色离开了重连状态", "重连状态返回"], Change(CopyRewardSection));
        Assert.Contains(new Sent("Map", null, "ClearMapEntity"), _client.ToLua);
        // After the return the section asked for is the current one and the saved one is reset to
        // NoneSection, so a later change cannot return a second time.
        Assert.Equal((CopyRewardSection, NoneSection), (States.getCurStateSection(), States.getOldStateSection()));
    }

    [Fact]
    public void A_logout_during_a_reconnect_drops_the_saved_section_and_an_unknown_state_has_no_handler()
    {
        Change(CopySection);
        Change(ReconnectSection);
        // Leaving for a logout logs a plain departure instead of a return. The next change then
        // enters the game state normally, which shows that the saved section is gone.
        Assert.Equal(["角色离开了重连状态", "离开重连状态", "角色进入了退出状态"], Change(LogoutSection));
        Assert.Equal(["角色离开了退出状态", "角色进入了游戏状态"], Change(CopySection));
        // The old handler still leaves, but nothing enters. With no handler in place, TryReconnect
        // then sends nothing and the change to -1 has nobody to log a departure.
        Assert.Equal(["角色离开了游戏状态"], Change(0x60001));

        _client.ToLua.Clear();
        _client.Send("GameMain", "TryReconnect");
        _client.Host.Run(1);
        Assert.Empty(_client.ToLua);
        Assert.Empty(Change(-1));
    }

    [Theory]
    [InlineData(SceneChangeSection, null, false)]
    [InlineData(SceneChangeSection, "data", true)]
    [InlineData(CopyRewardSection, null, true)]
    [InlineData(GameSceneSection, null, true)]
    public void The_saved_section_decides_whether_the_scene_is_entered_again(int section, object? data, bool enters)
    {
        States.ChangeState(section, data);
        _client.Host.Step();
        // With this flag set, a change to the section already held is no longer ignored. The
        // change uses the flag up, so it has to read false afterwards.
        States.HasReconnectOver = true;

        // Passes null even in the row with "data", so the different outcome of that row comes from
        // the data given with the first change.
        States.ChangeState(section, null);

        Assert.Equal((enters, false), (ProxyUtil.NetProxy!.IsNeedReconnect, States.HasReconnectOver));
    }

    /// <summary>
    /// The login menu has no limit. Login and gateway take 19.5 s each, 39 s together, without a
    /// failure, so the count restarts for the second server. Naming GatewaySection again does not
    /// restart it: 19.5 + 0.5 reaches 20 and reports once, and 30 s more add nothing.
    /// SelChaMenuSection then finds no link and reports within half a second, also once.
    /// </summary>
    [Fact]
    public void Each_server_has_twenty_seconds_and_afterwards_a_missing_link_is_reported_at_once()
    {
        (int Section, float Seconds, int Failures)[] steps =
        [
            (LoginMenuSection, 30, 0), (LoginSection, 19.5f, 0), (GatewaySection, 19.5f, 0), (GatewaySection, 0.5f, 1),
            (GatewaySection, 30, 1), (SelChaMenuSection, 0.5f, 2), (SelChaMenuSection, 5, 2),
        ];
        foreach (var step in steps)
        {
            Change(step.Section);
            _client.Host.Run(step.Seconds, 0.5f);
            Assert.Equal(step.Failures, Failures);
        }
    }

    [Theory]
    [InlineData(LoadDataSection, "无法连接到互联网呢")]
    [InlineData(connectFailedSection, "无法连接到互联网呢")]
    [InlineData(ReplacedLogoutSection, "您的账号已在其他地方登陆")]
    [InlineData(KickedOutLogoutSection, "与游戏断开连接")]
    [InlineData(LogoutSection, null)]
    [InlineData(NormalLogoutSection, null)]
    public void An_end_that_the_player_did_not_ask_for_is_explained_once(int section, string? text)
    {
        Faults.Expect("LanguageFormat failed");
        Change(section);
        _client.Host.Run(1);

        var prompts = _client.ToLua.Where(sent => sent is { Name: "Prompt", Type: "ReloginConfirm" });
        // Compares only the words before the first full-width comma. As whole sequences are
        // compared, a second prompt would fail, and so would any prompt in the rows with null.
        Assert.Equal(text is null ? [] : [text], prompts.Select(sent => $"{sent.Body}".Split('，')[0]));
    }

    /// <summary>The lines that the machine and its handlers log.</summary>
    private string[] Change(int section)
    {
        // Debug lines are written only with this switch on. Clearing the log makes the result
        // cover this one change.
        LogManager.IsDebug = true;
        _client.Host.ClearLog();
        States.ChangeState(section, null);
        // Cuts a line at blanks and full-width colons and takes the second piece: the first is the
        // coloured level mark, the second the message without its details.
        return [.. _client.Log.Where(line => line.Contains("状态")).Select(line => line.Split(' ', '：')[1])];
    }
}
