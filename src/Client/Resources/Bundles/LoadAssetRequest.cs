namespace Client.Resources;

/// <summary>A queued wish for one asset, for several, or, with no name at all, for all of a type.</summary>
internal sealed class LoadAssetRequest(Type type, Action<Asset?[]?> callback)
{
    public readonly Type assetType = type;
    public string[]? assetNames;
    public string? singleAssetName;

    /// <summary>Gets a null entry for each missing asset, and no array at all when the bundle could not be loaded.</summary>
    public Action<Asset?[]?>? sharpFunc = callback;

    public string[]? Names => assetNames ?? (singleAssetName is null ? null : [singleAssetName]);

    /// <summary>At most once, and guarded: one caller's fault must not hold up the requests behind it.</summary>
    public void Answer(Asset?[]? result)
    {
        if (sharpFunc is { } callback)
        {
            sharpFunc = null;
            Guard.Run(callback.Target, result, callback);
        }
    }
}
