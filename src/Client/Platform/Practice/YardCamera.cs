using Engine.Interaction;

namespace Client.Platform.Practice;

/// <summary>Glides after its target from wherever it stands. The wheel brings it nearer, and lower.</summary>
public sealed class YardCamera : Component
{
    private const float ZoomPerNotch = 0.12f;
    private const float SecondsBehind = 0.22f;

    public Transform Target { get; set; } = null!;

    /// <summary>From the target's feet to the camera, at zoom 0 and at zoom 1.</summary>
    public Vector3 Nearest { get; set; }

    public Vector3 Farthest { get; set; }

    public float Zoom { get; set; }

    /// <summary>From the target's feet to what the camera looks at.</summary>
    public Vector3 Focus { get; set; }

    protected override void OnLateFrame()
    {
        Zoom = Maths.Clamp01(Zoom - Input.Wheel.Y * ZoomPerNotch);
        var offset = Vector3.Lerp(Nearest, Farthest, Zoom);
        float share = 1 - MathF.Exp(-Time.Delta / SecondsBehind);
        Transform.SetPositionAndRotation(
            Vector3.Lerp(Transform.Position, Target.Position + offset, share),
            Quaternion.Slerp(Transform.Rotation, Quaternion.LookRotation(Focus - offset), share));
    }
}
