using Engine.Interaction;

namespace Engine.Ui;

/// <summary>A groove with a thumb, along its longer side. A scroll view drives it and hides it while everything fits.</summary>
public sealed class Scrollbar : Control
{
    private float _position;
    private float _span = 1;
    private float _grip;

    /// <summary>The child "Thumb" unless another is given.</summary>
    public UiRect? Thumb { get; set; }

    public float ShortestThumb { get; set; } = 40;

    /// <summary>The player has moved it: 0 is the top or the left, 1 the other end.</summary>
    internal event Action<float>? Moved;

    internal override bool IsTabStop => false;

    internal bool IsVertical => Area.Height > Area.Width;

    /// <summary><paramref name="span"/> is the part of the whole that is in view.</summary>
    internal void Show(float position, float span)
    {
        Node.SetActive(span < 1);
        _position = Maths.Clamp01(position);
        _span = Maths.Clamp01(MathF.Max(span, ShortestThumb / MathF.Max(Area.Width, Area.Height)));
        if (Thumb.Alive() is { } thumb)
        {
            float start = _position * (1 - _span);
            thumb.AnchorMin = IsVertical ? new(0, 1 - start - _span) : new(start, 0);
            thumb.AnchorMax = IsVertical ? new(1, 1 - start) : new(start + _span, 1);
            thumb.Inset = Vector4.Zero;
        }
    }

    protected override void OnCreate()
    {
        Thumb ??= Node.FindChild("Thumb") is { } thumb ? UiRect.Of(thumb) : null;
        Face ??= Thumb?.GetComponent<Image>();
    }

    private protected override bool AlsoWants(UiEventKind kind) => kind is UiEventKind.PotentialDrag or UiEventKind.Drag;

    private protected override void Handle(UiEventKind kind, UiEvent uiEvent)
    {
        if (!AlsoWants(kind) || _span >= 1 || !Area.ScreenToLocal(uiEvent.Position, out var local))
        {
            return;
        }

        var within = (local - Area.Rect.Min) / Area.Rect.Size;
        float along = IsVertical ? 1 - within.Y : within.X;
        if (kind == UiEventKind.PotentialDrag)
        {
            // The thumb is held where it was taken; a press beside it brings its middle there.
            uiEvent.DragAtOnce = true;
            _grip = along - _position * (1 - _span);
            _grip = _grip >= 0 && _grip <= _span ? _grip : _span / 2;
        }

        Moved?.Invoke(Maths.Clamp01((along - _grip) / (1 - _span)));
    }
}
