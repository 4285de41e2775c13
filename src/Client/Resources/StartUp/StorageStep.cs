namespace Client.Resources;

/// <summary>A step of start-up that touches the disk: how its error line begins, and the codes that its prompt shows.</summary>
internal readonly record struct StorageStep(string LogPrefix, string DiskFullCode, string OtherCode)
{
    // No space and no quota left on Unix, and the two "disk full" results of Windows: their messages differ by system and language.
    private static readonly int[] DiskFullResults = [28, 122, unchecked((int)0x80070027), unchecked((int)0x80070070)];

    /// <summary>False when the work has failed; the player has then been told, and start-up must stop.</summary>
    public bool Try(Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception exception)
        {
            bool diskFull = DiskFullResults.Contains(exception.HResult)
                || exception.Message.Contains(GameManager.DISK_FULL, StringComparison.OrdinalIgnoreCase);
            StartUpScreen.Fail(LogPrefix + exception.Message, VersionCommonConst.disk_full_error, diskFull ? DiskFullCode : OtherCode);
            return false;
        }
    }
}
