namespace Server;

/// <summary>Whatever stands in a room under an object id.</summary>
internal abstract class WorldObject(EntityType kind)
{
    public EntityType Kind => kind;

    /// <summary>Given when it first enters a room, and never to another object.</summary>
    public int Id { get; set; }

    /// <summary>The room that it is in, is on its way to, or was in last.</summary>
    public Room Room { get; set; } = null!;

    /// <summary>It stands in its room, and those nearby see it.</summary>
    public bool IsPresent { get; set; }

    public Pose Pose { get; set; }

    public Vector3 Position => Pose.Position;

    /// <summary>In metres a second.</summary>
    public virtual float Speed => 0;

    /// <summary>The players who have been told of it. <see cref="Sight"/> keeps the set.</summary>
    public HashSet<Player> Watchers { get; } = [];

    /// <summary>Known to everybody in the room, however far.</summary>
    public virtual bool IsLandmark => false;

    /// <summary>Otherwise only those who know of it already go on seeing it.</summary>
    public virtual bool CanBeAnnounced => true;

    /// <summary>Some things are there only for some.</summary>
    public virtual bool IsThereFor(Player viewer) => true;

    public float DistanceTo(WorldObject other) => Position.DistanceTo(other.Position);

    /// <summary>Sends what a player needs who sees it for the first time.</summary>
    public abstract void AnnounceTo(Player viewer);

    public virtual void Tick(float seconds)
    {
    }

    /// <summary>To all who see it, and to itself if it is a player.</summary>
    public void Broadcast(object record) => Broadcaster.Send(record, Watchers, also: this as Player);

    public void BroadcastToOthers(object record, Player? except = null) => Broadcaster.Send(record, Watchers, except: except);
}
