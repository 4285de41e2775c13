// Files tell it from the other Rotate as "Turntable.Rotate".
namespace Client.Presentation.Turntable;

/// <summary>Turns about the upright at a fixed speed, and holds its other two angles as they were at its start.</summary>
public sealed class Rotate : Component
{
    private const float DegreesPerSecond = 100;

    public Vector3 angle;

    protected override void OnStart() => angle = Transform.EulerAngles;

    protected override void OnFrame()
    {
        angle.Y += DegreesPerSecond * Time.Delta;
        Transform.EulerAngles = angle;
    }
}
