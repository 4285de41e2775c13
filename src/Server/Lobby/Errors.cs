namespace Server;

internal static class Errors
{
    /// <summary>Success is the absence of the record. The values fill the gaps of the client's sentence.</summary>
    public static XErrorInfo? ToRecord(this ErrorId id, params IEnumerable<string> values) =>
        id == ErrorId.None ? null : new XErrorInfo { id = (int)id }.With(error => error.errParams, values);
}
