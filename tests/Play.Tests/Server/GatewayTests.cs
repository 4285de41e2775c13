/*
 * Tests the gateway from the client's side, over links that a scripted client opens: entering the
 * game, broken and oversized bodies, reconnecting, logging out, silent lines, dismissal and the
 * queue. LogInAsync leads to the character list and EnterGameAsync on into play, while
 * DialGatewayAsync gives a bare link on which a session key can be presented. AskAsync sends and
 * awaits an answer, NextAsync awaits a record the server sends, and Pass moves the server's time
 * on without a real wait.
 */
using message;
using Protocol;

namespace Play.Tests.Servers;

public sealed class GatewayTests : ServerFixture
{
    [Fact]
    public async Task An_entry_brings_the_data_in_order_and_the_time_only_once_a_session()
    {
        var ann = await LogInAsync("ann");
        ulong guid = (await ann.CreateAsync("Ann")).characterInfo!.characterGUID;

        var first = await ann.EnterGameAsync(guid);
        ann.Send(new C2S_SaveClientData { datas = [1, 2] });
        await ann.AskAsync<S2C_Back2CharacterList>(new C2S_Back2CharacterList());
        var second = await ann.EnterGameAsync(guid);

        // The first five records must come in this order; the slice at the end leaves the rest
        // open.
        Assert.True(first is [S2C_EnterGame, S2C_SyncTime, S2C_CharacterInfoBegin, S2C_CharacterBasicInfo, S2C_AttributeChanged, ..]);
        // Except works on sets and so drops repeated types as well as S2C_SyncTime. The second
        // entry must therefore send each type once, in the same order as the first.
        Assert.Equal(first.Select(record => record.GetType()).Except([typeof(S2C_SyncTime)]), second.Select(record => record.GetType()));
        Assert.Equal("{}"u8.ToArray(), first.OfType<S2C_CharacterClientInfo>().Single().datas);
        Assert.Equal([1, 2], second.OfType<S2C_CharacterClientInfo>().Single().datas);
    }

    [Fact]
    public async Task Packets_sent_before_the_client_has_switched_its_key_do_not_disturb_the_stream()
    {
        var client = await DialGatewayAsync(switchKeyOn: false);
        // These two leave before the client switches its key, the rest after it. The Pong answers
        // the early ping, and the UnknownSession error shows that the last record was still read
        // correctly after a request made too soon and a body that is no record.
        client.Send(new C2S_Ping());
        client.Send(new C2S_SyncPos());
        client.SwitchKeyOn();
        client.Send(new C2S_GetCharacterList());
        client.SendBody([0x7F, 0xFF]);
        client.Send(new C2S_ConnectGateway { account = "ann", sessionKey = "" });

        await client.NextAsync<S2C_Pong>();
        Assert.Equal((int)ErrorId.UnknownSession, (await client.NextAsync<S2C_ConnectGateway>()).error!.id);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_long_body_arrives_whole_and_a_spoiled_one_is_noticed(bool bytewise)
    {
        var ann = await LogInAsync("ann");
        Server.Switches.SplitBytewise = bytewise;
        Server.Switches.SendLongBody("ann", 200_000);
        // Up to 100 bytes above the requested length are allowed. The bytewise case must deliver
        // the same body although it arrives in tiny pieces.
        Assert.InRange((await ann.NextAsync<S2C_CharacterClientInfo>()).datas!.Length, 200_000, 200_100);

        Server.Switches.SpoilNextChecksum();
        Server.Switches.SendLongBody("ann", 5);
        // The length is harmless this time, so the exception the client's reader throws comes from
        // the checksum alone.
        await Assert.ThrowsAsync<Net.Message.InvalidDataPackageException>(ann.NextAsync<S2C_CharacterClientInfo>);
    }

    [Fact]
    public async Task A_broken_record_or_a_body_too_long_ends_its_link_and_no_other()
    {
        var (ann, bo, cy) = (await LogInAsync("ann"), await LogInAsync("bo"), await LogInAsync("cy"));

        // Each of the two offends in its own way, bo with a malformed record and cy with a million
        // bytes in one body. Ann's Pong at the end shows that the damage stays within their links.
        bo.SendBody([0x06, 0x04, 0x0A, 0x7F]);
        cy.Send(new C2S_SaveClientData { datas = new byte[1_000_000] });

        Assert.True(await bo.IsClosedByServerAsync());
        Assert.True(await cy.IsClosedByServerAsync());
        await ann.AskAsync<S2C_Pong>(new C2S_Ping());
    }

    [Fact]
    public async Task A_reconnect_replaces_the_old_link_and_only_play_can_be_resumed()
    {
        var (old, _) = await EnterGameAsync("ann");
        var ann = await DialGatewayAsync();
        Assert.Equal((int)ErrorId.UnknownSession, (await ann.PresentAsync("ann", "another key")).error!.id);

        // The same link that was just refused for a wrong key may present the right one. Success
        // closes the old link, which is checked below.
        Assert.Null((await ann.PresentAsync("ann", old.SessionKey)).error);
        await ann.NextAsync<S2C_ReconnectOver>();
        ann.Wants = code => code == Message.MessageCode.S2C_Back2CharacterList;
        Assert.True(await old.IsClosedByServerAsync());

        await ann.AskAsync<S2C_Back2CharacterList>(new C2S_Back2CharacterList());
        // Ann has gone back to the character list, so the key that resumed play a moment ago is
        // now unknown.
        Assert.Equal((int)ErrorId.UnknownSession, (await (await DialGatewayAsync()).PresentAsync("ann", old.SessionKey)).error!.id);
    }

    [Fact]
    public async Task A_session_ends_with_its_logout_and_an_unused_key_with_its_time()
    {
        var ann = await LogInAsync("ann");
        // Bo logs in at the login port but never takes the key to the gateway. The key is the
        // third of the returned parameters.
        string unused = (await ScriptedClient.LogInAsync(Server.LoginPort, "bo", "secret")).errParams[2];
        Assert.True((await ann.AskAsync<S2C_UserLogout>(new C2S_UserLogout())).exitGame);
        Assert.NotNull((await (await DialGatewayAsync()).PresentAsync("ann", ann.SessionKey)).error);

        Pass(TimeSpan.FromMinutes(3));
        Assert.NotNull((await (await DialGatewayAsync()).PresentAsync("bo", unused)).error);
    }

    [Fact]
    public async Task A_line_that_has_gone_dead_is_noticed_soon_once_the_client_has_pinged_late_in_its_first_load_and_not_while_a_hero_is_chosen()
    {
        // Ann has pinged in play, bo is in play without a ping, and cy has pinged while still
        // choosing a hero. After 31 silent seconds ann is cut off and bo is not; 181 seconds later
        // bo is cut off too, while cy still gets an answer after 212 seconds in all.
        var ((ann, _), (bo, _), cy) = (await EnterGameAsync("ann"), await EnterGameAsync("bo"), await LogInAsync("cy"));
        await ann.AskAsync<S2C_Pong>(new C2S_Ping());
        await cy.AskAsync<S2C_Pong>(new C2S_Ping());

        Pass(TimeSpan.FromSeconds(31));
        Assert.True(await ann.IsClosedByServerAsync());
        await bo.AskAsync<S2C_SyncTime>(new C2S_SyncTime());

        Pass(TimeSpan.FromSeconds(181));
        Assert.True(await bo.IsClosedByServerAsync());
        await cy.AskAsync<S2C_Pong>(new C2S_Ping());
    }

    /// <summary>
    /// Both ways of losing the seat, a kick and a second login to the same account, must lead to
    /// the same farewell with a different reason.
    /// </summary>
    [Theory]
    [InlineData(LogoutReason.Kicked)]
    [InlineData(LogoutReason.LoggedInElsewhere)]
    public async Task A_dismissed_client_hears_why_and_has_time_to_leave(LogoutReason reason)
    {
        var (ann, _) = await EnterGameAsync("ann");
        if (reason == LogoutReason.Kicked)
        {
            Server.Switches.Kick("ann");
        }
        else
        {
            await LogInAsync("ann");
        }

        Assert.Equal((int)reason, (await ann.NextAsync<S2C_UserLogout>()).logoutReason);
        ann.Send(new C2S_GetCharacterList());
        // The dismissed link still answers a ping, so the client has time to read the reason; it
        // is closed once 11 more seconds have passed.
        await ann.AskAsync<S2C_Pong>(new C2S_Ping());
        Pass(TimeSpan.FromSeconds(11));
        Assert.True(await ann.IsClosedByServerAsync());
    }

    [Fact]
    public async Task The_queue_moves_in_order_and_has_a_limit()
    {
        // With one seat and two places in the queue, ann plays, bo and cy wait at 1 and 2, and di,
        // the fourth, is refused.
        Start(options => options with { Capacity = 1, QueueLimit = 2 });
        var (ann, bo, cy) = (await LogInAsync("ann"), await LogInAsync("bo"), await LogInAsync("cy"));
        Assert.Equal(1, (await bo.NextAsync<S2C_NotifyEnterQueue>()).queuePosition);
        Assert.Equal(2, (await cy.NextAsync<S2C_NotifyEnterQueue>()).queuePosition);
        var (di, refusal) = await ScriptedClient.AtGatewayAsync(Server.LoginPort, "di");
        di.Dispose();
        Assert.Equal((int)ErrorId.QueueFull, refusal.error!.id);

        // A request that belongs to a seat must neither break the waiting link nor change its
        // place: cy is still second.
        cy.Send(new C2S_GetCharacterList());
        Assert.Equal(2, (await cy.AskAsync<S2C_LoginWaitQueue>(new C2S_LoginWaitQueue())).queuePosition);

        ann.Send(new C2S_UserLogout());
        await bo.NextAsync<S2C_NotifyLeaveQueue>();
        await bo.AskAsync<S2C_GetCharacterList>(new C2S_GetCharacterList());
        // This record comes unasked. Bo has taken ann's seat, so cy moves from 2 to 1 and is told
        // so.
        Assert.Equal(1, (await cy.NextAsync<S2C_LoginWaitQueue>()).queuePosition);

        // Outside play no seat is kept for a lost link.
        bo.Dispose();
        await cy.NextAsync<S2C_NotifyLeaveQueue>();
    }
}
