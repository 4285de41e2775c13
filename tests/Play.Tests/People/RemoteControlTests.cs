/*
 * Checks how a stranger's body follows reported moves, stops, casts, pushes, deaths and revivals,
 * also when it is hidden or not yet loaded. Tests call Players directly, send a notification or
 * let the game receive a server message, then run the game for a while and compare the body with
 * the reported point, heading and state. The town is shared by the class and emptied before each
 * test, and stranger 1 is the one under test.
 */
using Client.Entities;
using Client.Players;
using static Play.Tests.People.Strangers;

namespace Play.Tests.People;

/// <summary>How another player's body follows the server's reports.</summary>
public sealed class RemoteControlTests(Strangers town) : IClassFixture<Strangers>
{
    private static readonly Vector3 Nowhere = new(5000, 0, 5000);

    private readonly Strangers _town = town.Emptied();

    private static PlayerControl Control => Players.GetPlayerCtrl(Id(1))!;

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Seen_or_not_it_ends_a_cast_walks_on_and_arrives_on_the_point_with_the_reported_heading(bool isShown)
    {
        // A count of 2.0 leaves the stranger shown, 1.0 hides them.
        Notify("Setting", "SetPlayerCount", isShown ? 2.0 : 1.0);
        var (body, goal) = (_town.Add(1), Ahead(4));
        Players.UseSkill(Id(1), Skill(), 0, goal);
        _town.Game.RunUntil(() => Control.IsCurState(PlayerState.COMBAT_SKILL), 1);
        if (isShown)
        {
            // A stop reported during the cast must not break it off: after 0.3 seconds the shown
            // body is still casting.
            Players.SyncStop(Id(1), goal, 90);
            _town.Game.Run(0.3f);
            Assert.True(Control.IsCurState(PlayerState.COMBAT_SKILL));
        }

        _town.Game.RunUntil(() => Control.IsCurState(PlayerState.IDLE), 4);
        // The stop is reported once more after the cast, so both cases walk from the same kind of
        // start, an idle body.
        Players.SyncStop(Id(1), goal, 90);
        _town.Game.Run(1.5f);

        Assert.True(Control.IsCurState(PlayerState.IDLE));
        Assert.InRange((body.Transform.Position - goal).Flat.Length(), 0, 1e-3f);
        Assert.Equal(90, body.Transform.EulerAngles.Y, 0.1f);
    }

    [Fact]
    public void A_report_in_the_frame_after_an_arrival_is_not_lost()
    {
        var body = _town.Add(1).Transform;
        Players.SyncMove(Id(1), Ahead(1), 0);
        // RunUntil returns as soon as the body is on the first point, so the next report falls
        // right on the change from walking to standing.
        _town.Game.RunUntil(() => (body.Position - Ahead(1)).Flat.Length() < 1e-3f, 2);
        Players.SyncStop(Id(1), Ahead(3), 0);
        _town.Game.Run(1);
        Assert.InRange((body.Position - Ahead(3)).Flat.Length(), 0, 1e-3f);
    }

    [Fact]
    public void Off_the_ground_a_move_goes_on_but_a_stop_a_push_and_what_is_no_number_are_dropped()
    {
        // The points off the ground make the game log this fault, so it is announced before the
        // first of them is sent.
        Faults.Expect("SamplePosition");
        var body = _town.Add(1).Transform;
        var start = body.Position;
        Players.SyncStop(Id(1), Nowhere, 0);
        Players.HandleBeatBack(Id(1), Nowhere, 0);
        // This point is a good one; the heading that is no number is enough to drop the report.
        Players.SyncMove(Id(1), Ahead(2), float.NaN);
        _town.Game.Run(0.3f);
        Assert.Equal(start, body.Position);

        // A push to a good point works without a single step. Heading 0 faces +Z although the
        // point lies towards -Z, so the body does not turn to where it is thrown.
        Players.HandleBeatBack(Id(1), Ahead(2), 0);
        Assert.InRange((body.Position - Ahead(2)).Flat.Length(), 0, 1e-3f);
        Assert.InRange(body.Forward.Z, 0.99f, 1.01f);

        // NaN > 0 is false, so the check below fails if the bad speed ever reaches the agent.
        Players.HandleAttributeChange(Id(1), [new() { attrType = (int)AttributeType.MOVE_SPEED, attrValue = float.NaN }]);
        Players.GetPlayer(Id(1))!.UpdateSpeed();
        Assert.True(Players.GetPlayer(Id(1))!.NavMeshAgent!.Speed > 0);

        // Unlike the stop and the push above, a move to the same far point is taken up.
        Players.SyncMove(Id(1), Nowhere, 0);
        _town.Game.Step();
        Assert.True(Control.IsCurState(PlayerState.MOVE));
    }

    [Fact]
    public void One_who_is_thrown_back_is_there_at_once_and_is_seen_flying_there()
    {
        var body = _town.Add(1);
        // The figure hangs below the body's root. The root jumps to the new point at once, while
        // the figure is still at the old one and catches up within 0.3 seconds.
        var (figure, start) = (body.GetComponent<AvatarInfo>()!.body!.Transform.Parent!, body.Transform.Position);

        Players.HandleBeatBack(Id(1), Ahead(2), 0);
        Assert.InRange((body.Transform.Position - Ahead(2)).Flat.Length(), 0, 1e-3f);
        Assert.InRange((figure.Position - start).Flat.Length(), 0, 1e-3f);

        _town.Game.Run(0.3f);
        Assert.InRange((figure.Position - Ahead(2)).Flat.Length(), 0, 1e-3f);
    }

    [Fact]
    public void What_one_does_while_waiting_for_a_body_shows_on_it()
    {
        var (there, info) = (Ahead(5), _town.Describe(1, job: 1, 2101, 5001));
        _town.Announce(info);
        _town.Game.Receive(new message.S2C_SyncMoveStop { objectID = (uint)Id(1), curX = there.X, curY = there.Y, curZ = there.Z, curHeading = 90 });
        // The body must end up with mount 4001 and cloth 2102, and without wing 5001, which is
        // reported as taken off.
        _town.Game.Receive(new message.S2C_SyncVisibleItems { objectId = Id(1), equipInfo = { Item(4001), Item(2102), Item(5001, isWorn: false) } });
        _town.Game.Receive(new message.S2C_CreatureDie { objectID = Id(1) });
        _town.Game.Receive(new message.S2C_Relive { reliverGuid = info.characterGUID });
        // Proves that all the messages came before the body did; otherwise the test would only
        // cover an ordinary update.
        Assert.True(Players.PlayerIsAdding(Id(1)));

        _town.Game.Run(1.5f);
        var body = Body(1);
        Assert.InRange((body.Transform.Position - there).Flat.Length(), 0, 1e-3f);
        Assert.Equal(90, body.Transform.EulerAngles.Y, 0.1f);
        Assert.Equal((4001, true), (body.MountID, body.MountTF is not null));
        Assert.Equal(2102, ProxyUtil.AvatarProxy!.GetAvatarClothID(body.Node.InstanceId));
        Assert.Null(ProxyUtil.AvatarProxy.GetWingGO(Id(1)));
        Assert.False(body.Animator!.CurrentState().Is("Death"));
    }

    [Fact]
    public void One_who_fell_while_waiting_for_a_body_lies_still_until_revived()
    {
        Players.AddPlayer(new message.S2C_AddPlayer { playerID = (uint)Id(1), visibleInfo = _town.Describe(1) });
        Notify("Player", "PlayerDeath", Id(1));
        _town.Game.Run(2);
        // The start is read only now, since there was no body to measure before.
        var (body, start) = (Body(1), Body(1).Transform.Position);
        Players.SyncStop(Id(1), Ahead(3), 0);
        _town.Game.Run(1);
        Assert.True(body.Animator!.CurrentState().Is("Death"));
        // The stop report must not move the dead. CurHP reads 500 while they lie there and 900
        // once revived.
        Assert.Equal((500, start), (body.PlayerBasicInfo!.CurHP, body.Transform.Position));

        body.Revive();
        _town.Settle();
        Players.SyncStop(Id(1), Ahead(3), 0);
        _town.Game.Run(1.5f);
        Assert.Equal((900, true), (body.PlayerBasicInfo.CurHP, body.Animator.CurrentState().Is("Idle")));
        Assert.InRange((body.Transform.Position - Ahead(3)).Flat.Length(), 0, 1e-3f);
    }

    [Fact]
    public void One_who_falls_while_transformed_and_hidden_comes_back_whole()
    {
        var body = _town.Add(1, job: 1, 3001, 5001);
        Notify("Setting", "SetPlayerCount", 1.0);
        Players.UseSkill(Id(1), 5001, 0, Vector3.Zero);
        // The hidden layer has to be reached before the death, so that the fall meets a body both
        // transformed and out of sight.
        _town.Game.RunUntil(() => body.Node.Layer == Layers.PLAYER_OUT_SCENES, 1);
        Notify("Player", "PlayerDeath", Id(1));
        _town.Game.Run(6);
        body.Revive();
        Notify("Setting", "SetPlayerCount", 2.0);
        _town.Settle();

        Assert.True(Control.IsCurState(PlayerState.IDLE));
        Assert.True(body.Animator!.CurrentState().Is("Idle"));
        // Order sorts the distinct layers, so the expected pair is in rising order. A part left on
        // the hidden layer would add a third value.
        Assert.Equal([Layers.PLAYER, Layers.APPEARANCE], Drawn(body.Node).Select(part => part.Node.Layer).Distinct().Order());
    }

    private static int Skill() => Client.Resources.MetaDataManager.Instance.GetRoleMetaData(1)!.skill![0];

    /// <summary>
    /// Ahead means towards -Z from the town's Here, so larger values lie farther along one straight
    /// line.
    /// </summary>
    private Vector3 Ahead(float metres) => _town.Here + new Vector3(0, 0, -metres);
}
