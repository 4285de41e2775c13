/*
 * Turns shader text into a Shader in two steps: Expand puts the includes into the GLSL body, then
 * Apply takes the header line by line and changes the shader under construction. Lines that Apply
 * does not handle itself go to PropertyOf and StateOf, which return null for what they do not
 * recognise. A line that nothing recognises ends the parse with a FormatException, so no half-read
 * shader is returned.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Engine.Rendering;

/// <summary>Reads the text form of a shader: a header of one statement a line, a line "---", then GLSL.</summary>
internal static partial class ShaderText
{
    private static readonly Dictionary<string, int> Queues = new()
    {
        ["opaque"] = DrawQueue.Opaque,
        ["cutout"] = DrawQueue.Cutout,
        ["transparent"] = DrawQueue.Transparent,
        ["overlay"] = DrawQueue.Overlay,
    };

    public static Shader Parse(string text, Func<string, string?>? include)
    {
        // Line endings are unified first so that the separator also matches in files with "\r\n".
        // The limit of 2 leaves any later "---" line in the GLSL.
        if (text.ReplaceLineEndings("\n").Split("\n---\n", 2) is not [var header, var body])
        {
            throw new FormatException("A shader needs a line \"---\" between its header and its programs.");
        }

        var shader = new Shader { Source = Expand(body, include, []) };
        foreach (string line in header.Split('\n'))
        {
            // Blank lines and pure comments leave no words and are skipped; "queue 2450 // late"
            // leaves "queue" and "2450".
            string[] words = line.Split("//")[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length > 0 && !Apply(words, shader))
            {
                throw new FormatException($"The shader {shader.Name} has a line that makes no sense: {line}");
            }
        }

        return shader.Name.Length > 0 ? shader : throw new FormatException("A shader must declare its name.");
    }

    private static bool Apply(string[] words, Shader shader)
    {
        switch (words)
        {
            case ["shader", .. var name]:
                shader.Name = string.Join(' ', name);
                return true;
            // The limit is 32 because Shader.MaskOf gives each keyword one bit of a uint. A longer
            // list falls through to the default case and is rejected.
            case ["keywords", .. { Length: <= 32 } keywords]:
                shader.Keywords = keywords;
                return true;
            // A name is tried before a number, so "queue cutout" and "queue 2450" give the same
            // result.
            case ["queue", var text] when Queues.TryGetValue(text, out int queue) || int.TryParse(text, out queue):
                shader.Queue = queue;
                return true;
            default:
                var property = PropertyOf(words);
                var state = StateOf(words, shader.State);
                shader.Properties = property is null ? shader.Properties : [.. shader.Properties, property];
                // Each state line changes the result of the lines before it, starting from
                // DrawState.Opaque, so "blend" alone leaves depth writing on.
                shader.State = state ?? shader.State;
                return property is not null || state is not null;
        }
    }

    private static ShaderProperty? PropertyOf(string[] words) => words switch
    {
        ["float", var name, var x] when IsNumber(x) => new(name, PropertyKind.Float, new Vector4(Number(x), 0, 0, 0)),
        ["vector", var name, .. { Length: 4 } numbers] when numbers.All(IsNumber) =>
            new(name, PropertyKind.Vector, new Vector4([.. numbers.Select(Number)])),
        ["color", var name, var value] when Color.TryParse(value, out var color) => new(name, PropertyKind.Color, color.ToVector()),
        ["texture", var name, var value] when Services.Get<BuiltInTextures>().Find(value) is { } texture =>
            new(name, PropertyKind.Texture, default, texture),
        _ => null,
    };

    private static DrawState? StateOf(string[] words, DrawState state) => words switch
    {
        ["blend", var first, var second] when IsNamed(first, out BlendFactor source) && IsNamed(second, out BlendFactor other) =>
            state with { Source = source, Destination = other },
        ["depthWrite", ("on" or "off") and var value] => state with { WritesDepth = value == "on" },
        ["depthTest", ("on" or "off") and var value] => state with { TestsDepth = value == "on" },
        ["cull", var value] when IsNamed(value, out CullMode cull) => state with { Cull = cull },
        _ => null,
    };

    /// <summary>
    /// TryParse also accepts numbers, even undefined ones, so IsDefined is needed: "5" passes as
    /// SrcAlpha, while "7" is refused.
    /// </summary>
    private static bool IsNamed<T>(string text, out T value) where T : struct, Enum => Enum.TryParse(text, ignoreCase: true, out value) && Enum.IsDefined(value);

    /// <summary>
    /// The invariant culture makes "0.5" read the same whatever the system's language; Number must
    /// parse by the same rules.
    /// </summary>
    private static bool IsNumber(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out _);

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    // Each file goes in once, which also ends circles.
    private static string Expand(string source, Func<string, string?>? include, HashSet<string> seen) => Includes().Replace(source, match =>
    {
        string file = match.Groups["file"].Value;
        string? text = match.Groups["builtIn"].Success ? ShaderLibrary.BuiltInText(file) : include?.Invoke(file);
        // The name is marked as seen before the recursion, so when a includes b and b includes a,
        // the inner a becomes empty text. Only the first mention of a missing file needs to throw,
        // as that ends the parse.
        return seen.Add(file) ? Expand(text ?? throw new FormatException($"The included file {file} is missing."), include, seen) : "";
    });

    /// <summary>
    /// Multiline lets ^ match at each line's start, so an indented #include is left as it stands.
    /// The builtIn group succeeds only for "&lt;", which is how Expand chooses between embedded
    /// files and the caller's function.
    /// </summary>
    [GeneratedRegex("""^#include +(?:(?<builtIn><)|")(?<file>[^">]+)[">]""", RegexOptions.Multiline)]
    private static partial Regex Includes();
}
