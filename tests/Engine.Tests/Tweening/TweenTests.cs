/*
 * Checks tweens and sequences by stepping a headless host and reading the values, positions,
 * scales or colours they have written. Steps of chosen length land on a known moment of a tween,
 * where the expected value can be worked out from its ease. Count serves as the completion
 * callback, so _completions tells a tween that ran to its end from one that was killed, replaced
 * or lost with its target.
 */
using Engine.Rendering;
using Engine.Tweening;

namespace Engine.Tests.Tweening;

public sealed class TweenTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly Transform _place = new Node().Transform;
    private int _completions;

    public void Dispose() => _host.Dispose();

    [Theory]
    [InlineData(null, 0.96875f)]
    [InlineData(Ease.InQuad, 0.25f)]
    [InlineData(Ease.InOutQuad, 0.5f)]
    [InlineData(Ease.InSine, 0.2929f)]
    [InlineData(Ease.OutBack, 1.0877f)]
    public void A_value_waits_out_its_delay_follows_its_ease_and_ends_exactly(Ease? ease, float halfway)
    {
        List<float> values = [];
        var tween = Tweens.Value(_place, 0, 0.7f, 1, values.Add).Delayed(0.6f).Then(Count);
        _ = ease is null ? tween : tween.Eased(ease.Value);

        // The two steps add up to 1.1 s, of which 0.6 is delay, so the tween stands at half of its
        // 1 s. The default ease gives 1 - 0.5^5 = 0.96875 there.
        _host.Step(0.5f);
        Assert.Empty(values);
        _host.Step(0.6f);
        Assert.Equal(halfway * 0.7f, values.Single(), 1e-3f);
        _host.Run(1);
        Assert.Equal((0.7f, 1), (values[^1], _completions));
    }

    [Fact]
    public void No_duration_still_completes_but_a_kill_or_a_destroyed_target_does_not()
    {
        _place.TweenLocalPosition(Vector3.One, 0).Then(Count);
        _place.TweenLocalScale(Vector3.Zero, 0.1f).Then(Count).Kill();
        var doomed = new Node();
        // The pause stretches the sequence to 0.4 s. The node goes at 0.2 s, when its own tween is
        // already over, and that must still end the sequence without its callback.
        new Sequence().Append(doomed.Transform.TweenLocalPosition(Vector3.One, 0.1f)).Pause(0.3f).Then(Count);
        _host.Run(0.2f);
        doomed.Destroy();
        _host.Run(1);

        Assert.Equal((1, Vector3.One, Vector3.One), (_completions, _place.LocalPosition, _place.LocalScale));
        Assert.Empty(_host.Logged);
    }

    [Theory]
    [InlineData(true, 1.2f)]
    [InlineData(false, 0.2f)]
    public void A_relative_sequence_also_covers_what_is_inserted_later(bool moves, float scale)
    {
        _place.LocalPosition = Vector3.One;
        var sequence = new Sequence();
        if (moves)
        {
            sequence.Append(_place.TweenLocalPosition(Vector3.Right, 0.5f)).Eased(Ease.InQuad).Relative();
        }

        // Relative was called before this insert and must still apply to it: the scale goes to 1 +
        // 0.2, but to 0.2 in the plain sequence. Either way the end is at 0.5 + 0.5 = 1 s, which
        // 0.25 + 0.7 misses and the last 0.05 reaches.
        sequence.Insert(0, _place.TweenLocalScale(new Vector3(0.2f), 0.5f)).Pause(0.5f).Then(Count);
        _host.Step(0.25f);
        Assert.Equal(moves ? 1.25f : 1, _place.LocalPosition.X, 1e-4f);
        _host.Step(0.7f);
        Assert.Equal((new Vector3(scale), 0), (_place.LocalScale, _completions));
        _host.Step(0.05f);
        Assert.Equal(1, _completions);
    }

    [Fact]
    public void In_a_sequence_each_tween_starts_from_the_end_of_the_one_before_however_long_the_frame()
    {
        // The scale runs from 0 to 1 s and from 1.5 to 2.5 s, the joined move from 1 to 3 s.
        var sequence = new Sequence()
            .Append(_place.TweenLocalScale(new Vector3(3), 1))
            .Append(_place.TweenLocalScale(new Vector3(5), 1).Delayed(0.5f))
            .Join(_place.TweenLocalPosition(Vector3.Up, 2))
            .Eased(Ease.Linear);

        _host.Step(0.25f);
        Assert.Equal(1.5f, _place.LocalScale.X, 1e-4f);
        Time.Scale = 7;
        // This frame lasts 7 × 0.25 = 1.75 s and jumps to 2 s, over the end of the first tween.
        // The second must still start from 3, and is halfway to 5.
        _host.Step(0.25f);

        Assert.Equal(3, sequence.Duration);
        Assert.Equal(4, _place.LocalScale.X, 1e-4f);
        Assert.Equal(0.5f, _place.LocalPosition.Y, 1e-4f);
    }

    [Fact]
    public void The_newest_writer_wins_and_a_new_scale_tween_replaces_the_running_one()
    {
        float value = 0;
        Tweens.Value(null, 1, 1, 1, now => value = now);
        // Both tweens write one variable and the newer writes last in a frame, so 2 shows. After
        // its 0.2 s the older one is alone and leaves 1.
        Tweens.Value(null, 2, 2, 0.2f, now => value = now);
        _place.TweenLocalScale(new Vector3(9), 1).Then(Count);
        _host.Step(0.1f);
        Assert.Equal(2, value);

        _place.TweenLocalScale(new Vector3(2), 0.1f);
        _host.Run(2);
        Assert.Equal((1, new Vector3(2), 0), (value, _place.LocalScale, _completions));
    }

    [Fact]
    public void A_rotation_takes_the_short_way()
    {
        _place.LocalEulerAngles = new Vector3(0, 20, 0);
        // From 20 to 300, which is also -60, the short way is 80 degrees down. Half of it gives
        // -20, read as 340.
        _place.TweenLocalRotation(new Vector3(0, 300, 0), 0.4f).Eased(Ease.Linear);
        _host.Step(0.2f);

        Assert.Equal(340, _place.LocalEulerAngles.Y, 0.01f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_jolt_on_real_time_moves_in_a_frozen_game_keeps_its_range_and_ends_at_the_origin_though_replaced(bool shakes)
    {
        var (origin, range) = (_place.LocalPosition = new Vector3(1, 2, 3), new Vector3(0.5f, 0.2f, 0));
        Time.Scale = 0;
        float furthest = 0;
        for (int frame = 0; frame < 30; frame++)
        {
            // The second jolt begins while the first has the node displaced, and must return to
            // the true origin, not to the place where it took over.
            if (frame is 0 or 4)
            {
                (shakes ? _place.Shake(range, 0.5f) : _place.Punch(range, 0.5f)).OnRealTime();
            }

            _host.Step();
            var offset = Vector3.Abs(_place.LocalPosition - origin);
            Assert.True(Vector3.LessThanOrEqualAll(offset, range));
            furthest = MathF.Max(furthest, offset.X);
        }

        Assert.True(furthest > 0.2f);
        Assert.Equal(origin, _place.LocalPosition);
    }

    [Fact]
    public void Fading_a_renderer_leaves_the_shared_material_alone()
    {
        var shared = new Material("Effects/Alpha") { Color = Color.White };
        var renderer = _place.Node.Add(new MeshRenderer { SharedMaterial = shared });
        renderer.TweenAlpha(0.25f, 0.1f);
        _host.Run(0.2f);

        Assert.Equal((0.25f, 1f), (renderer.Material.Color.A, shared.Color.A));
    }

    [Fact]
    public void A_throwing_callback_harms_no_other_tween()
    {
        Faults.Expect("InvalidOperationException: end", "InvalidOperationException: step");
        // The failing step must not keep the end callback from running, so this one tween leaves
        // two problems.
        Tweens.Value(null, 0, 1, 0, _ => throw new InvalidOperationException("step"))
            .Then(() => throw new InvalidOperationException("end"));
        Tweens.Value(null, 0, 1, 0, _ => Count());
        _host.Run(0.2f);

        Assert.Equal((2, 1), (_host.Problems.Count(), _completions));
    }

    private void Count() => _completions++;
}
