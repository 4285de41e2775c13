using System.Text.Json;
using System.Text.Json.Nodes;

namespace Client.Platform;

/// <summary>A JSON object from an SDK, which may write any member as a text or as a number.</summary>
internal sealed class SdkJson(string text)
{
    private readonly JsonObject _members = Parse(text);

    /// <summary>A member that must be there.</summary>
    public string this[string name] => Find(name) ?? throw new JsonException($"\"{name}\" is missing.");

    /// <summary>For logs: the names of the members without their values, which are tokens and account ids.</summary>
    public static string Masked(string text)
    {
        try
        {
            return "{" + string.Join(",", new SdkJson(text)._members.Select(member => $"\"{member.Key}\":{Shown(member)}")) + "}";
        }
        catch (JsonException)
        {
            return text.Length == 0 ? "" : "***";
        }

        static string Shown(KeyValuePair<string, JsonNode?> member) => member.Key == "promptCode" ? $"{member.Value}" : "***";
    }

    public string? Find(string name) => _members[name]?.ToString();

    /// <summary>A missing member logs the complaint and counts as empty.</summary>
    public string Take(string name, string complaint)
    {
        if (Find(name) is null)
        {
            LogManager.LogError(complaint);
        }

        return Find(name) ?? "";
    }

    public int Number(string name) => int.TryParse(this[name], out int number) ? number : throw new FormatException($"\"{name}\" is no whole number.");

    private static JsonObject Parse(string text)
    {
        try
        {
            return JsonNode.Parse(text, documentOptions: new() { AllowDuplicateProperties = false }) as JsonObject ?? throw new JsonException();
        }
        catch (JsonException exception)
        {
            // The reader's own message quotes the text, tokens and all, and would be logged.
            throw new JsonException($"The text is no JSON object (at byte {exception.BytePositionInLine ?? 0}).");
        }
    }
}
