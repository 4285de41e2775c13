namespace Client.Resources;

[Exported]
public enum AppResMode
{
    NONE = 0,

    /// <summary>Assets straight from an editor's sources. The built game has none: every load only reports that.</summary>
    ASSET_DATABASE = 1,

    ASSET_BUNDLE = 2,
}
