using System.Security.Cryptography;
using System.Text.Json;

namespace Protocol;

/// <summary>
/// The keys of one build. The content builder makes the file once; the client and the game centre read it.
/// Whoever has the client can read them, so they hide data from a glance and no more. Never log them.
/// </summary>
public sealed class BuildSettings
{
    /// <summary>It lies in the data folder, beside the packaged content.</summary>
    public const string FileName = "BuildSettings.json";

    private const string LettersAndDigits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";

    /// <summary>16 characters: for the configuration, the table index and the table archives.</summary>
    public required string TableKey { get; init; }

    /// <summary>16 characters.</summary>
    public required string TableVector { get; init; }

    /// <summary>16 characters: names the game to the game centre.</summary>
    public required string AccessKey { get; init; }

    /// <summary>64 characters: signs requests to the game centre.</summary>
    public required string SigningSecret { get; init; }

    /// <summary>64 printable characters: scrambles the game centre's replies.</summary>
    public required string ScrambleTable { get; init; }

    /// <summary>16 characters: for files that begin with the cipher marker.</summary>
    public required string MarkedFileKey { get; init; }

    /// <summary>16 characters.</summary>
    public required string MarkedFileVector { get; init; }

    // The credentials of a voice service, for a build that has one.
    public string VoiceAppKey { get; init; } = "";

    public string VoiceAppSecret { get; init; } = "";

    public string VoiceApiKey { get; init; } = "";

    public static BuildSettings Generate() => new()
    {
        TableKey = RandomText(16),
        TableVector = RandomText(16),
        AccessKey = RandomText(16),
        SigningSecret = RandomText(64),
        ScrambleTable = RandomText(64),
        MarkedFileKey = RandomText(16),
        MarkedFileVector = RandomText(16),
    };

    public static BuildSettings Load(string path) =>
        JsonSerializer.Deserialize<BuildSettings>(File.ReadAllBytes(path)) ?? throw new InvalidDataException($"{path} holds no settings.");

    /// <summary>Keeps the keys of earlier builds, so that what is already installed stays readable.</summary>
    public static BuildSettings LoadOrCreate(string path)
    {
        if (!File.Exists(path))
        {
            Generate().Save(path);
        }

        return Load(path);
    }

    public void Save(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        File.WriteAllText(path, JsonSerializer.Serialize(this, new JsonSerializerOptions { WriteIndented = true }));
    }

    private static string RandomText(int length) => RandomNumberGenerator.GetString(LettersAndDigits, length);
}
