using System.Text.RegularExpressions;
using Client.Presentation;
using Client.Resources;
using ContentBuilder.Tables;

namespace ContentBuilder;

/// <summary>The damage rows, sounds, music, icons and text keys that templates and scripts spell out. A name that a script puts together is not seen.</summary>
internal static partial class SourceRules
{
    private static readonly string[] Icons = ["UI/Icons", "UI/Kit"];

    // A button's sound "Open" is the clip "UI_Open" there.
    private const string ButtonSounds = $"{ResConst.SOUND_CATEGORY}/{SoundConst.SOUND_2}";

    private const string Mixer = "shared/world/Mixer.template";

    public static void Check(SourceTree sources, Layout layout, TableCells tables, IReadOnlySet<string> textKeys, Problems problems)
    {
        string sounds = sources.Exists(Mixer) ? sources.Read(Mixer).Text : "";
        var templates = new[] { "builtin", "bundles", "shared" }.SelectMany(folder => sources.Files(folder, "*.template"));
        foreach (var file in templates.Select(sources.Read))
        {
            Check(file, DamageRow(), id => tables.HasRow(nameof(DamageMetaData), id), $"{nameof(DamageMetaData)} has no row", problems);
            Check(file, SoundGroup(), name => sounds.Contains($"\n  {name}: {{ SoundGroup:", StringComparison.Ordinal), "The mixer has no group", problems);
            Check(file, KeyInTemplate(), textKeys.Contains, "The locales have no key", problems);
        }

        foreach (var file in new[] { "bundles", "shared" }.SelectMany(folder => sources.Files(folder, "*.graph")).Select(sources.Read))
        {
            Check(file, KeyInGraph(), textKeys.Contains, "The locales have no key", problems);
        }

        // What begins with the first word of a key is one too.
        var subjects = textKeys.Select(key => key.Split('.')[0]).ToHashSet();
        foreach (var file in sources.Files(Layout.ScriptFolder, "*.lua").Select(sources.Read))
        {
            Check(file, KeyInScript(), textKeys.Contains, "The locales have no key", problems);
            Check(file, DottedText(), text => textKeys.Contains(text) || !subjects.Contains(text.Split('.')[0]), "The locales have no key", problems);
            Check(file, Icon(), name => Icons.Any(bundle => Lists(bundle, name)), "There is no icon", problems);
            Check(file, ButtonSound(), name => Lists(ButtonSounds, $"UI_{name}"), "There is no sound", problems);
            Check(file, Music(), name => Lists($"{ResConst.BGM_CATEGORY}/{SourceTree.FolderOf(name)}", Path.GetFileName(name)), $"bundles/{ResConst.BGM_CATEGORY} has no music", problems);
        }

        bool Lists(string bundle, string name) => layout.Find(bundle)?.Listed.Exists(file => file.Name == name) == true;
    }

    private static void Check(ContentFile file, Regex pattern, Func<string, bool> exists, string complaint, Problems problems)
    {
        string text = file.Text;
        foreach (var name in pattern.Matches(text).Select(match => match.Groups[1]).Where(name => !exists(name.Value)))
        {
            problems.Add(file.Path, text.AsSpan(0, name.Index).Count('\n') + 1, $"{complaint} \"{name.Value}\".");
        }
    }

    [GeneratedRegex("""\bdamageID: "?(\w+)""")]
    private static partial Regex DamageRow();

    [GeneratedRegex("""(?:\b\w*[aA]udioEvent|\bsoundType): "?(\w+)""")]
    private static partial Regex SoundGroup();

    [GeneratedRegex("""\bSound\.Play\s*\(?\s*"(\w+)"(?!\s*\.\.)""")]
    private static partial Regex ButtonSound();

    [GeneratedRegex("""\bSound\.PlayMusic\s*\(?\s*"([^"]+)"(?!\s*\.\.)""")]
    private static partial Regex Music();

    [GeneratedRegex("""(?:\bicon = |\bIcons\.Show\([^"\n]*, )"(\w+)"(?!\s*\.\.)""")]
    private static partial Regex Icon();

    [GeneratedRegex("""\b(?:value|placeholder): "?\$([\w.]+)""")]
    private static partial Regex KeyInTemplate();

    [GeneratedRegex("""\btext: "?([\w.]+)""")]
    private static partial Regex KeyInGraph();

    // A server's address may begin like a key: "login.example.org".
    [GeneratedRegex("""(?<!\bhost = ")(?<=")(\w+(?:\.\w+)+)"(?!\s*\.\.)""")]
    private static partial Regex DottedText();

    [GeneratedRegex("""\b(?:Texts\.Get|Prompts\.(?:Tip|Wait))\s*\(?\s*"([^"]+)"(?!\s*\.\.)""")]
    private static partial Regex KeyInScript();
}
