namespace Client.Players;

/// <summary>Holds nothing: the visible budget lives in the preferences and in <see cref="PlayerProxy"/>.</summary>
public sealed class PlayerPreference : Singleton<PlayerPreference>;
