/*
 * Ties the world's events, client requests and travel gates to the run of the room a player is in.
 * The run is chosen as its room opens and kept in the room, so nothing is stored here but the
 * world. Handlers look it up afresh through the player's or victim's room; where there is none, or
 * one of another kind, the call to it is dropped.
 */
namespace Server;

/// <summary>Gives every room that is a copy its <see cref="CopyRun"/>, and passes on to it what happens there.</summary>
internal sealed class Copies
{
    private readonly World _world;

    public Copies(World world)
    {
        _world = world;
        world.Events.RoomOpened += room => room.Run = RunFor(room);
        world.Events.Briefing += player => (player.Room.Run as Battle)?.SendCamp(player);
        world.Events.Arrived += OnArrived;
        world.Events.Reconnected += player => player.Room.Run?.RepeatAnswers(player);
        world.Events.Leaving += player => player.Room.Run?.OnLeaving(player);
        world.Events.Moved += (player, from) => (player.Room.Run as WaveRun)?.OnMoved(from, player.Position);
        world.Events.Killed += (victim, killer) => victim.Room.Run?.NoteKill(victim, killer);
        world.Events.Describing += (player, info) => (player.Room.Run as Battle)?.Describe(player, info);
        world.Gathering.Gathered += (player, _) => (player.Room.Run as Battle)?.OnGathered(player);
        world.Requests.WhenPresent<C2S_NextWave>((player, _) => (player.Room.Run as WaveRun)?.WantNextWave());
        world.Requests.WhenPresent<C2S_WaveEnd>((player, _) => (player.Room.Run as WaveRun)?.WantWaveEnd());
        // Any result but Won counts as giving up and loses an undecided run for this player; a
        // claimed victory at most repeats a verdict already given.
        world.Requests.WhenPresent<C2S_CopyEnd>((player, request) => player.Room.Run?.OnClaim(player, hasWon: request.result == CopyRun.Won));
        world.Travel.Gates.Refusals.Add(Refusal);
        world.Travel.Gates.Ushers.Add(Usher);
        world.Walking.Admits += Barriers.Admit;
    }

    /// <summary>
    /// The order matters: an ARENA copy that is also a single copy becomes a Duel only because its
    /// arm precedes the WaveRun one.
    /// </summary>
    private static CopyRun? RunFor(Room room) => room.Copy switch
    {
        { MapKind: not MapType.COPY } => null,
        { CopyKind: CopyType.ARENA } => new Duel(room),
        { IsSingleCopy: true } or { IsTeamCopy: true } => new WaveRun(room),
        _ => new Battle(room),
    };

    private static ErrorId Refusal(Player player, CopyMetaData copy) =>
        copy.CopyKind == CopyType.FACTION_BATTLE && player.World.Factions.Of(player) is null ? ErrorId.NoFaction : ErrorId.None;

    /// <summary>
    /// Null when no open run welcomes the player; a WaveRun does so only while undecided, below
    /// teamNum and holding a teammate.
    /// </summary>
    private Room? Usher(Player player, CopyMetaData copy) =>
        _world.Rooms.All.FirstOrDefault(room => room.Copy == copy && room.Run?.Welcomes(player) == true);

    private void OnArrived(Player player)
    {
        if (player.Room.Copy.ID != CopyIds.Tutorial)
        {
            // However it was left. Its rewards come only now, since the client keeps a hero of its own making in there.
            _world.Quests.Count(player, QuestGoal.Copy, CopyIds.Tutorial);
        }

        player.Room.Run?.OnArrived(player);
    }
}
