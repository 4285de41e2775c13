using message;
using Message;

namespace Play.Tests.Servers;

public sealed class RoomTests : ServerFixture
{
    [Fact]
    public async Task A_burst_of_steps_is_spread_over_ticks_and_none_is_lost()
    {
        var (ann, bo) = await MeetAsync();

        float[] steps = [.. Enumerable.Range(0, 60).Select(step => step / 4f)];
        Array.ForEach(steps, step => ann.Send(new C2S_SyncPos { curX = step }));

        foreach (float step in steps)
        {
            Assert.Equal(step, (await bo.NextAsync<S2C_SyncPos>()).curX);
        }
    }

    [Fact]
    public async Task Players_in_a_room_see_each_other_come_walk_return_and_go()
    {
        var (ann, annInfo) = await EnterGameAsync("ann");
        var (bo, boInfo) = await EnterGameAsync("bo");
        ann.Send(new C2S_EnterScene());
        var seen = (await bo.AskAsync<S2C_AddPlayer>(new C2S_EnterScene())).visibleInfo!;
        Assert.Equal(("ann", ""), (seen.characterName, seen.account));
        await ann.NextAsync<S2C_AddPlayer>();

        bo.Send(new C2S_SyncPos { curX = float.NaN });
        bo.Send(new C2S_SyncPos { objectID = annInfo.objectID, curX = 5, toX = 6 });
        var step = await ann.NextAsync<S2C_SyncPos>();
        Assert.Equal((boInfo.objectID, 5, 6), (step.objectID, step.curX, step.toX));

        var again = await DialGatewayAsync();
        await again.PresentAsync("ann", ann.SessionKey);
        await again.NextAsync<S2C_ReconnectOver>();
        Assert.Equal(5, (await again.AskAsync<S2C_AddPlayer>(new C2S_EnterScene { reconnectFlag = true })).visibleInfo!.posX);

        // A player whose link is lost stands there until the time for a reconnect is over.
        bo.Dispose();
        var gone = again.NextAsync<S2C_RemoveObject>();
        Assert.True(SpinWait.SpinUntil(() => Server.GatewayListener.Links.Count() == 1, 20_000));
        Pass(TimeSpan.FromMinutes(4));
        Assert.NotNull(Server.Sessions.Find("bo"));
        Pass(TimeSpan.FromMinutes(2));
        Assert.Equal((uint)boInfo.objectID, (await gone).objectID);
    }

    [Fact]
    public async Task Nobody_gets_anywhere_sooner_than_by_walking()
    {
        var (ann, bo) = await MeetAsync();
        async Task<float> FirstBelievedAsync(params float[] places)
        {
            Array.ForEach(places, x => ann.Send(new C2S_SyncMoveStop { curX = x }));
            return (await bo.NextAsync<S2C_SyncMoveStop>()).curX;
        }

        Assert.Equal(25, await FirstBelievedAsync(200, 25));
        Assert.Equal(26, await FirstBelievedAsync(50, 26));

        Pass(TimeSpan.FromSeconds(10));
        Assert.Equal(200, await FirstBelievedAsync(300, 200));

        // Standing still saves up no leap.
        Pass(TimeSpan.FromMinutes(1));
        Assert.Equal(201, await FirstBelievedAsync(201));
        Assert.Equal(202, await FirstBelievedAsync(300, 202));
    }

    [Fact]
    public async Task Requests_of_every_kind_with_absurd_values_in_any_order_harm_nobody_else()
    {
        var (ann, annInfo) = await EnterGameAsync("ann");
        ann.Send(new C2S_EnterScene());
        var (mallory, own) = await EnterGameAsync("mallory");
        mallory.Wants = code => code == MessageCode.S2C_Pong;
        var requests = new AbsurdRequests(seed: 7, guids: [annInfo.characterGUID, own.characterGUID]);

        for (int round = 0; round < 20; round++)
        {
            mallory.Send(new C2S_EnterGame { characterGUID = own.characterGUID });
            mallory.Send(new C2S_EnterScene());
            Array.ForEach(requests.Some(30), mallory.Send);
            await mallory.AskAsync<S2C_Pong>(new C2S_Ping());
        }

        ann.Wants = code => code is MessageCode.S2C_Back2CharacterList or MessageCode.S2C_GetCharacterList;
        await ann.AskAsync<S2C_Back2CharacterList>(new C2S_Back2CharacterList());
        var list = await ann.AskAsync<S2C_GetCharacterList>(new C2S_GetCharacterList());
        Assert.Equal("ann", Assert.Single(list.characterInfo).characterName);

        // What was saved of it all can be read again.
        Start(options => options);
    }

    /// <summary>Two players whose scene stands; the second has been told of the first.</summary>
    private async Task<(ScriptedClient, ScriptedClient)> MeetAsync()
    {
        var ((ann, _), (bo, _)) = (await EnterGameAsync("ann"), await EnterGameAsync("bo"));
        ann.Send(new C2S_EnterScene());
        await bo.AskAsync<S2C_AddPlayer>(new C2S_EnterScene());
        return (ann, bo);
    }
}
