namespace Client.Players;

/// <summary>
/// The sides of a battle as the local player sees them: its own always has the first one's flag and floor, which are as blue
/// as the names of its people, and the rivals have the second one's, which are as red as theirs.
/// </summary>
internal static class Sides
{
    public const int Own = 101;
    public const int Rivals = 102;

    /// <summary>0 for who or what belongs to none.</summary>
    public static int Of(int camp) => camp == 0 ? 0 : camp == ProxyUtil.MasterProxy?.BasicInfo?.RaceType ? Own : Rivals;
}
