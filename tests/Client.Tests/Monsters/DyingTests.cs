/*
 * Steps a headless host through the ways a dying monster dissolves, and looks up the parameter
 * that starts a skill in an animator description. Tests put components on a dormant body, call
 * Enter on it and then read the dissolve amount after fixed time steps. One driver keeps the
 * amount in the materials in use and the other in the renderer's property block, so each is read
 * in its own way.
 */
using Client.Monsters;
using Client.Presentation;
using Engine.Content;
using Engine.Rendering;

namespace Client.Tests.Monsters;

public sealed class DyingTests : IDisposable
{
    private readonly TestClient _client = new TestClient().WithTimers();
    /// <summary>
    /// Dormant until Enter, so that a component such as one with playAwake is fully set up before
    /// it starts.
    /// </summary>
    private readonly Node _body = Node.CreateDormant("Body");
    private readonly Material _skin = new("Kit/Palette");
    private readonly Material _embers = new("Kit/Dissolve");
    private readonly MeshRenderer _renderer;

    /// <summary>
    /// Two slots share one material, which shows whether the second slot is handled as well as the
    /// first.
    /// </summary>
    public DyingTests() => _renderer = _body.Add(new MeshRenderer { SharedMaterials = [_skin, _skin] });

    private float AmountInBlock
    {
        get
        {
            var block = new PropertyBlock();
            _renderer.GetPropertyBlock(block);
            return block.GetFloat("_Amount");
        }
    }

    public void Dispose() => _client.Dispose();

    [Fact]
    public void The_driver_of_materials_writes_before_it_counts_and_never_reaches_one()
    {
        var control = _body.Add(new DissolveControl { targets = [new() { target = _body }] });
        var death = new DeathDissolveControl { enable = true, targetObjs = [_body], materials = [_embers] };
        _body.Enter();

        death.ChangeToDissolveMaterial();
        death.DoDissolve(_body);

        // A half-second step adds 0.25. Writing comes before counting, so the first step still
        // shows 0, and the fifth, which would write 1, leaves 0.75 in place.
        Assert.Equal([0, 0.25f, 0.5f, 0.75f, 0.75f], HalfSeconds(() => _renderer.MaterialInUse(1).GetFloat("_Amount")));
        // The amount goes to the renderer's own material, and the shared one stays untouched.
        Assert.Equal(0, _embers.GetFloat("_Amount"));
        control.PlayDissolve();
        Assert.Equal(0, HalfSeconds(() => _renderer.MaterialInUse(1).GetFloat("_Amount"))[0]);
    }

    /// <summary>
    /// Here the count comes before the write, so the first step already shows 0.25, or 0.75 when
    /// running down, and the end value is reached and held.
    /// </summary>
    [Theory]
    [InlineData(true, new[] { 0.25f, 0.5f, 0.75f, 1, 1 })]
    [InlineData(false, new[] { 0.75f, 0.5f, 0.25f, 0, 0 })]
    public void The_driver_of_blocks_counts_first_and_runs_either_way(bool fadeOut, float[] amounts)
    {
        _body.Add(new DissolvedController { playAwake = true, fadeOut = fadeOut, targets = [new() { targetObject = _body }] });
        _body.Enter();

        Assert.Equal(amounts, HalfSeconds(() => AmountInBlock));
    }

    [Fact]
    public void A_corpse_faces_its_killer_slides_away_and_dissolves_in_every_slot_after_the_delay()
    {
        _body.Add(new DissolvedController { targets = [new() { targetObject = _body, dissolveMaterial = _embers }] });
        var death = _body.Add(new DeathController { dissolveEnable = true, dissolveDelayTime = 1.2f, throwOutDistance = 3, throwOutTime = 0.5f });
        _body.Enter();
        var killer = new Node("Killer").Transform;
        killer.Position = new(-2, 5, 0);

        death.OnDeath(killer);
        _client.Host.Run(1.1f);

        // The killer stands at x = -2, so the body slides 3 towards positive x while its forward
        // points to negative x. The killer's height of 5 has no part in it.
        Assert.True(_body.Transform.Position.IsNear(new(3, 0, 0)));
        Assert.Equal(-1, _body.Transform.Forward.X, 0.001f);
        Assert.DoesNotContain(_embers, _renderer.Materials);
        // This brings the total to 1.3 seconds, just past the delay of 1.2.
        _client.Host.Run(0.2f);
        Assert.Equal([_embers, _embers], _renderer.Materials);

        death.ResetDissolve();
        Assert.DoesNotContain(_embers, _renderer.Materials);
        Assert.Equal(0, AmountInBlock);
    }

    /// <summary>
    /// The collection expression runs the steps at once, so each call moves the host on by 2.5
    /// seconds, even if the caller looks at the first value alone.
    /// </summary>
    private float[] HalfSeconds(Func<float> read) => [.. Enumerable.Range(0, 5).Select(_ =>
    {
        _client.Host.Step(0.5f);
        return read();
    })];
}

public sealed class AnimatorDescriptionTests
{
    /// <summary>
    /// In the first case two conditions make the parameter ambiguous, and in the second the
    /// transition leaves state 3 instead of 1. The third shows that the search goes on past a state
    /// without transitions and past an empty transition.
    /// </summary>
    [Theory]
    [InlineData("""[{"nameHash":1,"transitions":[{"destinationState":{"nameHash":2},"conditions":[{"parameter":"A"},{"parameter":"B"}]}]}]""", null)]
    [InlineData("""[{"nameHash":3,"transitions":[{"destinationState":{"nameHash":2},"conditions":[{"parameter":"A"}]}]}]""", null)]
    [InlineData("""[{"nameHash":1},{"nameHash":1,"transitions":[{},{"destinationState":{"nameHash":2},"conditions":[{"parameter":"A"}]}]}]""", "A")]
    public void A_skill_is_started_by_the_only_condition_on_its_way_from_idle(string states, string? parameter) =>
        Assert.Equal(parameter, Json.Read<MonsterAnimatorController>($$"""{"states":{{states}}}""")!.FindParameter(1, 2));
}
