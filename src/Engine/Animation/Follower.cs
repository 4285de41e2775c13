namespace Engine.Animation;

/// <summary>Keeps its node at a fixed offset from another one that it cannot be a child of.</summary>
public sealed class Follower : Component
{
    public Transform? Target { get; set; }

    /// <summary>In the world's axes.</summary>
    public Vector3 Offset { get; set; }

    protected override void OnEnable()
    {
        base.OnEnable();
        Follow();
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        Follow();
    }

    private void Follow()
    {
        if (Target.IsAlive())
        {
            Transform.Position = Target.Position + Offset;
        }
    }
}
