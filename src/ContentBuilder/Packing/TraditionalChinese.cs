using System.Text;
using System.Text.Json.Nodes;

namespace ContentBuilder;

/// <summary>
/// Writes our Chinese texts as Taiwan does. The words of <see cref="FileName"/> come first, the longest before the others,
/// and what they leave goes character by character.
/// </summary>
public sealed class TraditionalChinese
{
    public const string FileName = "Traditional.json";

    // Taiwan's own character set: two bytes for whatever is written there, and a question mark for the rest.
    private static readonly Encoding Big5 = CodePagesEncodingProvider.Instance.GetEncoding("big5")!;

    private readonly Problems _problems;
    private readonly Dictionary<string, string> _words;
    private readonly Dictionary<string, string>.AlternateLookup<ReadOnlySpan<char>> _find;
    private readonly int _longest;

    private TraditionalChinese(Spelling spelling, Problems problems)
    {
        _problems = problems;
        _words = spelling.Characters.SelectMany(pairs => pairs.Chunk(2)).ToDictionary(pair => $"{pair[0]}", pair => $"{pair[1]}");
        foreach (var (simplified, traditional) in spelling.Words)
        {
            _words[simplified] = traditional;
        }

        _find = _words.GetAlternateLookup<ReadOnlySpan<char>>();
        _longest = _words.Keys.Max(word => word.Length);
    }

    /// <summary>Null for content that has no such file.</summary>
    internal static TraditionalChinese? Read(SourceTree sources, Problems problems)
    {
        Spelling? spelling = null;
        return sources.Exists(FileName) && problems.Try(() => spelling = TextChecks.Parse<Spelling>(sources.Read(FileName)))
            ? new(spelling!, problems)
            : null;
    }

    /// <summary>The keys stay, since code and scripts know them.</summary>
    public JsonObject Write(JsonObject texts) => new(texts.Select(member => KeyValuePair.Create(member.Key, Write(member.Value))));

    private JsonNode? Write(JsonNode? node) => node switch
    {
        JsonObject texts => Write(texts),
        JsonArray list => new JsonArray([.. list.Select(Write)]),
        JsonValue value when value.TryGetValue(out string? text) => Write(text),
        _ => node?.DeepClone(),
    };

    private string Write(string text)
    {
        var written = new StringBuilder(text.Length);
        for (int i = 0, length; i < text.Length; i += length)
        {
            length = Math.Min(_longest, text.Length - i);
            string? word;
            while (!_find.TryGetValue(text.AsSpan(i, length), out word) && length > 1)
            {
                length--;
            }

            written.Append(word ?? Checked(text[i..(i + 1)], text));
        }

        return written.ToString();
    }

    private string Checked(string character, string text)
    {
        if (character[0] is >= '\u4E00' and <= '\u9FFF' && Big5.GetByteCount(character) == 1)
        {
            _problems.Add(FileName, 1, $"How does Taiwan write the {character} of \"{text}\"?");
        }

        return character;
    }

    /// <param name="Characters">Lines of pairs: a simplified character, and what stands for it unless a word says otherwise.</param>
    private sealed record Spelling(string[] Characters, Dictionary<string, string> Words);
}
