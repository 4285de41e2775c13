/*
 * Holds the copy id against which MapProxy.IsGuideCopy compares the current one.
 */
namespace Client.World;

public static class MapConst
{
    /// <summary>The tutorial.</summary>
    public const int GUIDE_COPY_ID = 100;
}
