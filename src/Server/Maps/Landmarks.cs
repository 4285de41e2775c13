/*
 * Fills each room with its fixed objects when the world reports it opened, taking their places
 * from the room's wave. Townsfolk and teleports are then ordinary world objects that describe
 * themselves to a viewer, each with its own record type.
 */
namespace Server;

/// <summary>The townsfolk and teleports of a room, as its wave file places them.</summary>
internal static class Landmarks
{
    /// <summary>
    /// Call it once for a world: a second subscription would place everything twice.
    /// </summary>
    public static void Join(World world) => world.Events.RoomOpened += room =>
    {
        PlaceTeleports(room);
        foreach (var point in room.Wave.npcPoints ?? [])
        {
            room.Add(new Npc(point.npcDataId) { Pose = new(point.position.ToVector3(), point.heading) });
        }
    };

    /// <summary>Those of the room's present wave.</summary>
    public static void PlaceTeleports(Room room)
    {
        // It only adds, so teleports that an earlier wave placed stay unless the caller takes them
        // out. A wave without a list gets none.
        foreach (var point in room.Wave.transferpoints ?? [])
        {
            room.Add(new Teleport(point) { Pose = new(point.position.ToVector3(), 0) });
        }
    }
}

internal sealed class Npc(int rowId) : WorldObject(EntityType.NPC)
{
    public int RowId => rowId;

    public override bool IsLandmark => true;

    public override void AnnounceTo(Player viewer)
    {
        var info = new XNpcInfo { objectId = Id, npcMetaId = rowId };
        (info.posX, info.posY, info.posZ, info.heading) = Pose;
        viewer.Send(new S2C_AddNpc { npcID = (uint)Id, npcInfo = info });
    }
}

internal sealed class Teleport(TransferPoint point) : WorldObject(EntityType.TELEPORTATION)
{
    /// <summary>
    /// Gates takes this as a map's id, and only while the wave's transferType is 0. Landing
    /// compares it with the map a player comes from, to find the teleport that leads back.
    /// </summary>
    public int Target => point.mapOrWaveID;

    public float Radius => point.radius;

    /// <summary>Whoever stands there is in it, or with the next step.</summary>
    public bool IsNear(Vector3 place) => Position.DistanceTo(place) <= Radius + 1;

    public override bool IsLandmark => true;

    public override void AnnounceTo(Player viewer)
    {
        var info = new XTeleportationInfo { objectId = Id, teleportMetaId = Target };
        (info.posX, info.posY, info.posZ, info.heading) = Pose;
        viewer.Send(new S2C_AddTeleportation { teleportId = (uint)Id, teleportInfo = info });
    }
}
