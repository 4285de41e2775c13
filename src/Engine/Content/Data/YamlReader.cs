/*
 * Turns YAML text into DataNodes by recursive descent: Read takes one value and calls ReadItems or
 * ReadEntries for nested ones, which call it back. The parser only moves forward, so each method
 * must consume exactly its own events, and a reader serves for one ReadDocument call. Parser
 * failures come out as ContentException with a line.
 */
using YamlDotNet.Core;
using YamlDotNet.Core.Events;

namespace Engine.Content;

/// <summary>Builds the data tree from the parser's events; aliases and "&lt;&lt;" merges are resolved on the way.</summary>
internal sealed class YamlReader(string text, string file)
{
    private const string MergeKey = "<<";

    private readonly Parser _parser = new(new StringReader(text));
    private readonly Dictionary<AnchorName, DataNode> _anchors = [];

    private int Line => (int)(_parser.Current?.Start.Line ?? 1);

    public DataNode ReadDocument()
    {
        try
        {
            _parser.Consume<StreamStart>();
            // A text without any document, such as an empty file, counts as a null value.
            if (!_parser.TryConsume<DocumentStart>(out _))
            {
                return new(file, 1, null);
            }

            var root = Read();
            _parser.Consume<DocumentEnd>();
            // A second document in the same text fails here.
            _parser.Consume<StreamEnd>();
            return root;
        }
        catch (YamlException exception)
        {
            throw new ContentException(file, (int)exception.Start.Line, exception.Message, exception);
        }
        catch (InvalidOperationException exception)
        {
            throw new ContentException(file, Line, "This is not valid YAML.", exception);
        }
    }

    private DataNode Read()
    {
        if (_parser.TryConsume<AnchorAlias>(out var alias))
        {
            return _anchors.GetValueOrDefault(alias.Value)
                ?? throw new ContentException(file, (int)alias.Start.Line, $"Nothing above is marked &{alias.Value}.");
        }

        var start = _parser.Consume<NodeEvent>();
        // Only the unquoted forms mean null: ~ is null, but "~" in quotes stays a text.
        var node = new DataNode(file, (int)start.Start.Line, start switch
        {
            Scalar { Style: ScalarStyle.Plain, Value: "" or "~" or "null" } => null,
            Scalar scalar => scalar.Value,
            SequenceStart => ReadItems(),
            _ => ReadEntries(),
        });

        // Noted only once the node is complete, so an alias cannot reach the node that it stands
        // in. A later anchor of the same name replaces this one.
        if (!start.Anchor.IsEmpty)
        {
            _anchors[start.Anchor] = node;
        }

        return node;
    }

    private List<DataNode> ReadItems()
    {
        List<DataNode> items = [];
        while (!_parser.TryConsume<SequenceEnd>(out _))
        {
            items.Add(Read());
        }

        return items;
    }

    private List<DataEntry> ReadEntries()
    {
        List<DataEntry> entries = [];
        HashSet<string> own = [];
        while (!_parser.TryConsume<MappingEnd>(out _))
        {
            // Arguments run from left to right, so the key is read before its value.
            var entry = new DataEntry(Read(), Read());
            if (!own.Add(entry.Key))
            {
                throw entry.KeyNode.Error($"\"{entry.Key}\" stands here twice.");
            }

            entries.Add(entry);
        }

        int merge = entries.FindIndex(entry => entry.Key == MergeKey);
        if (merge >= 0)
        {
            var merged = entries[merge].Value.Entries;
            entries.RemoveAt(merge);
            // The map's own keys win, wherever they stand: {a: 1, <<: {a: 2, b: 3}} gives a = 1, b
            // = 3.
            entries.InsertRange(merge, merged.Where(entry => !own.Contains(entry.Key)));
        }

        return entries;
    }
}
