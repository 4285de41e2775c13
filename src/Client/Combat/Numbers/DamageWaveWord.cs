/*
 * Shows one pooled number or word for a hit, a miss or a healing. Setup has InitAppearence pick
 * text and timing, hands the timing to Begin, animates once with zero seconds to get a position,
 * and then looks for a line that no young neighbour covers. After that the base class calls
 * Animate in fixed steps, which scales, places and moves the text by Age and Timing. Nodes are
 * used again, so InitAppearence must clear what the last showing left behind.
 */
using Engine.Ui;

namespace Client.Combat;

/// <summary>The number of a hit, a healing or a miss. One's own rise and fade; those on others burst out sideways and drop.</summary>
public sealed class DamageWaveWord : FloatingText
{
    private static readonly NumberStyle Miss = NumberStyle.Gradient(0xFFFFD2, 0x28DCFA, outline: 0x3723AA);
    private static readonly NumberStyle Combo = NumberStyle.Gradient(0x000000, 0x000000, outline: 0x501E0A);
    private static readonly NumberStyle Critical = NumberStyle.Gradient(0xC83214, 0xFF730A, outline: 0xFAFF5A);
    private static readonly NumberStyle Hurt = NumberStyle.Gradient(0xFF8200, 0xC80000, outline: 0x642800);
    private static readonly NumberStyle Healed = NumberStyle.Plain(0x00FF50, outline: 0x1E500A);
    private static readonly NumberStyle Dealt = NumberStyle.Plain(0xFFE600, outline: 0x8C3C1E);

    // In canvas units.
    private const float LineHeight = 50;
    private const float TargetBarsHeight = 72;
    private static readonly (float Left, float Right) UsualReach = (-60, 60);
    private static readonly (float Left, float Right) CriticalReach = (-30, 220);

    // Hundreds can come in one frame, and past these lines nobody reads them apart.
    private const int MostLines = 12;

    // Numbers that begin within this time move alike, and so stay apart if they begin apart.
    private const float SecondsTogether = 0.25f;

    private static readonly DamageWaveProgress Usual = new();
    /// <summary>
    /// With magnifyEnd at 0 there is no growing: StartScale gives 1.5 at once, and over an enemy
    /// the sideways burst falls away too, since Age is never below 0.
    /// </summary>
    private static readonly DamageWaveProgress CriticalTiming = new(0, 0.25f, fadeTime: 1, lifeTime: 1.5f, initialVelocity: 1.5f, magnifyScale: 1.5f);
    /// <summary>
    /// Must stand below CriticalTiming: static fields are initialised in the order of the text, and
    /// this copy would otherwise be made from null.
    /// </summary>
    private static readonly DamageWaveProgress HurtTiming = CriticalTiming with { lifeTime = 1 };
    private static readonly DamageWaveProgress DealtTiming = new(0.1f, 0.25f, fadeTime: 0.8f, lifeTime: 0.8f);

    private Text _amount = null!;
    private Text _kind = null!;
    /// <summary>
    /// The outline's offset at creation, put back for each use because a number dealt to an enemy
    /// changes it.
    /// </summary>
    private Vector2 _outlineOffset;
    private int _targetType;
    private (float Left, float Right) _reach;

    private protected override string Pool => DamagePanel.Pool;

    public void Setup(DamageWaveConfig config)
    {
        _targetType = config.targetType;
        Begin(InitAppearence(config), config.pos + Vector3.Up * (_targetType == DamageWaveConfig.SELF ? 2.5f : 4));

        // At once, so that the number comes in the same frame as the flash and the sound.
        Animate(0);
        FindFreeLine(config.isCritical ? CriticalReach : UsualReach);
    }

    private protected override void Animate(float seconds)
    {
        // For another target type both texts stay disabled, as InitAppearence left them, while the
        // base class still counts the age and returns the node to its pool.
        if (_targetType is not (DamageWaveConfig.SELF or DamageWaveConfig.ENEMY))
        {
            return;
        }

        // It runs on unseen while the map's camera rests, as in a transformation's blue: those whom it is about aren't there.
        _amount.Enabled = _kind.Enabled = ManagerUtil.CameraManager?.MainCamera.Alive() is not { Enabled: false };
        Scale(seconds, resting: _targetType == DamageWaveConfig.SELF ? 0.8f : 1);
        Place();
        if (_targetType == DamageWaveConfig.SELF)
        {
            RiseAndFade(seconds);
        }
        else
        {
            BurstAndDrop(seconds);
        }
    }

    protected override void OnCreate()
    {
        (_amount, _kind) = (Util.Get<Text>(Node, "DamageText")!, Util.Get<Text>(Node, "TypeText")!);
        _outlineOffset = _amount.GetComponent<Outline>()?.Offset ?? default;
    }

    // A blow among many writes all its numbers in one frame. They stack up to the target's bar, and then down.
    private void FindFreeLine((float Left, float Right) reach)
    {
        _reach = reach;
        float highest = HighestLine();
        float step = LineHeight;
        MoveTo(Math.Min(Transform.LocalPosition.Y, highest));
        for (int line = 0; line < MostLines && FindCovering() is { } other; line++)
        {
            // Example with highest at 263: a neighbour at 240 would send the text to 290, which is
            // too high, so step becomes -50 and the text goes to 190. Step never turns back, so
            // the search can't swing between two lines.
            step = other.Transform.LocalPosition.Y + step > highest ? -LineHeight : step;
            MoveTo(other.Transform.LocalPosition.Y + step);
        }
    }

    /// <summary>
    /// An area 720 high with a scale of 1 gives 360 - 72 - 25 = 263. Without an area there is no
    /// limit, and the lines stack upwards.
    /// </summary>
    private float HighestLine() => Transform.Parent?.Node.GetComponent<UiRect>() is { } area
        ? (area.Height / 2 - TargetBarsHeight) / area.Transform.LocalScale.Y - LineHeight / 2
        : float.PositiveInfinity;

    private void MoveTo(float line)
    {
        // Kept in Lift, because Place works the position out anew at each step and would wipe a
        // direct change.
        Lift += line - Transform.LocalPosition.Y;
        Place();
    }

    private DamageWaveWord? FindCovering()
    {
        foreach (var child in Transform.Parent is { } layer ? layer.Children : default)
        {
            if (child.GetComponent<DamageWaveWord>() is { IsOut: true, Age: < SecondsTogether } other && other != this && IsCoveredBy(other))
            {
                return other;
            }
        }

        return null;
    }

    private bool IsCoveredBy(DamageWaveWord other)
    {
        var offset = Transform.LocalPosition - other.Transform.LocalPosition;
        return MathF.Abs(offset.Y) < LineHeight - 1 && offset.X + _reach.Right > other._reach.Left && offset.X + _reach.Left < other._reach.Right;
    }

    private static string Word(string key) => MetaDataManager.Instance.LanguageFormat(key);

    private static void Write(Text label, string text, NumberStyle style, float? size, float? leftEdge = null)
    {
        (label.Value, label.Size, label.Align) = (text, size ?? label.Size, leftEdge is null ? Alignment.Center : Alignment.Left);
        label.Area.Position = new(leftEdge ?? 0, 0);
        style.Apply(label);
    }

    private DamageWaveProgress InitAppearence(DamageWaveConfig config)
    {
        (_amount.Value, _amount.Enabled, _kind.Value, _kind.Enabled) = ("", false, "", false);
        _amount.GetComponent<Outline>()?.Offset = _outlineOffset;
        // The fraction is cut off: on oneself 0.7 reads -0, and -35.8 reads +35.
        int amount = (int)config.damage;
        // The order decides: a miss wins over a combo and a combo over a critical hit, whatever
        // the target.
        switch (config)
        {
            case { isMiss: true }:
                Write(_kind, Word("闪避"), Miss, size: 50);
                return Usual;
            case { isCombo: true }:
                Write(_amount, config.combo == 0 ? Word("连击中断") : Word("连击 ") + config.combo, Combo, size: null);
                return Usual;
            case { isCritical: true }:
                Write(_amount, $"-{amount}", Critical, size: 50, leftEdge: 75);
                Write(_kind, Word("暴击"), Critical, size: 50, leftEdge: -20);
                return CriticalTiming;
            case { targetType: DamageWaveConfig.SELF, damage: > 0 }:
                Write(_amount, $"-{amount}", Hurt, size: 48);
                return HurtTiming;
            case { targetType: DamageWaveConfig.SELF }:
                Write(_amount, $"+{-amount}", Healed, size: 48);
                return Usual;
            case { targetType: DamageWaveConfig.ENEMY }:
                Write(_amount, $"-{amount}", Dealt, size: 36);
                _amount.GetComponent<Outline>()?.Offset = new(0.5f, -0.5f);
                return DealtTiming;
            default:
                return Usual;
        }
    }

    /// <summary>
    /// With the usual timing over oneself, the scale gains 14.5 a second from 0.1 to 3 at 0.2 s,
    /// then loses 22 a second down to 0.8 at 0.3 s. Steps add up and may overshoot, so the resting
    /// scale is set outright at the end.
    /// </summary>
    private void Scale(float seconds, float resting)
    {
        var (grown, shrunk, largest) = (Timing.magnifyEnd, Timing.reduceEnd, Timing.magnifyScale);
        float scale = Transform.LocalScale.X;
        Transform.LocalScale = new(
            Age < grown ? scale + (largest - DamageWaveProgress.SmallestScale) * seconds / grown
            : Age < shrunk ? scale - (largest - resting) * seconds / (shrunk - grown)
            : resting);
    }

    private void RiseAndFade(float seconds)
    {
        if (Age >= Timing.magnifyEnd && Age < Timing.fadeTime)
        {
            Point += Vector3.Up * (Timing.initialVelocity * seconds);
            if (Age >= Timing.reduceEnd)
            {
                // The usual timing fades from 0.3 to 0.8 s, so each second would take away 2, and
                // the amount is gone when the rise ends.
                _amount.Alpha = Math.Max(0, _amount.Alpha - seconds / (Timing.fadeTime - Timing.reduceEnd));

                // The word beside a critical number must not hang on alone.
                _kind.Alpha = _amount.Value.Length > 0 ? _amount.Alpha : 1;
            }
        }
    }

    /// <summary>
    /// A number dealt to an enemy moves 1.5 sideways and 2.1 up a second for 0.1 s, rests until
    /// 0.25 s, then drifts back by 1.2 a second and, once it has hung, falls by 4.5 a second until
    /// 0.8 s.
    /// </summary>
    private void BurstAndDrop(float seconds)
    {
        if (Age < Timing.magnifyEnd)
        {
            Point += new Vector3(1.5f, Timing.initialVelocity * 0.7f, 0) * seconds;
        }
        else if (Age >= Timing.reduceEnd && Age < Timing.fadeTime)
        {
            Point += new Vector3(-1.2f, Timing.HasHung(Age) ? Timing.initialVelocity * -1.5f : 0, 0) * seconds;
        }
    }
}
