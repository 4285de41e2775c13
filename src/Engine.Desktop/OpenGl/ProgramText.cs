using System.Text;
using System.Text.Json;

namespace Engine.Desktop.OpenGl;

/// <summary>Makes the GLSL of one stage of one variant of a shader.</summary>
internal static class ProgramText
{
    public const string TilingSuffix = "_Tiling";

    /// <summary>Switches that the source never asks about are left out, so that variants which do not differ share a program.</summary>
    public static string Of(Shader shader, uint keywordMask, ShaderFeatures features)
    {
        var switches = Enum.GetValues<ShaderFeatures>()
            .Where(feature => (features & feature) != 0)
            .Select(feature => JsonNamingPolicy.SnakeCaseUpper.ConvertName(feature.ToString()))
            .Concat(shader.Keywords.Where((_, bit) => (keywordMask & (1u << bit)) != 0));
        var text = new StringBuilder();
        text.AppendJoin("", switches.Where(shader.Source.Contains).Select(name => $"#define {name}\n"));
        text.AppendJoin("", shader.Properties.Select(Declaration));
        return text.Append("#line 1\n").Append(shader.Source).ToString();
    }

    public static string ForStage(string text, bool vertex) =>
        $"#version 330 core\n#define {(vertex ? "VERTEX" : "FRAGMENT")}\n#define PASSED {(vertex ? "out" : "in")}\n{text}";

    private static string Declaration(ShaderProperty property) => property.Kind switch
    {
        PropertyKind.Float => $"uniform float {property.Name};\n",
        PropertyKind.Texture => $"uniform sampler2D {property.Name};\nuniform vec4 {property.Name}{TilingSuffix};\n",
        _ => $"uniform vec4 {property.Name};\n",
    };
}
