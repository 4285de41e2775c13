namespace Server;

internal static class Errors
{
    /// <summary>Success is the absence of the record.</summary>
    public static XErrorInfo? ToRecord(this ErrorId id) => id == ErrorId.None ? null : new XErrorInfo { id = (int)id };
}
