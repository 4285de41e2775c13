using Engine.Interaction;

namespace Engine.Ui;

/// <summary>A value between two ends, shown from left to right. One that is not interactable is a progress bar.</summary>
public sealed class Slider : Control
{
    private const float StepsByKey = 20;

    private float _value;

    public float Min
    {
        get;
        set
        {
            field = value;
            ShowValue();
        }
    }

    public float Max
    {
        get;
        set
        {
            field = value;
            ShowValue();
        }
    } = 1;

    public bool WholeNumbers { get; set; }

    public float Value
    {
        get => Limit(_value);
        set
        {
            float before = Value;

            // A template may give the value before the range.
            _value = IsCreated ? Limit(value) : value;
            if (IsCreated && Value != before)
            {
                ShowValue();
                Changed.Raise(Value);
            }
        }
    }

    /// <summary>The child that the slider stretches up to the value; "Fill" unless another is given.</summary>
    public UiRect? Fill { get; set; }

    /// <summary>The child that the slider puts on the value; "Knob" unless another is given.</summary>
    public UiRect? Knob { get; set; }

    /// <summary>How far the filling keeps from the ends (x) and from the edges (y).</summary>
    public Vector2 Margin { get; set; }

    public WidgetEvent<float> Changed { get; set; } = new();

    public float Fraction => Maths.InverseMix(Min, Max, Value);

    private protected override bool KeepsFocusAfterPress => Interactable;

    protected override void OnCreate()
    {
        Fill ??= Node.FindChild("Fill") is { } fill ? UiRect.Of(fill) : null;
        Knob ??= Node.FindChild("Knob") is { } knob ? UiRect.Of(knob) : null;
        Face ??= Knob?.GetComponent<Image>();
        ShowValue();
    }

    private protected override bool AlsoWants(UiEventKind kind) =>
        Interactable && kind is UiEventKind.PotentialDrag or UiEventKind.Drag or UiEventKind.Move;

    private protected override void Handle(UiEventKind kind, UiEvent uiEvent)
    {
        switch (kind)
        {
            case UiEventKind.PotentialDrag:
                uiEvent.DragAtOnce = true;
                break;
            case UiEventKind.Down or UiEventKind.Drag when Area.ScreenToLocal(uiEvent.Position, out var local):
                Value = Maths.Mix(Min, Max, Maths.InverseMix(Area.Rect.X + Margin.X, Area.Rect.Max.X - Margin.X, local.X));
                break;
            case UiEventKind.Move:
                Value += uiEvent.Direction.X * MathF.Max((Max - Min) / StepsByKey, WholeNumbers ? 1 : 0);
                break;
        }
    }

    private float Limit(float value) =>
        float.IsNaN(value) ? Min : MathF.Max(Min, MathF.Min(Max, WholeNumbers ? MathF.Round(value) : value));

    private void ShowValue()
    {
        if (!IsCreated)
        {
            return;
        }

        float fraction = Fraction;
        float inset = Margin.X * (1 - 2 * fraction);
        if (Fill.Alive() is { } fill)
        {
            (fill.AnchorMin, fill.AnchorMax) = (Vector2.Zero, new(fraction, 1));
            fill.Inset = new(Margin.X, Margin.Y, -inset, Margin.Y);
        }

        if (Knob.Alive() is { } knob)
        {
            knob.AnchorMin = knob.AnchorMax = new(fraction, 0.5f);
            knob.Position = knob.Position with { X = inset };
        }
    }
}
