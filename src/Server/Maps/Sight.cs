namespace Server;

/// <summary>
/// Interest management: a player hears only of what is near. Things come into sight closer than they leave it, so that
/// nothing flickers at the edge. A copy is small, and seen whole.
/// </summary>
internal sealed class Sight(Room room)
{
    public const float Range = 42;

    private const float LeavingRange = 50;
    private const float SecondsBetweenLooks = 0.4f;

    private readonly List<WorldObject> _found = [];
    private float _lookers;
    private int _next;

    /// <summary>Tells those who are near of a thing that has appeared.</summary>
    public void Show(WorldObject thing)
    {
        foreach (var viewer in room.Players)
        {
            if (viewer.IsPresent && CanSee(viewer, thing, Range))
            {
                Announce(viewer, thing);
            }
        }
    }

    public void Hide(WorldObject thing)
    {
        thing.BroadcastToOthers(new S2C_RemoveObject { objectID = (uint)thing.Id });
        foreach (var viewer in thing.Watchers)
        {
            viewer.InSight.Remove(thing);
        }

        thing.Watchers.Clear();
    }

    /// <summary>Without a word to the client, which has cleared these by itself or is about to.</summary>
    public static void Forget(Player viewer, Predicate<WorldObject> which) =>
        viewer.InSight.RemoveWhere(thing => which(thing) && thing.Watchers.Remove(viewer));

    /// <summary>Brings one player up to date, the nearest first: the client makes only a few objects a second.</summary>
    public void Look(Player viewer)
    {
        _found.Clear();
        foreach (var thing in room.Objects)
        {
            bool isKnown = viewer.InSight.Contains(thing);
            if (!isKnown && CanSee(viewer, thing, Range))
            {
                _found.Add(thing);
            }
            else if (isKnown && !CanSee(viewer, thing, LeavingRange))
            {
                viewer.InSight.Remove(thing);
                thing.Watchers.Remove(viewer);
                viewer.Send(new S2C_RemoveObject { objectID = (uint)thing.Id });
            }
        }

        foreach (var thing in _found.Count == 0 ? [] : _found.OrderBy(viewer.DistanceTo).ToArray())
        {
            Announce(viewer, thing);
        }
    }

    /// <summary>The players take turns, so that every tick has the same share of the work.</summary>
    public void Tick(float seconds)
    {
        int count = room.Players.Count;
        for (_lookers = Math.Min(_lookers + (count * seconds / SecondsBetweenLooks), count); _lookers >= 1; _lookers--)
        {
            _next = (_next + 1) % count;
            if (room.Players[_next] is { IsPresent: true } viewer)
            {
                Look(viewer);
            }
        }
    }

    private bool CanSee(Player viewer, WorldObject thing, float range) =>
        thing != viewer && !viewer.Journey.IsReturning && thing.IsThereFor(viewer)
            && (viewer.DistanceTo(thing) <= range || thing.IsLandmark || room.Copy.MapKind == MapType.COPY);

    private void Announce(Player viewer, WorldObject thing)
    {
        if (thing.CanBeAnnounced && viewer.InSight.Add(thing))
        {
            thing.Watchers.Add(viewer);
            thing.AnnounceTo(viewer);
            room.World.Events.RaiseAnnounced(thing, viewer);
        }
    }
}
