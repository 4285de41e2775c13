/*
 * Pins down the conventions that other code relies on: the order and sign of rotations, the
 * results for degenerate input, how curves wrap, the bounds of random numbers and the format of
 * printed ones. The tests are independent of each other and compare with values worked out by hand
 * or by plain trigonometry.
 */
using System.Globalization;

namespace Engine.Tests;

public sealed class ConventionTests
{
    [Theory]
    [InlineData(0, 90, 0)]
    [InlineData(30, 200, 45)]
    [InlineData(300, 10, 350)]
    [InlineData(90, 40, 0)]
    public void Euler_angles_turn_z_then_x_then_y_and_read_back(float pitch, float heading, float roll)
    {
        var rotation = Quaternion.Euler(pitch, heading, roll);
        var (p, w) = (float.DegreesToRadians(pitch), float.DegreesToRadians(heading));

        // Forward lies on the z axis, so roll leaves it alone; pitch then tips it and heading
        // swings it round. A pitch of 30 gives a height of -0.5, so positive pitch looks down.
        Assert.True((rotation * Vector3.Forward).IsNear(new(MathF.Sin(w) * MathF.Cos(p), -MathF.Sin(p), MathF.Cos(w) * MathF.Cos(p))));
        Assert.InRange(Vector3.Distance(rotation.EulerAngles, new Vector3(pitch, heading, roll)), 0, 0.01f);
    }

    [Theory]
    [InlineData(1, 0, 0, -1)]
    [InlineData(-1, 0, 0, 1)]
    [InlineData(0, -1, -1, 0)]
    public void The_signed_angle_is_positive_to_the_right_which_gives_the_weights_of_a_turn(float x, float z, float ahead, float left)
    {
        // For (1, 0, 0) the angle is 90 degrees, so cos is 0 and -sin is -1: nothing ahead and a
        // full weight to the right.
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Vector3.Forward.SignedAngleTo(new Vector3(x, 0, z))));
        Assert.True(new Vector2(cos, -sin).IsNear(new Vector2(ahead, left)));
    }

    [Fact]
    public void Opposite_directions_turn_about_the_up_axis_and_keep_their_length()
    {
        // Between opposite directions the axis of the turn is undefined, and the up axis has to be
        // chosen. Vectors take their angle in radians here, whereas the quaternion below takes
        // degrees.
        Assert.True((2 * Vector3.Forward).TurnedTowards(-Vector3.Forward, MathF.PI / 2).IsNear(2 * Vector3.Right));
        Assert.True(Vector3.Slerp(Vector3.Right, -Vector3.Right, 0.5f).IsNear(-Vector3.Forward));
        Assert.Equal(30, Quaternion.Identity.TurnedTowards(Quaternion.Euler(0, 170, 0), 30).EulerAngles.Y, 0.01f);
    }

    [Fact]
    public void Zero_never_becomes_NaN()
    {
        float velocity = 3;
        Assert.Equal(Vector3.Zero, Vector3.Zero.Normalized);
        Assert.Equal(Quaternion.Identity, Quaternion.LookRotation(Vector3.Zero));
        // Looking straight down is parallel to the up axis, so a cross product of the two would be
        // zero.
        Assert.True((Quaternion.LookRotation(Vector3.Down) * Vector3.Forward).IsNear(Vector3.Down));
        Assert.Equal(1, Maths.SmoothDamp(1, 5, ref velocity, 0.3f, seconds: 0));
        Assert.True(float.IsFinite(velocity));
        Assert.Equal(0, Maths.Repeat(1, 0));
    }

    /// <summary>
    /// The keys are given out of order and must be sorted, which makes a line of 5 per unit of time
    /// from 0 to 2. At 2.5, Loop reads it at 0.5 and PingPong, on its way back, at 1.5.
    /// </summary>
    [Theory]
    [InlineData(WrapMode.Clamp, 2.5f, 10)]
    [InlineData(WrapMode.Clamp, -1, 0)]
    [InlineData(WrapMode.Loop, 2.5f, 2.5f)]
    [InlineData(WrapMode.PingPong, 2.5f, 7.5f)]
    public void A_curve_wraps_beyond_its_keys(WrapMode wrap, float time, float value) =>
        Assert.Equal(value, new Curve(new CurveKey(2, 10), new CurveKey(0, 0)) { Wrap = wrap }.Evaluate(time), 0.001f);

    [Fact]
    public void Chance_repeats_with_its_seed_and_keeps_below_a_whole_bound()
    {
        using var host = new HeadlessHost();
        int[] Draw()
        {
            Rng.Seed(7);
            // The upper bound of 4 is left out, so a hundred draws yield just 1, 2 and 3.
            return [.. Enumerable.Range(0, 100).Select(_ => Rng.Range(1, 4))];
        }

        Assert.Equal(Draw(), Draw());
        Assert.Equal([1, 2, 3], Draw().Distinct().Order());
    }

    [Fact]
    public void Numbers_print_alike_under_any_system_locale()
    {
        CultureInfo.CurrentCulture = new CultureInfo("") { NumberFormat = { NumberDecimalSeparator = "," } };
        // The host must be created after the comma culture is set, since it has to replace it: the
        // plain 250.5f in the string below prints by the current culture.
        using var host = new HeadlessHost();

        Assert.Equal("250.5 0.3333333 (1.0, 2.3, -3.0)", $"{250.5f} {(1f / 3).ToText()} {new Vector3(1, 2.26f, -3).ToText()}");
    }
}
