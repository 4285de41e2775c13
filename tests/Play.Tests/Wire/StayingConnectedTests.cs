/*
 * Checks that a client's link to a server holds through long play, a restart, split or spoiled
 * packets and missing pongs. EnterPlay logs in and hands back the session, which a test then moves
 * on with Play or waits on with Await. The server's Switches must be thrown before the traffic
 * they are to affect. Outcomes are read from Arrived, ToLua, Link and the host's Problems.
 */
using message;
using Net.Message;
using SimpleNetwork;

namespace Play.Tests.Wire;

public sealed class StayingConnectedTests
{
    [Fact]
    public void A_new_player_logs_in_gets_a_character_and_stays_for_ten_minutes()
    {
        using var session = new PlaySession().EnterPlay();
        // The shift drops the low 14 bits of the id, so 4 stands for ids from 65536 to 81919.
        Assert.Equal(("Ann", 2, 4), (session.Character.characterName, session.Character.characterType, session.Character.objectID >> 14));

        // The machine is on UTC, where it is noon; the game's dates are in UTC+8.
        Assert.Equal("2026-01-01 20:00:00", ServerDateTime.GetDateTimeString());

        session.Play(610);

        Assert.Equal(GameStateSection.GameSceneSection, session.Section);
        Assert.Equal(0, session.Dials);
        // One ping in about three seconds gives some 203 in 610 seconds; the range leaves room for
        // frame timing.
        Assert.InRange(session.Arrived.OfType<C2S_Ping>().Count(), 196, 204);
        Assert.Equal(2, session.Arrived.OfType<C2S_SyncTime>().Count());
        Assert.DoesNotContain(session.Client.ToLua, sent => sent.Type == "ConnectServerFailed");
        Assert.Empty(session.Client.Host.Problems);
    }

    [Fact]
    public void Client_data_saved_in_one_session_comes_back_in_the_next()
    {
        using var session = new PlaySession().EnterPlay();
        session.Client.Send("GameMain", "SaveShieldGuids", "7|灯");

        // The pong proves that the request before it has been handled.
        session.Play(3.1f);
        // The link is closed and the proxies are cleared before the restart, so the text can't
        // come from client memory at the second login.
        session.Link.Close();
        DoorProxy.ChangeSection(GameStateSection.LoginMenuSection);
        session.Client.Facade.ClearAllProxy([]);
        session.RestartServer();
        session.EnterPlay();

        Assert.Equal(new Sent("Social", "7|灯", "InitShieldGuids"), session.Client.ToLua.Last(sent => sent.Name == "Social"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_long_body_arrives_whole(bool bytewise)
    {
        using var session = new PlaySession().EnterPlay();
        session.Server.Switches.SplitBytewise = bytewise;

        session.Server.Switches.SendLongBody(DoorProxy.Account, 200_000);

        session.Await(() => ProxyUtil.GameMainProxy!.ClientData!.completedGuideKeys.Length == 200_000);
        Assert.Empty(session.Client.Host.Problems);
    }

    [Fact]
    public void A_spoiled_checksum_costs_its_packet_and_leaves_the_link_open()
    {
        Faults.Expect("check sum failed!");
        using var session = new PlaySession().EnterPlay();
        // The switch spoils one checksum, so it is set right before the body that is to be lost.
        session.Server.Switches.SpoilNextChecksum();

        session.Server.Switches.SendLongBody(DoorProxy.Account, 5);

        session.Await(() => session.Client.Host.Problems.Any(problem => problem.Contains(nameof(InvalidDataPackageException))));
        Assert.Equal("", ProxyUtil.GameMainProxy!.ClientData!.completedGuideKeys);
        Assert.True(session.Link.Connected);
    }

    [Fact]
    public void A_server_under_a_debugger_may_leave_pings_unanswered()
    {
        using var session = new PlaySession(serverIsDebug: true).EnterPlay();
        session.Server.Switches.SwallowPongs = true;

        // At the usual pace thirty seconds would bring about ten pings, yet three messages are
        // expected in total and the link stays open.
        session.Client.Host.Run(30, PlaySession.FrameLength);

        session.Await(() => session.Arrived.Count >= 3);
        Assert.Equal((true, 3), (session.Link.Connected, session.Arrived.Count));
    }
}
