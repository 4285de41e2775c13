namespace Engine.Rendering;

/// <summary>Draws a rigid mesh at its node.</summary>
public sealed class MeshRenderer : Renderer
{
    // What has not moved for this many frames goes into the shadow map that is kept from frame to frame.
    private const int FramesToSettle = 300;

    private (Mesh? Mesh, int MeshVersion, int Pose) _measured;
    private Bounds _bounds;
    private int _settlesAt;

    public Mesh? Mesh { get; set; }

    /// <summary>In world space.</summary>
    public Bounds Bounds
    {
        get
        {
            var now = (Mesh, Mesh?.Version ?? 0, Transform.Version);
            if (now != _measured)
            {
                _settlesAt = _measured.Mesh is null ? 0 : Time.FrameCount + FramesToSettle;
                _measured = now;
                _bounds = (Mesh?.Bounds ?? default).Transformed(Transform.LocalToWorld);
            }

            return _bounds;
        }
    }

    protected override void Submit(DrawList list)
    {
        if (Mesh is { IsDestroyed: false } mesh && Bounds is var bounds && list.Sees(bounds))
        {
            list.Add(this, mesh, null, Transform.LocalToWorld, bounds, isStill: Time.FrameCount >= _settlesAt);
        }
    }
}
