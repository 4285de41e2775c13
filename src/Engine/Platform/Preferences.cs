/*
 * Keeps numbers and texts by string key, in two dictionaries that a service holds in memory. Open
 * ties them to a JSON file and loads what it has. The setters and Remove change a dictionary and,
 * only if that made a difference, call Save, which writes the whole store again through WholeFile.
 * A key can be in both dictionaries at once, since setting one leaves the other alone.
 */
using System.Text.Json;
using Engine.Content;

namespace Engine.Platform;

/// <summary>Small values that outlive the program. Until <see cref="Open"/> names their file they live in memory only.</summary>
public static class Preferences
{
    private static Store Current => Services.Get<Store>();

    /// <summary>Reads the file, and writes every change to it from now on. It must lie outside any folder that the game wipes.</summary>
    public static void Open(string file)
    {
        // Set before the read, so that later changes are saved even if the read fails; Values then
        // stays as it was. A missing file or a JSON null gives an empty store.
        Current.File = file;
        try
        {
            Current.Values = (File.Exists(file) ? Json.Read<Values>(File.ReadAllBytes(file)) : null) ?? new();
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The preferences could not be read and start anew: {exception.Message}");
        }
    }

    public static bool Has(string key) => Current.Values.Numbers.ContainsKey(key) || Current.Values.Texts.ContainsKey(key);

    public static int GetInt(string key, int fallback = 0) => (int)Current.Values.Numbers.GetValueOrDefault(key, fallback);

    public static float GetFloat(string key, float fallback = 0) => (float)Current.Values.Numbers.GetValueOrDefault(key, fallback);

    public static string GetText(string key, string fallback = "") => Current.Values.Texts.GetValueOrDefault(key, fallback);

    public static void SetInt(string key, int value) => Set(Current.Values.Numbers, key, value);

    /// <summary>
    /// NaN and the infinities become 0, since JSON has no number for them.
    /// </summary>
    public static void SetFloat(string key, float value) => Set(Current.Values.Numbers, key, float.IsFinite(value) ? value : 0);

    public static void SetText(string key, string value) => Set(Current.Values.Texts, key, value);

    public static void Remove(string key)
    {
        // The single | runs both removals; with || a key that had a number would keep its text.
        if (Current.Values.Numbers.Remove(key) | Current.Values.Texts.Remove(key))
        {
            Save();
        }
    }

    private static void Set<T>(Dictionary<string, T> values, string key, T value)
    {
        if (!values.TryGetValue(key, out var old) || !Equals(old, value))
        {
            values[key] = value;
            Save();
        }
    }

    private static void Save()
    {
        try
        {
            if (Current.File is { } file)
            {
                WholeFile.Write(file, Json.Write(Current.Values));
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The preferences could not be saved: {exception.Message}");
        }
    }

    private sealed class Values
    {
        /// <summary>
        /// A double holds any int and any float exactly, so one dictionary serves both. A null in
        /// the file becomes an empty dictionary here.
        /// </summary>
        public Dictionary<string, double> Numbers { get; init => field = value ?? []; } = [];

        public Dictionary<string, string> Texts { get; init => field = value ?? []; } = [];
    }

    private sealed class Store
    {
        public string? File { get; set; }

        public Values Values { get; set; } = new();
    }
}
