namespace Engine.Animation;

/// <summary>A component that moves the nodes under it in the frame's animator step.</summary>
public abstract class Mover : Component
{
    private protected Mover()
    {
    }

    internal bool IsListed { get; set; }

    /// <summary>Moves on by that time and poses the nodes, inside the call. With 0 it only shows the present state.</summary>
    public abstract void Evaluate(float seconds);

    internal virtual void Step(float seconds) => Evaluate(seconds);

    /// <summary>After all movers have stepped.</summary>
    internal virtual void DeliverMotion()
    {
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Services.Get<AnimationRunner>().Add(this);
    }
}
