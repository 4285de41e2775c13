using System.Text.Json;

namespace ContentBuilder;

/// <summary>Texts are assets whatever they say, but the game parses some of them later.</summary>
internal static class TextChecks
{
    public static void Check(ContentFile file)
    {
        if (Path.GetExtension(file.Path) == ".json")
        {
            Parse<JsonElement>(file);
        }
    }

    public static T? Parse<T>(ContentFile file)
    {
        try
        {
            return Json.Read<T>(file.Bytes);
        }
        catch (JsonException exception)
        {
            throw file.Error(exception.Message.Split(" LineNumber:")[0].TrimEnd(' ', '|'), (int)(exception.LineNumber ?? -1) + 1);
        }
    }
}
