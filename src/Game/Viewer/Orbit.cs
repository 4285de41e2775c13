using Engine.Interaction;

namespace Game.Viewer;

/// <summary>Leads the camera round a point: dragging turns it, dragging with Shift moves the point, the wheel changes the distance.</summary>
internal sealed class Orbit : Component
{
    private const float DegreesPerPixel = 0.3f;
    private const float FactorPerNotch = 0.87f;

    private Vector3 _centre;
    private Vector2 _angles;
    private Vector2 _lastPointer;
    private float _distance = 5;
    private bool _isDragging;

    public void TakeIn(Exhibit exhibit)
    {
        if (exhibit.Eye is { EulerAngles: var turn } eye)
        {
            (_centre, _angles, _distance) = (eye.Position + eye.Forward * 10, new Vector2(Maths.DeltaAngle(0, turn.X), turn.Y), 10);
            return;
        }

        // Models look along +z; maps are seen from above, and from near enough for the mist to let them through.
        var size = exhibit.Bounds.Size;
        (_centre, _angles) = (exhibit.Bounds.Center, size.X > 20 ? new Vector2(45, 180) : new Vector2(15, 140));
        _distance = Math.Clamp(1.7f * size.Length(), 1, 60);
    }

    protected override void OnLateFrame()
    {
        bool isFree = !Surface.IsUnderPointer;
        var moved = _isDragging ? Input.PointerPosition - _lastPointer : default;
        _isDragging = Input.ButtonPressed ? isFree : _isDragging && Input.ButtonHeld;
        _lastPointer = Input.PointerPosition;
        if (Input.IsHeld(Key.Shift))
        {
            _centre -= (Transform.Right * moved.X + Transform.Up * moved.Y) * 0.7f * _distance / Screen.Height;
        }
        else
        {
            _angles = new Vector2(Math.Clamp(_angles.X - moved.Y * DegreesPerPixel, -10, 89), _angles.Y + moved.X * DegreesPerPixel);
        }

        _distance = Math.Clamp(_distance * MathF.Pow(FactorPerNotch, isFree ? Input.Wheel.Y : 0), 0.3f, 1000);
        Transform.Rotation = Quaternion.Euler(_angles.X, _angles.Y, 0);
        Transform.Position = _centre - Transform.Forward * _distance;
    }
}
