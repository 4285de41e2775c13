/*
 * Holds the target's apparent size while the camera moves. StartDZ notes the view's height at the
 * target's distance, and OnFrame finds the field of view that gives this height at the present
 * distance.
 */
using Engine.Interaction;
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>A dolly zoom: the keys move the camera on its node to and fro, and its field of view keeps the target the same size.</summary>
public sealed class Trombone : Component
{
    private const float DollySpeed = 5;

    public Transform? target;

    private Camera _camera = null!;
    private float _heightAtTarget;
    private bool _isZooming;

    /// <summary>
    /// Without a target this is 0, and OnFrame then leaves the field of view alone.
    /// </summary>
    private float Distance => Vector3.Distance(Transform.Position, (target.Alive() ?? Transform).Position);

    /// <summary>
    /// The inverse of FrustumHeightAtDistance: a height of 10 at distance 5 gives 90 degrees, at
    /// distance 10 about 53.
    /// </summary>
    public static float FOVForHeightAndDistance(float height, float distance) => 2 * MathF.Atan(height * 0.5f / distance) * Maths.RadiansToDegrees;

    public float FrustumHeightAtDistance(float distance) => 2 * distance * MathF.Tan(_camera.FieldOfView * 0.5f * Maths.DegreesToRadians);

    public void StartDZ() => (_heightAtTarget, _isZooming) = (FrustumHeightAtDistance(Distance), true);

    public void StopDZ() => _isZooming = false;

    protected override void OnStart()
    {
        _camera = GetComponent<Camera>()!;
        StartDZ();
    }

    protected override void OnFrame()
    {
        if (_isZooming && Distance > 0)
        {
            _camera.FieldOfView = FOVForHeightAndDistance(_heightAtTarget, Distance);
        }

        Transform.Position += Transform.Forward * Input.Axis("Vertical") * Time.Delta * DollySpeed;
    }
}
