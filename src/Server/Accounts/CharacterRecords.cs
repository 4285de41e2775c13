/*
 * Builds the wire records for a character, each from as much state as its reader may have. The
 * list entry needs stored data alone, so it also serves a character that is in no room, while the
 * other two take object id, map and pose from a live player. None of the methods changes anything
 * or keeps state.
 */
namespace Server;

/// <summary>The three ways in which a character appears on the wire.</summary>
internal static class CharacterRecords
{
    /// <summary>
    /// The map is worked out from the stored place's copy id, as there is no room to ask.
    /// </summary>
    public static XCharacterInfo Listed(Account account, Character character) => new()
    {
        characterGUID = character.Guid,
        account = account.Name,
        characterName = character.Name,
        characterType = character.Type,
        level = character.Level,
        mapID = Room.MapIdOf(character.Place.CopyId, line: 1),
        loginTime = (ulong)character.LastLogin.ToUnixTimeMilliseconds(),
    };

    public static XPlayerBasicInfo Own(Account account, Player player)
    {
        // The pose is taken once, so that the coordinates and the heading belong together.
        var (character, pose) = (player.Character, player.Pose);
        return new XPlayerBasicInfo
        {
            characterGUID = character.Guid,
            account = account.Name,
            characterName = character.Name,
            objectID = player.ObjectId,
            characterType = character.Type,
            level = character.Level,
            mapID = player.Room.MapId,
            posX = pose.X,
            posY = pose.Y,
            posZ = pose.Z,
            heading = pose.Heading,
            createTime = (ulong)character.CreatedAt.ToUnixTimeMilliseconds(),
        };
    }

    /// <summary>As other players see it: without the account's name, which is half of a login.</summary>
    public static S2C_AddPlayer Visible(Player player)
    {
        // The GUID carries the server's number above its lowest Character.NumberBits bits, so the
        // shift below recovers it without a lookup.
        var (character, pose) = (player.Character, player.Pose);
        var info = new XPlayerVisibleInfo
        {
            characterGUID = character.Guid,
            account = "",
            characterName = character.Name,
            objectID = player.ObjectId,
            characterType = character.Type,
            level = character.Level,
            mapId = player.Room.MapId,
            serverId = (int)(character.Guid >> Character.NumberBits),
        };
        (info.posX, info.posY, info.posZ, info.heading) = pose;
        // playerID repeats the objectID inside the info, cast to unsigned, and both must name the
        // same player.
        return new S2C_AddPlayer { playerID = (uint)player.ObjectId, visibleInfo = info };
    }
}
