/*
 * While enabled, takes each completed input sample and updates the list of uncaptured fingers from
 * its touches. That list then decides the rest: a short, nearly still touch is reported as a tap
 * when it lifts, and the two longest-held fingers form a pinch. The wheel is handled last and
 * reports a pinch without any finger.
 */
namespace Engine.Interaction;

public enum GestureState
{
    Executing,
    Ended,
}

/// <summary>One report of a gesture. The record and its list are used again for the next.</summary>
public sealed class Gesture
{
    public GestureState State { get; internal set; }

    public List<Touch> Touches { get; } = [];

    /// <summary>Of a pinch: the factor since the last report; 1 is none, more is fingers apart or the wheel forwards.</summary>
    public float Factor { get; internal set; } = 1;
}

/// <summary>Recognises taps and pinches among the touches that the interface does not capture. The wheel pinches too.</summary>
public sealed class Gestures : Component
{
    private const float TapSeconds = 0.5f;
    private const float TapSlack = 3 * PointerTrack.DragThreshold;
    private const float FactorPerNotch = 1.15f;

    private readonly List<Finger> _fingers = [];
    private readonly Gesture _gesture = new();
    private bool _pinching;

    /// <summary>Comes with the state <see cref="GestureState.Ended"/>.</summary>
    public event Action<Gesture>? Tapped;

    public event Action<Gesture>? Pinched;

    /// <summary>Asked for each node under a new touch; a captured touch runs no gesture. Without a test every node captures.</summary>
    [Transient]
    public Func<Node, bool>? Captures { get; set; }

    protected override void OnEnable() => Services.Get<InputState>().Sampled += Recognise;

    protected override void OnDisable()
    {
        Services.Get<InputState>().Sampled -= Recognise;
        // Lifts go unnoticed while disabled, so fingers kept here would never be removed. After
        // enabling, only new touches count.
        _fingers.Clear();
        _pinching = false;
    }

    private void Recognise()
    {
        foreach (var touch in Input.Touches)
        {
            Follow(touch);
        }

        // Fingers stand in landing order, so a third is ignored until one of the first two lifts.
        if (_fingers is [{ Now: var first }, { Now: var second }, ..])
        {
            Pinch(first, second);
        }
        else if (_pinching)
        {
            _pinching = false;
            Report(Pinched, GestureState.Ended, 1);
        }

        if (Input.Wheel.Y != 0 && !IsCaptured(Input.PointerPosition))
        {
            // Notches multiply: two forwards give 1.15 * 1.15 = 1.3225, one backwards about 0.87.
            // No Ended report follows.
            Report(Pinched, GestureState.Executing, MathF.Pow(FactorPerNotch, Input.Wheel.Y));
        }
    }

    private void Follow(Touch touch)
    {
        if (touch.Stage == TouchStage.Began)
        {
            // Capture is decided only at landing; a captured touch is never listed, so its later
            // stages match nothing below.
            if (!IsCaptured(touch.Position))
            {
                _fingers.Add(new(touch, touch.Position, Time.UnscaledNow, MayTap: true));
            }

            return;
        }

        for (int i = 0; i < _fingers.Count; i++)
        {
            var finger = _fingers[i];
            if (finger.Now.Id != touch.Id)
            {
                continue;
            }

            // Once lost, the chance of a tap stays lost. Follow runs before _pinching is cleared,
            // so a finger lifting out of a pinch does not tap.
            bool mayTap = finger.MayTap && !_pinching && Vector2.Distance(touch.Position, finger.Start) <= TapSlack;
            _fingers[i] = finger with { Now = touch, MayTap = mayTap };
            if (touch.Stage == TouchStage.Ended)
            {
                _fingers.RemoveAt(i);
                if (mayTap && Time.UnscaledNow - finger.Since <= TapSeconds)
                {
                    Report(Tapped, GestureState.Ended, 1, touch);
                }
            }

            return;
        }
    }

    private void Pinch(Touch first, Touch second)
    {
        // Set even when the distance is unchanged, so that resting two fingers rules out taps and
        // still ends with a report.
        _pinching = true;
        float now = Vector2.Distance(first.Position, second.Position);
        // Taking each finger's movement back gives the previous distance: 120 now and 100 before
        // make 1.2. Nothing is stored, so a change of fingers causes no jump.
        float before = Vector2.Distance(first.Position - first.Delta, second.Position - second.Delta);
        if (now != before && now > 0 && before > 0)
        {
            Report(Pinched, GestureState.Executing, now / before, first, second);
        }
    }

    private bool IsCaptured(Vector2 point)
    {
        using var _ = ListPool<Node>.Rent(out var hits);
        Surface.HitAll(point, hits);
        foreach (var node in hits)
        {
            if (Captures?.Invoke(node) ?? true)
            {
                return true;
            }
        }

        return false;
    }

    private void Report(Action<Gesture>? listeners, GestureState state, float factor, params ReadOnlySpan<Touch> touches)
    {
        _gesture.State = state;
        _gesture.Factor = factor;
        // Wheel and end reports pass no touches, so the list is then empty.
        _gesture.Touches.Clear();
        _gesture.Touches.AddRange(touches);
        Guard.Raise(listeners, _gesture);
    }

    private readonly record struct Finger(Touch Now, Vector2 Start, float Since, bool MayTap);
}
