/*
 * Runs the effects of UIViewUtil on bare transforms and checks their pose at chosen moments. A
 * test starts an effect, lets the host run in frames of 0.01 s, and compares position, scale or
 * rotation shortly before or after a phase ends.
 */
using Engine.Effects;

namespace Client.Tests.Ui;

public sealed class ViewEffectTests : IDisposable
{
    private const float Frame = 0.01f;

    private readonly HeadlessHost _host = new();

    public void Dispose() => _host.Dispose();

    /// <summary>
    /// With a movement the scale is an addition: 10 + 30 = 40 and 1 + 0.2 = 1.2. Without one it is
    /// the final value, 0.2, and a scale of 0 leaves the card at 1.
    /// </summary>
    [Theory]
    [InlineData(30, 0.2f, 40, 1.2f)]
    [InlineData(0, 0.2f, 10, 0.2f)]
    [InlineData(0, 0, 10, 1)]
    public void A_move_goes_by_its_amount_and_makes_the_scale_relative_too(float by, float scale, float endX, float endScale)
    {
        var card = Card(10);
        UIViewUtil.SetUITween(card, by, 0, scale, 0.5f, 0.1f, null, null);
        _host.Run(1, Frame);
        AssertPose(card, endX, endScale);
    }

    [Fact]
    public void A_lottery_card_flies_to_the_middle_grows_waits_and_comes_back()
    {
        var card = Card(200);
        UIViewUtil.ShowLotteryStartEffect(1, card, 0.3f, 0.2f, null, null);
        // The card has reached the middle by 0.32 s, is still there and fully grown at 0.68 s, and
        // is back at 200 with scale 1 by 1.03 s.
        _host.Run(0.32f, Frame);
        Assert.Equal(0, card.LocalPosition.X);
        _host.Run(0.36f, Frame);
        AssertPose(card, 0, 1.1f);
        _host.Run(0.35f, Frame);
        AssertPose(card, 200, 1);
    }

    [Fact]
    public void A_cards_face_turns_in_only_when_its_back_has_turned_away()
    {
        var (back, face) = (Card(0), Card(0));
        UIViewUtil.ShowLotteryCardEffect(1, back, face, 0.2f, null, null);
        _host.Run(0.18f, Frame);
        // At 90 degrees the face stands edge-on and cannot be seen while the back is still
        // turning.
        Assert.Equal(90, face.LocalEulerAngles.Y, 0.1f);
        Assert.InRange(back.LocalEulerAngles.Y, 60, 90);
        _host.Run(0.3f, Frame);
        Assert.Equal((false, 0, 0), (back.Node.ActiveSelf, back.LocalEulerAngles.Y, face.LocalEulerAngles.Y));
    }

    [Fact]
    public void An_effect_gets_its_depth_and_grows_with_every_call()
    {
        var effect = Card(0);
        var (emitter, renderer) = (effect.Node.Add(new ParticleEmitter { StartSize = 2 }), effect.Node.AddComponent<ParticleRenderer>());
        UIViewUtil.UpdateEffectDepthAndScale(effect, 5, 3);
        UIViewUtil.UpdateEffectDepthAndScale(effect, 15, 3);
        // The size is multiplied on each call, 2 * 3 * 3 = 18, while the depth is replaced by the
        // latest value.
        Assert.Equal((18, 15), (emitter.StartSize.Constant, renderer.SortingOrder));
    }

    private static Transform Card(float x)
    {
        var card = new Node("Card").Transform;
        card.LocalPosition = new Vector3(x, 0, 0);
        return card;
    }

    private static void AssertPose(Transform card, float x, float scale)
    {
        Assert.Equal(x, card.LocalPosition.X, 1e-3f);
        Assert.Equal(scale, card.LocalScale.X, 1e-3f);
    }
}
