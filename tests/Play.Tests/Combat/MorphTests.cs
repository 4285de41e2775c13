/*
 * Follows the crane transformation from the key press to its end: what the hero's body, companion
 * and auto play do meanwhile, and what a map change, a cutscene, a missing template or another
 * player's form does to it. The tests fill the rage through Enrage, press R and then watch Form,
 * which is non-null just as long as a crane stands in the scene. Auto play is observed by setting
 * NeedToResumeAI beforehand and reading what is left of it after the form has gone.
 */
using Client.Ai;
using Client.Combat;
using Client.Entities;
using Engine.Interaction;
using message;

namespace Play.Tests.Combat;

public sealed class MorphTests : IDisposable
{
    private readonly Bout _bout = new(new() { Quest = 4 });

    private Game Game => _bout.Game;

    /// <summary>
    /// Searched anew at each read, so it must not be cached across steps. Two cranes at once would
    /// make SingleOrDefault throw.
    /// </summary>
    private static Node? Form => Scenes.FindAll<MorphAttribute>().SingleOrDefault(mark => mark.Name.StartsWith("GreatCrane"))?.Node;

    public void Dispose() => _bout.Dispose();

    [Fact]
    public void With_full_rage_the_crane_takes_the_heros_place_strikes_in_its_name_and_gives_companion_and_auto_play_back()
    {
        var post = _bout.Post(0, 3);
        // Pressed before any rage is given, to show that the key alone brings no form.
        Game.Press(Key.R);
        Game.Run(0.3f);
        Assert.Null(Form);

        Assert.True(ProxyUtil.WuHunProxy!.GetWuHun(Game.Body.ObjID, out var companion));
        Enrage();
        ProxyUtil.AIProxy!.NeedToResumeAI = MasterAIType.WILD;
        Game.Press(Key.R);
        Game.Run(0.3f);
        var form = Assert.IsType<Node>(Form);
        Assert.Equal(("5001", Layers.PLAYER_OUT_SCENES, false), (form.GetComponent<MorphAttribute>()!.skillID, Game.Body.Node.Layer, companion.Node.ActiveSelf));
        // One key press yields two casts; the hits checked below carry damage ids that begin with
        // the second, 5011.
        Assert.Equal([5001, 5011], _bout.Casts);

        // Only the form is moved, so equal positions one frame later mean that the body is carried
        // along.
        form.GetComponent<Engine.Navigation.WalkAgent>()!.Move(form.Transform.Forward);
        Game.Step();
        Assert.Equal(form.Transform.Position, Game.Body.Transform.Position);
        Assert.InRange(Game.RunUntil(() => Form is null), 4, 5.2f);
        Assert.Equal(["50111", "50112", "50113"], _bout.HitsOn(post.Id).Select(hit => hit.damageId));
        Assert.Equal((Layers.PLAYER, true, false), (Game.Body.Node.Layer, companion.Node.ActiveSelf, ProxyUtil.SkillProxy!.CanReleaseMorphSkill()));
        // RunUntil returns the seconds it took: auto play comes back about one second after the
        // form has gone, not together with it.
        Assert.Equal(1, Game.RunUntil(() => ProxyUtil.AIProxy.MasterAIState == PlayerAIState.AUTO), 0.15f);
        Assert.Empty(_bout.Refusals);
    }

    [Fact]
    public void A_battle_that_was_left_in_the_valley_is_not_resumed_in_town()
    {
        Game.Go(1);
        Enrage();
        ProxyUtil.AIProxy!.NeedToResumeAI = MasterAIType.WILD;
        Game.Press(Key.R);
        Game.RunUntil(() => Form is not null, 2);

        Game.RunUntil(() => Form is null, 6);
        // Longer than the one second after which auto play resumes in the valley, so MANUAL here
        // is a refusal and not merely a delay.
        Game.Run(1.2f);

        Assert.Equal((PlayerAIState.MANUAL, MasterAIType.NONE), (ProxyUtil.AIProxy.MasterAIState, ProxyUtil.AIProxy.NeedToResumeAI));
    }

    [Fact]
    public void A_form_that_ends_while_its_map_is_being_left_gives_nobody_back()
    {
        var scenes = ManagerUtil.MySceneManager!;
        Game.Server.World.Travel.Gates.Go(Game.OnServer, 1);
        Game.RunUntil(() => scenes.IsChangingState);
        // The end of the form is announced again in each frame of the map change. There is no
        // assertion here: the test fails if a notification or a step throws.
        while (scenes.IsChangingState)
        {
            AppFacade.Instance.SendNotification("Skill", Game.OnServer.Id, "ReadyToFinishMorphSkill");
            Game.Step();
        }
    }

    [Fact]
    public void A_plate_or_a_number_that_appears_during_the_cutscene_stays_out_of_it()
    {
        Enrage();
        Game.Press(Key.R);
        Game.RunUntil(() => ProxyUtil.CutsceneProxy!.CutsceneState == Client.World.CutsceneState.MORPH);
        var before = Scenes.FindAll<Client.Ui.EntityHealthBar>().ToArray();

        // More than the pool has in store.
        var info = new Client.Ui.HealthBarInfo { entityType = EntityType.MASTER, entity = Game.Body, targetName = "Lan" };
        // Runs one time more than there were bars, for example six times for five, so at least one
        // bar has to be new.
        for (int i = 0; i <= before.Length; i++)
        {
            AppFacade.Instance.SendNotification("AddHealthBar", info);
        }

        // Leaving out the earlier bars picks one that was made during the cutscene and so was not
        // there to be hidden when it began.
        var name = Scenes.FindAll<Client.Ui.EntityHealthBar>().Except(before).First().Node.FindChild("NameText")!;
        Assert.Equal(Layers.OUT_SCENES, name.Layer);
        AppFacade.Instance.SendNotification("show_damage", new DamageWaveConfig { targetType = DamageWaveConfig.SELF, damage = 7, pos = Game.Body.Transform.Position });
        Assert.DoesNotContain(Assert.Single(Scenes.FindAll<DamageWaveWord>()).Node.GetComponentsInChildren<Engine.Ui.Text>(), text => text.Enabled);
        Game.RunUntil(() => name.Layer == Layers.UI);
    }

    [Fact]
    public void Without_its_form_the_transformation_ends_at_once_and_the_hero_fights_on()
    {
        Assert.True(ProxyUtil.SkillProxy!.GetMorphPrefab("GreatCrane", out var template));
        // Destroys the loaded template itself, so the cast still goes out but no crane can be made
        // from it.
        template!.DestroyImmediate();
        Enrage();

        Game.Press(Key.R);
        Game.Run(2);
        _bout.Cast(Key.J);

        Assert.Equal((Layers.PLAYER, 1001), (Game.Body.Node.Layer, _bout.Casts.Last()));
        Faults.AssertLogged("_morphPrefab is null.");
    }

    [Fact]
    public void Another_players_form_is_shown_and_ends_by_itself_and_its_blows_are_not_this_clients_to_report()
    {
        var here = Game.Body.Transform.Position;
        var other = Game.Join(new() { Name = "Lan", Class = 3, Quest = 4, Copy = 2, At = (here.X + 1, here.Z) });
        var post = _bout.Post(0, 2);
        Game.Run(3);

        // A request of this client's own hero, left pending to see whether the end of a stranger's
        // form uses it up.
        ProxyUtil.AIProxy!.NeedToResumeAI = MasterAIType.WILD;
        Server.Rage.Add(other.Player, 100);
        other.Tell(new C2S_CastSkill { skillId = 5001 });
        Game.RunUntil(() => Form is not null, 2);
        var body = EntityUtil.GetEntity(other.Id)!.Node;
        Assert.Same(body, Form!.GetComponent<OwnerInfo>()!.OwnerGO);
        Game.RunUntil(() => Form is null, 6);

        Assert.Equal(Layers.PLAYER, body.Layer);
        Assert.Empty(_bout.HitsOn(post.Id));

        // What the hero's own transformation has interrupted waits for the end of that one.
        Game.Run(1.2f);
        Assert.Equal((PlayerAIState.MANUAL, MasterAIType.WILD), (ProxyUtil.AIProxy.MasterAIState, ProxyUtil.AIProxy.NeedToResumeAI));
    }

    /// <summary>
    /// Gives full rage on the server and waits until the client shows it as 1, since AngryValue is
    /// a fraction of the maximum. Without the wait, R could be pressed too early and do nothing.
    /// </summary>
    private void Enrage()
    {
        Server.Rage.Add(Game.OnServer, 100);
        Game.RunUntil(() => ProxyUtil.SkillProxy!.AngryValue >= 1);
    }
}
