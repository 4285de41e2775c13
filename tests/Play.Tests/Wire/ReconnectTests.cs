using message;

namespace Play.Tests.Wire;

public sealed class ReconnectTests : IDisposable
{
    private const int Hub = GameStateSection.GameSceneSection;

    private readonly PlaySession _session = new PlaySession().EnterPlay();

    private IEnumerable<string> Requests => _session.Arrived.Where(request => request is not C2S_Ping).Select(r => r.GetType().Name[4..]);

    public void Dispose() => _session.Dispose();

    [Fact]
    public void Without_a_server_the_client_tries_at_1_3_6_and_10_seconds_and_asks_after_15()
    {
        Faults.Expect("TCP server");
        _session.Server.Switches.GatewayReachable = false;
        CutLink();
        Assert.Contains(new Sent("AI", null, "StopMasterAI"), _session.Client.Notifications);
        Assert.Equal(new Sent("Wait", false, "StartWait"), _session.Client.ToLua[^1]);

        float[] waits = [.. Enumerable.Range(1, 4).Select(tries => _session.SecondsUntil(() => _session.Dials == tries))];
        Assert.Equal([1, 2, 3, 4], waits);
        Assert.Equal(5.1f, _session.SecondsUntil(() => _session.WasPrompted("Try again?", "ReconnectConfirm")));
        Assert.Equal(new Sent("Wait", true, "StopWait"), _session.Client.ToLua[^2]);

        int dials = _session.Dials;
        _session.Client.Host.Run(30, PlaySession.FrameLength);
        Assert.Equal(dials, _session.Dials);

        _session.Server.Switches.GatewayReachable = true;
        _session.Client.Send("GameMain", "TryReconnect");
        Assert.Equal(1, _session.SecondsUntil(() => _session.Dials > dials));
        _session.Await(() => _session.Section == Hub);
    }

    [Fact]
    public void Requests_held_over_a_cut_link_arrive_once_in_order_and_only_after_the_gateway_has_confirmed()
    {
        CutLink();
        _session.Request(new C2S_WaveEnd());
        _session.Request(new C2S_SyncPos());
        _session.Request(new C2S_NextWave());
        DoorProxy.Send(new C2S_ChatHistory());
        _session.Request(new C2S_LeaveCopy());

        _session.AwaitRedial(Hub);
        DoorProxy.Send(new C2S_ArenaOpen());
        _session.Play(10);

        Assert.Equal(["ConnectGateway", "WaveEnd", "NextWave", "LeaveCopy", "EnterScene", "ArenaOpen"], Requests);
        Assert.True(_session.Arrived.OfType<C2S_EnterScene>().Single().reconnectFlag);
        Assert.Contains(new Sent("Entity", null, "ClearEntityExceptMaster"), _session.Client.Notifications);
        Assert.Contains(new Sent("Map", null, "ClearMapEntity"), _session.Client.ToLua);
        Assert.False(ManagerUtil.GameStateManager!.HasReconnectOver);
    }

    [Fact]
    public void Swallowed_pongs_close_the_link_after_nine_seconds_and_what_waited_for_them_is_not_lost()
    {
        _session.Server.Switches.SwallowPongs = true;
        float untilPing = _session.SecondsUntil(() => _session.Link.AwaitsPong);
        _session.Request(new C2S_CopyEnd());

        float untilLoss = _session.SecondsUntil(() => _session.Section == GameStateSection.ReconnectSection);
        Assert.Equal(3, untilPing);
        Assert.InRange(untilLoss, 6, 6.1f);
        _session.Await(() => _session.Arrived.Count == 3);
        Assert.Empty(Requests);

        _session.Server.Switches.SwallowPongs = false;
        _session.AwaitRedial(Hub);
        _session.Play(10);
        Assert.Equal(["ConnectGateway", "CopyEnd", "EnterScene"], Requests);
    }

    [Fact]
    public void Held_requests_leave_one_a_frame_once_a_ping_has_come_back()
    {
        _session.Request(new C2S_FollowTeam());
        _session.Request(new C2S_LeaveCopy());
        DoorProxy.Send(new C2S_ArenaOpen());
        Assert.True(SpinWait.SpinUntil(() => !_session.Link.AwaitsPong, 20_000));
        Assert.IsType<C2S_Ping>(_session.Arrived.First());
        Assert.Empty(Requests);

        for (int frame = 1; frame <= 3; frame++)
        {
            Assert.True(_session.Link.IsNeedReconnect);
            _session.Client.Host.Step();
            Assert.True(SpinWait.SpinUntil(() => Requests.Count() == frame, 20_000));
        }

        Assert.Equal(["FollowTeam", "LeaveCopy", "ArenaOpen"], Requests);
    }

    [Fact]
    public void A_confirmation_left_over_from_an_earlier_link_does_not_resume_play()
    {
        ManagerUtil.GameStateManager!.HasReconnectOver = true;
        CutLink();
        Assert.False(ManagerUtil.GameStateManager.HasReconnectOver);
        _session.Request(new C2S_NextWave());
        _session.Server.Switches.ForgetSessions();

        _session.AwaitRedial(GameStateSection.KickedOutLogoutSection);

        Assert.DoesNotContain("EnterScene", Requests);
    }

    [Fact]
    public void A_link_lost_on_the_way_back_to_the_list_ends_in_a_prompt_and_not_in_endless_waiting()
    {
        // The pong proves that the server has taken the character out of the game.
        DoorProxy.Send(new C2S_Back2CharacterList());
        _session.Play(3.1f);

        CutLink();

        _session.AwaitRedial(GameStateSection.KickedOutLogoutSection);
    }

    [Fact]
    public void After_a_restart_of_the_server_the_player_is_asked_to_log_in_and_stands_where_they_stood()
    {
        ulong guid = _session.Character.characterGUID;
        var (x, z) = (_session.Character.posX, _session.Character.posZ);
        _session.Request(new C2S_SyncMoveStop { curX = x, curZ = z, curHeading = 90 });
        _session.Await(() => _session.Server.World.FindPlayer(guid)!.Pose.Heading == 90);

        _session.RestartServer();
        _session.Await(() => _session.Section == GameStateSection.ReconnectSection);
        _session.AwaitRedial(GameStateSection.KickedOutLogoutSection);
        _session.Await(() => _session.WasPrompted("Log in again.", "ReloginConfirm"));

        _session.Link.Close();
        _session.Request(new C2S_LeaveCopy());
        Assert.True(_session.Link.IsNeedReconnect);
        _session.Client.Facade.ClearAllProxy([]);
        Assert.False(_session.Link.IsNeedReconnect);

        var character = _session.EnterPlay().Character;
        Assert.Equal((guid, x, z, 90), (character.characterGUID, character.posX, character.posZ, character.heading));
    }

    private void CutLink()
    {
        _session.Server.Switches.CutLinks();
        _session.Await(() => _session.Section == GameStateSection.ReconnectSection);
    }
}
