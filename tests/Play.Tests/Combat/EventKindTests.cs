/*
 * Hangs a set of animator events on one state of the hero, plays that state, and looks for the
 * marks twice: soon after it begins, when all must show, and four seconds later, when none may.
 * The table of marks pairs a name with a question, so that a failure lists the names at fault.
 * Helper nodes, a copied material and an animator on the staff give the events something to act
 * on. Marks that do not come and go in this way are checked beside the table.
 */
using Client.Combat;
using Client.Players;
using ContentBuilder;
using Engine.Animation;
using Engine.Audio;
using Engine.Content;
using Engine.Effects;
using Engine.Rendering;

namespace Play.Tests.Combat;

public sealed class EventKindTests
{
    [Fact]
    public void One_event_of_each_kind_on_the_heros_state_leaves_its_mark_and_takes_it_back()
    {
        using var bout = new Bout(new() { Class = 4 });
        var (game, hero) = (bout.Game, bout.Game.Body);
        var post = bout.Post(0, 3);
        var content = new ContentFolder(Repository.Content);
        var pieces = hero.GetComponent<EquipmentManager>()!;
        var (staff, mist) = (pieces.GetEquipment("Weapon")!.EquipmentGO!, pieces.GetEquipment("Mist")!.EquipmentGO!);
        // The weapon's event sets a parameter on the piece's own animator, so the staff gets one
        // whose controller knows MeleeAttack.
        var staffAnimator = staff.Add(new Animator { Controller = hero.Animator!.Controller });
        var firstSkin = hero.Node.GetComponentInChildren<SkinnedRenderer>()!;
        // A copy looks the same but is another object, so comparing references shows whether the
        // material was exchanged.
        var (usualMaterial, otherMaterial) = (firstSkin.SharedMaterial!, new Material(firstSkin.SharedMaterial!));
        var veil = new Node("Veil").Add(new MeshRenderer { SharedMaterial = otherMaterial }).Node;
        var anchor = new Node("Anchor").Transform;
        anchor.Position = hero.Transform.Position + hero.Transform.Forward;
        var camera = ManagerUtil.CameraManager!.MainCameraTF!;
        // Must be taken before the state plays, as the zoom is judged against it.
        float usualDistance = Vector3.Distance(camera.Position, hero.Transform.Position);
        List<string> heard = [];
        Messenger.AddGlobalListener("Cry", () => heard.Add("Cry"));
        // Kept in a variable because the nodes it slows are read from it later.
        var slowMotion = new AnimatorStateSlowMotionEvent { slowMotionTargetType = SlowMotionTargetType.PLAYER };
        var set = new AnimatorStateEventSet
        {
            State = "Gather",
            damageEvents = [new() { equipmentName = "Ring", damageID = "4031", attackRange = 4 }],
            soundEvents = [new() { audioEvent = new() { soundType = "Chest" }, masterOnly = true }],
            spawnEvents = [new() { spawnThis = content.Load<Template>("shared/effects/spirits/FX_Screen_Transform.template"), isForUI = true, uiPos = new(0.8f, 0) }],
            fireEvents = [new() { equipmentName = "Bolt" }],
            childObjectAnimationEvents =
                [new() { ctrlObjectType = CtrlObjectType.MeleeWeapon, weaponName = "Weapon", parameterName = "MeleeAttack", setValue = { boolValue = true } }],
            ribbonTrailEvents = [new() { equipmentName = "Weapon", activeTime = 0.5f }],
            cameraEvents = [new() { zoomDistance = 5, zoomTime = 0.1f, activeTime = 0.5f }],
            timeScaleEvents = [new() { timeScale = 0.9f, activeTime = 0.3f }],
            scaleEvents = [new() { scaleFrom = 1.5f, scaleTo = 1.5f, stopWhenInterrupt = true }],
            maEvents = [new() { color = new(0, 0, 1) }],
            radialBlurEvents = [new() { radialBlur = content.Load<Template>("shared/combat/RadialBlur.template"), activeTime = 0.5f }],
            generalEvents = [new() { message = "Cry" }, new() { message = "Cry", executeCondtions = [new() { inverseCondition = true }] }],
            fadeEvents = [new() { target = veil, fadeTime = 0.05f }],
            controlHandlerEvents = [new() { equipHandlerName = "Mist", onOffHandler = false, resetHandlerOnOff = true }],
            slowMotionEvents = [slowMotion],
            teleportEvents = [new() { teleportAnchor = TeleportAnchor.AnyDummy, teleportAnchorInfo = "Anchor" }],
            changeMaterialEvents = [new() { newMaterial = otherMaterial }],
            motionGhostEvents = [new()],
            jumpEvents = [new() { time = 0.3f, jumpSpeedScale = 1 }, new() { time = 0.5f, jumpState = AnimatorJumpState.END }],
        };
        // Has to be on the hero before the state is entered, since the events hang on that state.
        hero.Node.Add(new AnimatorStateEventSystem { animatorStateEventSets = [set] });

        hero.Animator.Play("Gather");
        // Late enough for the fade of 0.05 s and the zoom of 0.1 s to be complete, and early
        // enough for the time scale, which lasts 0.3 s, to be still in force.
        game.Run(0.14f);
        // Carried out by hand as well, on top of whatever the state has done; the usual material
        // must come back all the same.
        set.changeMaterialEvents[0].Execute(hero.Node);

        (string Mark, Func<bool> Shows)[] passing =
        [
            ("screen effect", () => Node.Find("SkillEffectPanel")!.GetComponentInChildren<EffectPack>()?.Transform.LocalPosition.X == Screen.Width / 2f),
            ("weapon's parameter", () => staffAnimator.GetBool("MeleeAttack")),
            ("trail", () => staff.GetComponent<WeaponTrail>()!.Emits),
            ("zoom", () => Vector3.Distance(camera.Position, hero.Transform.Position) > usualDistance + 2),
            ("time scale", () => Time.Scale != 1),
            ("scale", () => hero.Transform.LocalScale.X > 1.01f),
            ("flash", () => hero.GetComponent<AvatarInfo>()!.body!.Material.Color.R == 0),
            ("blur", () => Scenes.FindAll<RadialBlur>().Exists(blur => blur.IsPlaying && blur.Center == hero.Transform)),
            ("hidden piece", () => !mist.ActiveSelf),
            ("material", () => firstSkin.SharedMaterial != usualMaterial),
            ("ghost", () => Node.Find("ghostGo") is not null),
            ("sound", () => Mixer.FindGroup("Chest")!.IsPlaying),
        ];
        Assert.Empty(passing.Where(one => !one.Shows()).Select(one => one.Mark));
        // Two events cry, but one has its condition inverted and must stay silent, so the listener
        // hears exactly one.
        Assert.Equal((false, hero.Node, "Cry"), (veil.ActiveSelf, Assert.Single(slowMotion.ProcessObjects), Assert.Single(heard)));
        // The teleport has set the hero on the anchor, one metre ahead of where it stood.
        Assert.InRange((anchor.Position - hero.Transform.Position).Flat.Length(), 0, 0.01f);

        game.Run(4);
        // The same questions again, now each with the answer no: effects have ended, and piece,
        // material, scale and camera are as before.
        Assert.Empty(passing.Where(one => one.Shows()).Select(one => one.Mark));
        // The damage event brings 4031, the id given in the set; 4001 is not named there. Each
        // must hit once only.
        Assert.Equal(["4001", "4031"], bout.HitsOn(post.Id).Select(hit => hit.damageId).Order());
        // The anchor has stayed in place, so this is how far the hero has moved on since the
        // teleport.
        Assert.InRange((anchor.Position - hero.Transform.Position).Flat.Length(), 1.4f, 2.1f);
    }
}
