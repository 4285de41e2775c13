namespace Engine.Physics;

/// <summary>The fixed step: bodies move, contacts are found, and then their events go out.</summary>
internal sealed class Simulation
{
    private readonly List<Presence> _candidates = [];
    private readonly Contacts _contacts = new();
    private long _serial;

    public Simulation() => Frame.On(FramePhase.Physics, Step);

    public Vector3 Gravity { get; set; } = new(0, -9.81f, 0);

    public int[] PartnersOfLayer { get; } = new int[32];

    public List<Body> Bodies { get; } = [];

    /// <summary>Those that are no longer current are dropped in the next step.</summary>
    public List<Presence> Presences { get; } = [];

    public Presence Add(Collider collider)
    {
        Presences.Add(new Presence(collider, ++_serial));
        return Presences[^1];
    }

    private void Step()
    {
        foreach (var body in Bodies)
        {
            body.Step(Gravity, Time.Delta);
        }

        Presences.RemoveAll(static presence => !presence.IsCurrent);
        GatherCandidates();
        FindContacts();
        _contacts.Report();
    }

    private void GatherCandidates()
    {
        _candidates.Clear();
        foreach (var presence in Presences)
        {
            if (PartnersOfLayer[presence.Collider.Node.Layer] != 0 && presence.Collider.Body?.DetectCollisions != false)
            {
                presence.Measure();
                _candidates.Add(presence);
            }
            else
            {
                presence.Forget();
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
    private bool Touch(Presence one, Presence other) =>
        (one.Collider.IsTrigger || other.Collider.IsTrigger)
        && (one.Collider.Body is not { } body || body != other.Collider.Body)
        && (one.Overlaps(other) || (!_contacts.Had(one, other) && (one.HasPassedThrough(other) || other.HasPassedThrough(one))));
}
