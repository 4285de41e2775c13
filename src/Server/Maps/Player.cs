namespace Server;

/// <summary>A hero while it is in the game. It is present from its client's word that the scene stands until it leaves the room.</summary>
internal sealed class Player : Creature
{
    private readonly PlayerOutbox _outbox = new();

    public Player(World world, Hero hero) : base(EntityType.PLAYER)
    {
        (World, Hero) = (world, hero);
        Attributes = PlainAttributes();
        world.Fights.Buffs.Adjust(this);
        SpeedCheck = new(world.Now);
    }

    public World World { get; }

    public Hero Hero { get; }

    /// <summary>Null while the client is away, and for a hero of the server's own. What is sent meanwhile is lost.</summary>
    public Link? Link
    {
        get;
        set
        {
            field = value;
            _outbox.Clear();
        }
    }

    /// <summary>Gets every record that is sent to the player, at once: the ear of a hero without a client.</summary>
    public Action<object>? Overhear { get; set; }

    /// <summary>The objects that the client has been told of. <see cref="Sight"/> keeps the set.</summary>
    public HashSet<WorldObject> InSight { get; } = [];

    public Journey Journey { get; set; } = new();

    public SpeedCheck SpeedCheck { get; }

    public RequestLimit RequestLimit { get; } = new();

    /// <summary>Its last report was a stop. A skill can repeat that in every frame, and watchers hear it once.</summary>
    public bool HasStopped { get; set; }

    public double LevelledAt { get; set; } = double.NegativeInfinity;

    /// <summary>A traveller: it has no account, and never a link.</summary>
    public bool IsServersOwn => Hero.Account is null;

    /// <summary>A person whose link is lost.</summary>
    public bool IsAway => Link is null && !IsServersOwn;

    public bool IsInTutorial => Room.Copy.ID == CopyIds.Tutorial;

    /// <summary>Its side in a battle, which clients call its race or country; 0 for none.</summary>
    public int Camp { get; set; }

    public PKFlag PkFlags { get; set; }

    /// <summary>The mount that it sits on.</summary>
    public Item? Ridden { get; set; }

    /// <summary>Something that it is to hear waits for the disk.</summary>
    public bool AwaitsCommit => _outbox.IsWaiting;

    public void Send(object record)
    {
        byte[]? body = null;
        Send(record, ref body);
    }

    /// <param name="body">The record's bytes, if somebody has needed them already.</param>
    public void Send(object record, ref byte[]? body)
    {
        Overhear?.Invoke(record);
        if (Link is not null)
        {
            _outbox.Add(body ??= Broadcaster.Encode(record));
            if (World.Requests.Speaker is { } speaker && speaker != this)
            {
                speaker.RequestLimit.NoteHeard((float)body.Length / Math.Max(1, speaker.Watchers.Count));
            }
        }
    }

    public void Flush()
    {
        if (Link is not null)
        {
            _outbox.Flush(Link, World.Database.LastCommit);
        }
    }

    /// <summary>After a change of the hero. What the player is told in this tick and later waits until the change is on the disk.</summary>
    public void Save()
    {
        NoteHome();
        Save(Hero);
    }

    /// <summary>The same for something that the hero shares with others. All that one request changes is one transaction.</summary>
    public void Save(IStored changed)
    {
        if (changed is not Hero { Account: null })
        {
            _outbox.WaitFor(World.Database.Save(changed));
        }
    }

    /// <summary>Nobody is at home in a copy: who leaves the game there comes back where they entered it from.</summary>
    public void NoteHome()
    {
        if (Room.Copy.MapKind != MapType.COPY)
        {
            Hero.Home = new(Room.Copy.ID, Pose);
        }
    }

    public void SendAttributes() => Send(new S2C_AttributeChanged().With(news => news.attrInfo, Attributes.ToRecords()));

    public XPlayerVisibleInfo Describe()
    {
        var info = HeroRecords.Visible(Hero, Ridden).With(info => info.attrInfo, Attributes.ToRecords());
        (info.objectID, info.mapId, info.race) = (Id, Room.MapId, Camp);
        (info.posX, info.posY, info.posZ, info.heading) = Pose;
        World.Events.RaiseDescribing(this, info);
        return info;
    }

    public override void AnnounceTo(Player viewer) => viewer.Send(new S2C_AddPlayer { playerID = (uint)Id, visibleInfo = Describe() });

    protected override Attributes PlainAttributes() => Attributes.Of(Hero, World.Content, Ridden);
}
