namespace Engine.Physics;

/// <summary>The fixed step: rigid bodies move, the broad and narrow phase find contacts, and then their events go out.</summary>
internal sealed class Simulation
{
    private readonly List<ColliderProxy> _candidates = [];
    private readonly Contacts _contacts = new();
    private long _serial;

    public Simulation() => Frame.On(FramePhase.Physics, Step);

    public Vector3 Gravity { get; set; } = new(0, -9.81f, 0);

    public int[] PartnersOfLayer { get; } = new int[32];

    public List<Body> Bodies { get; } = [];

    /// <summary>Those that are no longer current are dropped in the next step.</summary>
    public List<ColliderProxy> Proxies { get; } = [];

    public ColliderProxy Add(Collider collider)
    {
        Proxies.Add(new ColliderProxy(collider, ++_serial));
        return Proxies[^1];
    }

    private void Step()
    {
        foreach (var body in Bodies)
        {
            body.Step(Gravity, Time.Delta);
        }

        Proxies.RemoveAll(static proxy => !proxy.IsCurrent);
        GatherCandidates();
        FindContacts();
        _contacts.Report();
    }

    private void GatherCandidates()
    {
        _candidates.Clear();
        foreach (var proxy in Proxies)
        {
            if (PartnersOfLayer[proxy.Collider.Node.Layer] != 0 && proxy.Collider.Body?.DetectCollisions != false)
            {
                proxy.Measure();
                _candidates.Add(proxy);
            }
            else
            {
                proxy.Forget();
            }
        }

        _candidates.Sort(static (a, b) => a.Reach.Min.X.CompareTo(b.Reach.Min.X));
    }

    // Sorted along x, each is compared only with those that begin before it ends.
    private void FindContacts()
    {
        for (int i = 0; i < _candidates.Count; i++)
        {
            var one = _candidates[i];
            int partners = PartnersOfLayer[one.Collider.Node.Layer];
            for (int j = i + 1; j < _candidates.Count && _candidates[j].Reach.Min.X <= one.Reach.Max.X; j++)
            {
                var other = _candidates[j];
                if (one.Reach.Overlaps(other.Reach) && (partners >> other.Collider.Node.Layer & 1) != 0 && Touch(one, other))
                {
                    _contacts.Add(one, other);
                }
            }
        }
    }

    // The way between two steps only begins contacts: a trigger that is on its way out has left.
    private bool Touch(ColliderProxy one, ColliderProxy other) =>
        (one.Collider.IsTrigger || other.Collider.IsTrigger)
        && (one.Collider.Body is not { } body || body != other.Collider.Body)
        && (one.Overlaps(other) || (!_contacts.Had(one, other) && (one.HasPassedThrough(other) || other.HasPassedThrough(one))));
}
