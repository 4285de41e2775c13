using System.Text.Json;
using Engine.Content;
using Engine.Platform;

namespace Client.Framework;

/// <summary>Keeps the file "Settings". Not to be confused with <see cref="SettingManager"/>, which fills the preferences.</summary>
[Exported]
public sealed class SettingsManager : Singleton<SettingsManager>
{
    public const string FILE_NAME = "Settings";
    public const string DEFAULT_SETTINGS_PATH = "Config/DefaultSetting";

    private readonly string _filePath = Path.Combine(Folders.Persistent, FILE_NAME);

    public SettingsManager() => LoadCache();

    /// <summary>The player has never chosen a language; the one in use was chosen for him.</summary>
    public static bool NeedSettingLanguage
    {
        get => Services.Get<Flags>().NeedSettingLanguage;
        set => Services.Get<Flags>().NeedSettingLanguage = value;
    }

    /// <summary>Null when the file is damaged; the readers below then answer as a new record would.</summary>
    public ClientSettings? Setting { get; set; }

    public bool IsMusic => Setting?.IsMusic ?? false;

    public bool IsSound => Setting?.IsSound ?? false;

    public bool IsEffect => Setting?.IsEffect ?? false;

    public bool IsNumPlayerInScreen => Setting is { NumScreenPlayer: not 0 };

    public float VolumeMusic => Setting?.VolumeMusic ?? 0;

    public float VolumeSound => Setting?.VolumeSound ?? 0;

    public string? Language => Setting?.Language;

    /// <summary>Without a file, the built-in default becomes the file.</summary>
    public void LoadCache()
    {
        bool stored = File.Exists(_filePath);
        Setting = Read(stored);
        if (Setting is null)
        {
            Log.Error("Can't find Setting Config! Please Check it");
        }
        else if (!stored)
        {
            SaveCache();
        }
    }

    /// <summary>A failure is logged and leaves the old file whole.</summary>
    public void SaveCache() => Attempt(() => WholeFile.Write(_filePath, Json.Write(Setting ?? new ClientSettings())));

    public void ClearCache() => Attempt(() => File.Delete(_filePath));

    /// <summary>Also replaces a damaged file.</summary>
    public void SaveLanguage(string language)
    {
        (Setting ??= new ClientSettings()).Language = language;
        SaveCache();
    }

    private static void Attempt(Action fileWork)
    {
        try
        {
            fileWork();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            LogManager.LogExcept(exception);
        }
    }

    private ClientSettings? Read(bool stored)
    {
        try
        {
            byte[]? text = stored ? File.ReadAllBytes(_filePath) : BuiltIn.Load<TextAsset>(DEFAULT_SETTINGS_PATH)?.Bytes;
            return text is null ? null : Json.Read<ClientSettings>(text);
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private sealed class Flags
    {
        public bool NeedSettingLanguage;
    }
}
