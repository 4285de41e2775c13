namespace Client.Resources;

/// <summary>The three numbers of "DataVersion". Let content grow in the third only: the numbers are compared one by one.</summary>
internal readonly record struct ContentVersion(int First, int Second, int Third)
{
    public static ContentVersion? Parse(string? text) =>
        text?.Split('.') is [var a, var b, var c]
        && int.TryParse(a, out int first) && int.TryParse(b, out int second) && int.TryParse(c, out int third)
            ? new(first, second, third)
            : null;

    /// <summary>Null, after the error line and the prompt, for what is no version.</summary>
    public static ContentVersion? ParseOrFail(string? text, string ifEmpty, string ifMalformed)
    {
        var version = Parse(text);
        if (version is null)
        {
            StartUpScreen.Fail(string.IsNullOrEmpty(text) ? ifEmpty : ifMalformed, VersionCommonConst.cache_data_error);
        }

        return version;
    }

    public bool ExceedsInAnyPlace(ContentVersion other) => First > other.First || Second > other.Second || Third > other.Third;
}
