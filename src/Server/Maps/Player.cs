namespace Server;

/// <summary>A character while it is in the game.</summary>
internal sealed class Player(Character character, int objectId, Room room, TimeProvider clock)
{
    private readonly Lock _gate = new();
    private readonly Reach _reach = new(clock);
    private Pose _pose = character.Place.Pose;
    private int _waitingRequests;

    public Character Character => character;

    public int ObjectId => objectId;

    public Room Room => room;

    /// <summary>The room moves it; the lobby reads it to save the character.</summary>
    public Pose Pose
    {
        get
        {
            lock (_gate)
            {
                return _pose;
            }
        }

        private set
        {
            lock (_gate)
            {
                _pose = value;
            }
        }
    }

    /// <summary>False, and the character stays, when it cannot be there by now.</summary>
    public bool TryMoveTo(Pose pose)
    {
        if (!pose.IsPossible || !_reach.TryStep(Pose, pose))
        {
            return false;
        }

        Pose = pose;
        return true;
    }

    /// <summary>Changes the number of this player's requests in the room's inbox, and gives the new one.</summary>
    public int CountRequest(int change) => Interlocked.Add(ref _waitingRequests, change);
}
