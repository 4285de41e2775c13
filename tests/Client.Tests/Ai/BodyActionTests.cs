/*
 * Sets up a body at (10, 0, 10) without rotation and a target five metres from it along X, so that
 * the target stands at 90 degrees to the body's heading. Each test starts one or more actions on
 * the body through RunActions, lets Host pass frames, and then reads the result from the
 * animator's parameters, the body's heading, the brain's direction or the name of the machine's
 * state. The expected angles in the tables rest on these two positions, so moving either node
 * changes them.
 */
using Client.Ai;
using Client.Players;
using Engine.Animation;
using Engine.Content;
using Engine.Navigation;

namespace Client.Tests.Ai;

/// <summary>Turning, locomotion weights and the ends of animations on a bare body.</summary>
public sealed class BodyActionTests : GraphTest
{
    private readonly Node _body = new("Body") { Tag = Tags.MONSTER, Transform = { Position = new(10, 0, 10) } };
    private readonly Animator _animator;

    public BodyActionTests()
    {
        // No test holds this node; the actions reach it only through the scene, as the player that
        // the brain attacks.
        _ = new Node("Target") { Tag = Tags.PLAYER, Transform = { Position = new(15, 0, 10) } };
        // The clips are empty because the tests look only at parameters and state names. The names
        // declared here must match those that the actions write and the tests read.
        var folder = new ContentFolder(("body.animator", """
            parameters: { Move: bool, Hit: trigger, Count: int, MirrorRotate: float, FrontBackWeight: float, RightLeftWeight: float, IdleRotateWeight: float }
            states: { Idle: { clip: none }, Attack: { clip: none } }
            """));
        _animator = _body.Add(new Animator { Controller = folder.Load<AnimatorController>("body.animator") });
        _body.AddComponent<WalkAgent>();
        _body.AddComponent<AIBrain>();
    }

    /// <summary>
    /// Signed, so a turn to the left reads as -45 and not as 315.
    /// </summary>
    private float Heading => Maths.DeltaAngle(0, _body.Transform.EulerAngles.Y);

    /// <summary>
    /// The weights are the cosine and the negated sine of the angle: 90 degrees gives 0 and -1.
    /// Equal limits leave the draw a single outcome, and a rotateSpeed of 0 keeps the heading
    /// still.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(180, -1, 0)]
    [InlineData(90, 0, -1)]
    [InlineData(-90, 0, 1)]
    public void A_side_move_blends_the_weights_of_its_direction(int degrees, float frontBack, float rightLeft)
    {
        RunActions($"BehaviorCustomMove: {{ targetType: MYSELF, rotateSpeed: 0, moveAngleMin: {degrees}, moveAngleMax: {degrees} }}", _body);
        Host.Run(0.3f);

        Assert.Equal(frontBack, _animator.GetFloat("FrontBackWeight"), 0.001f);
        Assert.Equal(rightLeft, _animator.GetFloat("RightLeftWeight"), 0.001f);
    }

    [Fact]
    public void A_mirrored_range_is_drawn_on_both_sides_and_far_enough_away()
    {
        var machine = RunActions("BehaviorCustomMove: { targetType: MYSELF, rotateSpeed: 0, moveAngleMin: 30, moveAngleMax: 60, mirrorAngleRange: true, minDistToDest: 4 }", _body);
        var ways = Enumerable.Range(0, 40).Select(_ =>
        {
            machine.Send("Again");
            return _body.GetComponent<AIBrain>()!.MoveDir;
        }).ToList();

        // The upper bound only shows that the minimum of 4 does not throw the goal far off.
        Assert.All(ways, way => Assert.InRange(way.Length(), 4, 5));
        Assert.All(ways, way => Assert.InRange(Vector3.Forward.AngleTo(way), 30, 60));
        // Both sides must occur among the 40 draws, but how often is chance. With even odds, fewer
        // than 5 or more than 35 on one side is all but impossible.
        Assert.InRange(ways.Count(way => way.X < 0), 5, 35);
    }

    /// <summary>
    /// Speed times time gives the heading: 40 degrees a second for a facing time of 0.5 makes 20.
    /// The partial turns leave the body alone and put the angle into MirrorRotate, 90 being the
    /// target's. The last row needs only half its second and must then stop at -45.
    /// </summary>
    [Theory]
    [InlineData("BehaviorIdle: { rotateSpeed: 30 }", 30, 0)]
    [InlineData("BehaviorIdle: { useParitalRotate: true }", 0, 90)]
    [InlineData("BehaviorAttack: { rotateSpeed: 40, facingTargetTime: 0.5 }", 20, 0)]
    [InlineData("BehaviorPartialRotate: { targetAngle: -30 }", 0, -30)]
    [InlineData("BehaviorRotateAnchor, BehaviorRotateTo: { angle: -45, rotateSpeed: 90 }", -45, 0)]
    public void A_second_of_turning_moves_the_body_or_the_animators_value(string actions, float heading, float shown)
    {
        // A frame passes first, in which the brain can find its target.
        Host.Step(1 / 64f);
        RunActions(actions, _body);
        Host.Run(1, frame: 1 / 64f);

        // The tolerance allows for one frame more or less: 40 degrees a second over 1/64 of a
        // second is 0.625.
        Assert.Equal(heading, Heading, 0.7f);
        Assert.Equal(shown, _animator.GetFloat("MirrorRotate"), 0.01f);
    }

    /// <summary>
    /// The target is at 90 degrees: 80 with a tolerance of 11 reaches to 91 and so counts as equal,
    /// while against 100 it is less. In the last two rows nothing has turned yet, so 0 is compared
    /// with -5 and with 1.
    /// </summary>
    [Theory]
    [InlineData("AngleCompare: { targetType: ATTACK_TARGET, angle: 80, tolerance: 11", "A")]
    [InlineData("AngleCompare: { targetType: ATTACK_TARGET, angle: 100", "B")]
    [InlineData("BehaviorRotateAnchor, RotateAngleCompare: { angle: -5", "C")]
    [InlineData("PartialRotateAngleCompare: { targetAngle: 1", "B")]
    public void Angles_are_compared_within_a_tolerance(string action, string state)
    {
        var machine = RunActions(action + ", equal: A, lessThan: B, greaterThan: C }", _body);
        Host.Step();
        Assert.Equal(state, machine.StateName);
    }

    [Theory]
    [InlineData("BehaviorBase: { finishStateName: Attack, animFinishEvent: A }")]
    [InlineData("AnimationFinish: { animState: Attack, animFinish: A }")]
    public void An_animation_ends_only_after_it_has_been_seen(string action)
    {
        var machine = RunActions(action, _body);
        Host.Run(0.1f);
        _animator.Play("Attack");
        Host.Run(0.1f);
        // Attack was not playing during the first tenth of a second, and that must not be taken
        // for its end.
        Assert.Equal("Start", machine.StateName);

        _animator.Play("Idle");
        Host.Run(0.1f);
        Assert.Equal("A", machine.StateName);
    }

    /// <summary>
    /// The rows fit a full swing at 18 degrees in a frame: 9 gives a half, and 36 is held at 1.
    /// </summary>
    [Theory]
    [InlineData(9, 0.5f)]
    [InlineData(-9, -0.5f)]
    [InlineData(36, 1)]
    public void Equipment_swings_with_a_frames_turn(float degrees, float swing)
    {
        var cape = new ContentFolder(
            ("cape.template", "Animator: { controller: ./cape.animator }"),
            ("cape.animator", "{ parameters: { Swing: float }, states: { Fly: { clip: none } } }")).Load<Template>("cape.template");
        var equipment = _body.Add(new EquipmentManager { equipmentInfos = [new() { name = "Cape", equipmentObject = cape, attachInfos = [new() { attachTransform = _body.Transform }] }] });
        RunActions("EquipAnimatorControl: { equipmentName: Cape, motion: Fly, updateByFacing: true, facingParameter: Swing }", _body);

        // The turn has to come after the action has started and before the step, since the swing
        // is measured from the change in heading between them.
        _body.Transform.Rotate(new(0, degrees, 0));
        Host.Step();
        Assert.Equal(swing, equipment.GetEquipment("Cape")!.EquipmentGO!.GetComponent<Animator>()!.GetFloat("Swing"), 0.001f);
    }

    [Fact]
    public void Parameters_are_held_while_the_state_lasts_and_put_back_after_it()
    {
        var machine = RunActions(
            "AnimatorParameterControlBool: { parameter: Move, value: true, resetOnExit: true }, AnimatorParameterControl: { parameterSettings: ["
            + "{ parameter: { name: Count, type: Int, data: { intValue: 3 } }, resetOnExit: true, resetValue: { intValue: 7 } },"
            + "{ parameter: { name: MirrorRotate, type: Float, data: { floatValue: 2 } } }] }",
            _body);
        Assert.Equal((true, 3, 2), Values());

        machine.Send("A");
        // Count goes to its resetValue, not back to what it was before, and MirrorRotate keeps its
        // 2 because it asks for no reset.
        Assert.Equal((false, 7, 2), Values());

        (bool, int, float) Values() => (_animator.GetBool("Move"), _animator.GetInt("Count"), _animator.GetFloat("MirrorRotate"));
    }
}
