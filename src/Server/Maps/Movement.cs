namespace Server;

/// <summary>
/// Takes a client's word on where it walks, as far as that can be true. A client moves only its own character,
/// whatever id it names. Each method returns what the others are to be told, if anything.
/// </summary>
internal static class Movement
{
    public static S2C_SyncPos? Apply(Player player, C2S_SyncPos step)
    {
        var from = new Pose(step.curX, step.curY, step.curZ, step.curHeading);
        var to = new Pose(step.toX, step.toY, step.toZ, step.toHeading);
        if (!to.IsPossible || !player.TryMoveTo(from))
        {
            return null;
        }

        var news = new S2C_SyncPos { objectID = player.ObjectId, slide = step.slide, jink = step.jink };
        (news.curX, news.curY, news.curZ, news.curHeading) = from;
        (news.toX, news.toY, news.toZ, news.toHeading) = to;
        return step.sync ? news : null;
    }

    public static S2C_SyncMoveStop? Apply(Player player, C2S_SyncMoveStop stop)
    {
        var at = new Pose(stop.curX, stop.curY, stop.curZ, stop.curHeading);
        if (!player.TryMoveTo(at))
        {
            return null;
        }

        var news = new S2C_SyncMoveStop { objectID = (uint)player.ObjectId };
        (news.curX, news.curY, news.curZ, news.curHeading) = at;
        return news;
    }
}
