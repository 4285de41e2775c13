using Engine.Content;
using Engine.Physics;

namespace Client.Platform.Practice;

/// <summary>A trigger on a bone: a spear, a tusk, a fist. Each time it is opened it strikes everyone it touches, once.</summary>
public sealed class StrikingEdge : Component, ITriggerListener
{
    private readonly List<Sparrer> _struck = [];

    public Template? Spark { get; set; }

    public bool IsOpen
    {
        get => GetComponent<Collider>()!.Enabled;
        internal set
        {
            if (value != IsOpen)
            {
                _struck.Clear();
                GetComponent<Collider>()!.Enabled = value;
            }
        }
    }

    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        if (other.GetComponent<Sparrer>() is { IsStanding: true } victim && !_struck.Contains(victim))
        {
            _struck.Add(victim);
            var body = other.Bounds;
            YardEffects.Show(Spark, Vector3.Lerp(body.Center, Vector3.Clamp(Transform.Position, body.Min, body.Max), 0.7f));
            YardEffects.Flash(victim.Node);
            victim.TakeBlow(Node.GetComponentInParent<Sparrer>()!);
        }
    }
}
