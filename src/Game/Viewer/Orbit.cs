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

    /// <summary>From the front, where models look.</summary>
    public void TakeIn(Bounds bounds) =>
        (_centre, _angles, _distance) = (bounds.Center, new Vector2(bounds.Size.X > 20 ? 45 : 15, 140), MathF.Max(1, 1.7f * bounds.Size.Length()));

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
