/*
 * Breaks into a transformation, a stun and a ride, and checks what the hero is left doing. Both
 * tests drive one Bout and judge by the animation that plays, the controller's state and the
 * recorded casts. Transform is their common way into the form, and it returns only once the client
 * says the morph is running.
 */
using Client.Combat;
using Client.Entities;
using Engine.Interaction;

namespace Play.Tests.Combat;

/// <summary>Death, a stun or a mount in the middle of something else.</summary>
public sealed class InterruptionTests : IDisposable
{
    private const int RiverDeer = 4001;
    private const int Dazed = 51;

    private readonly Bout _bout = new(new() { Quest = 4, Items = new() { [RiverDeer] = 1 } });

    private Game Game => _bout.Game;

    private Server.Fights Fights => Game.Server.World.Fights;

    public void Dispose() => _bout.Dispose();

    [Fact]
    public void A_hero_who_falls_while_transformed_gets_the_companion_back_and_casts_nothing_before_rising()
    {
        Assert.True(ProxyUtil.WuHunProxy!.GetWuHun(Game.Body.ObjID, out var companion));
        Transform();
        Fights.Wounds.Kill(Game.OnServer, null);
        Game.RunUntil(() => !ProxyUtil.SkillProxy!.IsDoingMorphSkill);
        Game.Run(1);
        Assert.True(companion.Node.ActiveSelf);

        // Emptied after the transformation, so that the empty Casts at the end speaks of the two
        // attempts made while dead.
        Game.Sent.Clear();
        _bout.Control.ReadyToReleaseSkillByBtn(SkillType.NORMAL_ATTACK, 0);
        _bout.Control.ReadyToReleaseSkillByBtn(SkillType.MORPH, 0);
        Game.Run(1);
        Assert.True(_bout.Plays("Death"));

        Fights.Revival.Raise(Game.OnServer, Server.Revival.OnTheSpot);
        Game.Run(1);
        Assert.True(_bout.Control.IsCurState(PlayerState.IDLE));
        Assert.Empty(_bout.Casts);
    }

    [Fact]
    public void A_rider_stays_in_the_saddle_through_a_stun_and_after_mounting_on_the_way_to_a_blow_or_as_a_form()
    {
        // The post is far enough away that J only starts the approach, which leaves a walk for the
        // mount to interrupt.
        _bout.Post(0, 9);
        Game.Press(Key.J);
        Assert.True(_bout.Control.IsCurState(PlayerState.MOVE_TO_ATTACK));
        Game.Press(Key.H);
        Game.Run(3);
        Assert.True(_bout.Plays("Mount_Idle"));
        Assert.Empty(_bout.Casts);

        Fights.Buffs.Give(Game.OnServer, Game.Server.World.Content.Find<BuffMetaData>(Dazed)!, Game.OnServer);
        Game.Run(3);
        Assert.True(_bout.Plays("Mount_Idle"));

        Transform();
        _bout.Control.StopMoving();
        AppFacade.Instance.SendNotification(NotiConst.MOUNT, $"{RiverDeer}", "MasterMount");
        Game.Run(8);
        Assert.True(_bout.Plays("Mount_Idle"));
    }

    private void Transform()
    {
        // Rage is granted on the server, so R has to wait until the client has heard of it.
        Server.Rage.Add(Game.OnServer, 100);
        Game.RunUntil(() => ProxyUtil.SkillProxy!.AngryValue >= 1);
        Game.Press(Key.R);
        Game.RunUntil(() => ProxyUtil.SkillProxy!.IsDoingMorphSkill);
    }
}
