/*
 * Moves the content within its window and keeps the motion going between events. Drag, wheel and
 * scrollbar either change Scrolled at once or leave a speed or distance that OnFrame works off
 * through Glide. Scrolled counts from the content's top left with Y downwards, while positions
 * have Y upwards, so Flip converts between them. Overshoot tells how far a place lies past the
 * ends; the resistance, the spring and the wheel's limit all rest on it.
 */
using Engine.Interaction;

namespace Engine.Ui;

public enum ScrollMovement
{
    /// <summary>Can be pulled past its ends, and springs back.</summary>
    Elastic,
    /// <summary>
    /// Overshoot is zero in this mode, so nothing resists, springs back or limits the wheel.
    /// </summary>
    Unrestricted,
}

/// <summary>Moves its content by dragging, by the wheel and by a scrollbar. The content's parent is the window, and clips it.</summary>
public class ScrollView : Component, IUiListener
{
    private const float Give = 0.4f;
    private const float SpringSeconds = 0.08f;
    private const float SpeedLeftAfterASecond = 0.05f;
    private const float WheelSeconds = 0.05f;
    /// <summary>
    /// Distances below this are covered in one step, as a decay alone would only creep towards
    /// zero.
    /// </summary>
    private const float Rest = 0.05f;

    private Vector2 _velocity;
    private Vector2 _wheelLeft;
    private Vector2 _dragged;
    private Vector2 _grip;
    /// <summary>
    /// Where Scrolled would be without the resistance past the ends.
    /// </summary>
    private Vector2 _pulled;
    private bool _dragging;

    /// <summary>The child "Content" unless another is given.</summary>
    public UiRect? Content { get; set; }

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    public ScrollMovement Movement { get; set; }

    /// <summary>Units per notch.</summary>
    public float WheelStep { get; set; } = 60;

    /// <summary>The first one under the node unless another is given.</summary>
    public Scrollbar? Bar { get; set; }

    public UiRect Area => UiRect.Of(Node);

    public UiRect Window => Content.Alive()?.Node.Parent is { } parent ? UiRect.Of(parent) : Area;

    /// <summary>How far the content has moved from its start, to the left and upwards.</summary>
    [Transient]
    public Vector2 Scrolled
    {
        get
        {
            if (Content.Alive() is not { } content)
            {
                return Vector2.Zero;
            }

            var corner = content.Transform.LocalPosition.AsVector2() + TopLeft(content.Rect) * Scale(content);
            return Flip(TopLeft(Window.Rect) - corner);
        }
        // Moves by the difference only, so the anchor does not matter; Axes holds a locked
        // direction still.
        set => Content.Alive()?.Position -= Flip((value - Scrolled) * Axes);
    }

    /// <summary>The most that <see cref="Scrolled"/> can be at rest.</summary>
    public Vector2 Range => Content.Alive() is { } content
        ? Vector2.Max(Vector2.Zero, content.Rect.Size * Scale(content) - Window.Rect.Size)
        : Vector2.Zero;

    // Lists read the content's place in their own frame hooks.
    protected override int HookOrder => -100;

    private Vector2 Axes => new(Horizontal ? 1 : 0, Vertical ? 1 : 0);

    public void Stop() => _velocity = _wheelLeft = Vector2.Zero;

    bool IUiListener.Wants(UiEventKind kind) => kind is (>= UiEventKind.PotentialDrag and <= UiEventKind.EndDrag) or UiEventKind.Scroll;

    void IUiListener.OnUiEvent(UiEventKind kind, UiEvent uiEvent)
    {
        // Measured against the window, since the content itself moves under the pointer.
        Window.ScreenToLocal(uiEvent.Position, out var local);
        switch (kind)
        {
            case UiEventKind.PotentialDrag:
                Stop();
                break;
            case UiEventKind.BeginDrag:
                // Steps back by the event's own movement, so the first Drag includes it. The next
                // line undoes the resistance: at range 100, a Scrolled of 120 gives 120 + 20 * 1.5
                // = 150, so content caught while springing back does not jump.
                Window.ScreenToLocal(uiEvent.Position - uiEvent.Delta, out _grip);
                (_dragging, _pulled) = (true, Scrolled + Overshoot(Scrolled) * (1 / Give - 1));
                break;
            case UiEventKind.Drag:
                Pull(Flip(_grip - local));
                _grip = local;
                break;
            case UiEventKind.EndDrag:
                _dragging = false;
                break;
            default:
                var notches = new Vector2(uiEvent.Direction.X + (Vertical ? 0 : uiEvent.Direction.Y), uiEvent.Direction.Y);
                // New notches add to the distance still owed, and the sum is cut at the ends: one
                // 60-unit notch from 0 with range 40 leaves 40 to go.
                var target = Scrolled + _wheelLeft - notches * WheelStep;
                (_velocity, _wheelLeft) = (Vector2.Zero, (target - Overshoot(target) - Scrolled) * Axes);
                break;
        }
    }

    protected override void OnCreate()
    {
        // Content comes first, because Window depends on it.
        Content ??= Node.FindChild("Content") is { } content ? UiRect.Of(content) : null;
        Window.Node.GetOrAddComponent<Clip>();
        if (GetComponent<Graphic>() is null)
        {
            Node.AddComponent<TouchArea>();
        }

        Bar ??= Node.GetComponentInChildren<Scrollbar>(includeInactive: true);
        Bar?.Moved += MoveTo;
    }

    protected override void OnDisable()
    {
        // A drag left open would keep OnFrame from gliding.
        _dragging = false;
        Stop();
    }

    protected override void OnFrame()
    {
        float seconds = Time.UnscaledDelta;
        // The second test counts the last pull even when the drag ended before this frame.
        if (seconds > 0 && (_dragging || _dragged != Vector2.Zero))
        {
            // Smooths the speed, and lets it fade while the pointer holds still, so a late release
            // does not fling the content.
            _velocity = Vector2.Lerp(_dragged / seconds, _velocity, Left(seconds, WheelSeconds));
            _dragged = Vector2.Zero;
        }
        else if (seconds > 0)
        {
            Glide(seconds);
        }

        if (Bar.Alive() is { } bar)
        {
            int axis = bar.IsVertical ? 1 : 0;
            float range = Range[axis], window = Window.Rect.Size[axis];
            // A window of 100 with range 300 gives a share of 0.25; a range near zero gives 0 and
            // 1 and avoids the division.
            bar.Show(range > Rest ? Scrolled[axis] / range : 0, range > Rest ? window / (window + range) : 1);
        }
    }

    private static Vector2 Flip(Vector2 vector) => new(vector.X, -vector.Y);

    private static Vector2 TopLeft(Rect rect) => new(rect.X, rect.Max.Y);

    private static Vector2 Scale(UiRect rect) => rect.Transform.LocalScale.AsVector2();

    /// <summary>What is left of a difference that dies away with that time constant.</summary>
    private static float Left(float seconds, float constant) => MathF.Exp(-seconds / constant);

    private Vector2 Overshoot(Vector2 scrolled) =>
        Movement == ScrollMovement.Elastic ? (scrolled - Vector2.Clamp(scrolled, Vector2.Zero, Range)) * Axes : Vector2.Zero;

    private void MoveTo(float fraction)
    {
        Stop();
        Scrolled = Bar!.IsVertical ? Scrolled with { Y = Range.Y * fraction } : Scrolled with { X = Range.X * fraction };
    }

    private void Pull(Vector2 by)
    {
        _pulled += by;
        _dragged += by * Axes;
        // At range 100, a pull to 150 shows 150 - 50 * 0.6 = 120.
        Scrolled = _pulled - Overshoot(_pulled) * (1 - Give);
    }

    private void Glide(float seconds)
    {
        var overshoot = Overshoot(Scrolled);
        if (overshoot.Length() < 1e-3f && _velocity == Vector2.Zero && _wheelLeft == Vector2.Zero)
        {
            return;
        }

        var wheel = _wheelLeft.Length() < Rest ? _wheelLeft : _wheelLeft * (1 - Left(seconds, WheelSeconds));
        var spring = overshoot.Length() < Rest ? overshoot : overshoot * (1 - Left(seconds, SpringSeconds));
        _wheelLeft -= wheel;
        // Within the ends 5% of the speed is left after a second, whatever the frame rate; past
        // them it dies far faster, so that the spring wins.
        _velocity *= overshoot == Vector2.Zero ? MathF.Pow(SpeedLeftAfterASecond, seconds) : Left(seconds, SpringSeconds / 3);
        // Cut to zero when slow, so that the early return above can be reached.
        _velocity = _velocity.Length() < 4 ? Vector2.Zero : _velocity;
        Scrolled += _velocity * seconds + wheel - spring;
    }
}
