using System.Text.Encodings.Web;
using System.Text.Json;

namespace Client.Flow;

/// <summary>What the server keeps for the client with each character, as one JSON object.</summary>
public sealed class ClientData
{
    private static readonly JsonSerializerOptions Compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>The completed tutorial guides, joined by "|".</summary>
    public string completedGuideKeys { get; set; } = "";

    /// <summary>The world bosses that the player watches; the scripts compose it.</summary>
    public string worldBossAttentionKeys { get; set; } = "";

    /// <summary>The players that the player has blocked; the scripts compose it.</summary>
    public string shieldGuidKeys { get; set; } = "";

    /// <summary>Null for a text that is no such object.</summary>
    internal static ClientData? Parse(string json)
    {
        try
        {
            return JsonSerializer.Deserialize<ClientData>(json);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    internal byte[] ToBytes() => JsonSerializer.SerializeToUtf8Bytes(this, Compact);
}
