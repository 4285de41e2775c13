/*
 * Creates an AudioEvent at the first lookup of an id and returns that same instance until the
 * table is cleared.
 */
namespace Client.Presentation;

/// <summary>A scene's records by sound id, made on first use.</summary>
public sealed class AudioEventTable : SingletonMono<AudioEventTable>
{
    private readonly Dictionary<string, AudioEvent> _audioEvents = [];

    /// <summary>
    /// A null or empty id gives null and stores nothing, so the value stored is never null.
    /// </summary>
    public AudioEvent? GetAudioEvent(string? soundID) =>
        string.IsNullOrEmpty(soundID) ? null : _audioEvents.GetValueOrDefault(soundID) ?? (_audioEvents[soundID] = CreateNewAudioEvent(soundID)!);

    /// <summary>
    /// Makes a record without putting it into the table.
    /// </summary>
    public AudioEvent? CreateNewAudioEvent(string? soundID) => string.IsNullOrEmpty(soundID) ? null : new() { soundType = soundID };

    protected override void OnCreate() => SingletonType = SingletonType.PerSceneInstance;

    protected override void OnStart() => _audioEvents.Clear();
}
