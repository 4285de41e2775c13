/*
 * Shows what the local player has gained as a pooled text above the character: Setup writes and
 * starts it, and the base class then steps it through Animate until its time is up.
 */
using Engine.Ui;

namespace Client.Combat;

/// <summary>A gain of money or experience, rising over the local player.</summary>
public sealed class ResourceWaveWord : FloatingText
{
    private const float Height = 3;

    private static readonly DamageWaveProgress Rise = new(reduceEnd: 0.2f);
    /// <summary>
    /// Must stand above Kinds, which would otherwise take null from it, as static fields are
    /// initialised in the order of the text.
    /// </summary>
    private static readonly NumberStyle Warm = NumberStyle.Gradient(0xFFFFD2, 0xFA4B28, outline: 0x501E0A);

    private static readonly Dictionary<int, (string Prefix, NumberStyle Style)> Kinds = new()
    {
        [1] = ("铜币  +", NumberStyle.Gradient(0xFFFFD2, 0x2814FA, outline: 0x0F0550)),
        [2] = ("元宝  +", NumberStyle.Gradient(0xFFFFFF, 0xFFFFFF, outline: 0x501E0A)),
        [3] = ("绑定元宝  +", Warm),
        [4] = ("经验  +", Warm),
        [5] = ("阅历  +", Warm),
    };

    private protected override string Pool => "Res";

    public void Setup(int resourceType, int num)
    {
        if (ManagerUtil.PanelManager is null || GetComponent<Text>() is not { } label)
        {
            return;
        }

        label.Color = Color.White;
        if (Kinds.TryGetValue(resourceType, out var kind))
        {
            label.Value = MetaDataManager.Instance.LanguageFormat(kind.Prefix) + num;
            kind.Style.Apply(label);
        }

        if (ProxyUtil.MasterProxy?.MasterGO.Alive() is { } master)
        {
            Begin(Rise, master.Transform.Position + Vector3.Up * Height);
            // Runs the first step at once, so that the text is placed without waiting for the next
            // one.
            OnFixedStep();
        }
    }

    private protected override void Animate(float seconds)
    {
        // Undoes the scale of 0.1 that Begin sets.
        Transform.LocalScale = Vector3.One;
        Place();
        if (Timing.HasHung(Age) && Age < Timing.fadeTime)
        {
            Point += Vector3.Up * (Timing.initialVelocity * seconds);
        }
    }
}
