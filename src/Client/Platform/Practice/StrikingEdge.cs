using Engine.Content;
using Engine.Physics;

namespace Client.Platform.Practice;

/// <summary>A trigger on a bone: a spear, a tusk, a fist. Each time it is opened it strikes everyone else whom it touches, once.</summary>
public sealed class StrikingEdge : Component, ITriggerListener
{
    private readonly List<Sparrer> _struck = [];

    public Template? Spark { get; set; }

    public void Open()
    {
        _struck.Clear();
        GetComponent<Collider>()!.Enabled = true;
    }

    public void Close() => GetComponent<Collider>()!.Enabled = false;

    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        var wielder = Node.GetComponentInParent<Sparrer>()!;
        if (other.GetComponent<Sparrer>() is { IsStanding: true } victim && victim != wielder && !_struck.Contains(victim))
        {
            _struck.Add(victim);
            var body = other.Bounds;
            var nearSide = Vector3.Clamp(wielder.Transform.Position with { Y = Transform.Position.Y }, body.Min, body.Max);
            YardEffects.Show(Spark, Vector3.Lerp(body.Center, nearSide, 0.7f));
            YardEffects.Flash(victim.Node);
            victim.TakeBlow(wielder);
        }
    }
}
