/*
 * Parses texts ahead of the game, JSON with the serializer and Lua with a syntax check, and throws
 * the file's own error, with a line where the parser gives one.
 */
using System.Text.Json;
using LuaLayer;

namespace ContentBuilder;

/// <summary>Texts are assets whatever they say, but the game parses some of them later.</summary>
internal static class TextChecks
{
    public static void Check(ContentFile file)
    {
        switch (Path.GetExtension(file.Path))
        {
            case ".json": Parse<JsonElement>(file); break;
            case ".lua": Compile(file); break;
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
            // The serializer counts lines from 0, so its 4 is reported as 5, and an unknown line
            // as 0.
            throw file.Error(exception.Message.Split(" LineNumber:")[0].TrimEnd(' ', '|'), (int)(exception.LineNumber ?? -1) + 1);
        }
    }

    private static void Compile(ContentFile script)
    {
        var lua = Services.Find<LuaState>() ?? Services.Set(new LuaState());
        if (lua.FindSyntaxError(script.Bytes) is { } error)
        {
            throw error.Split(": ", 2) is [var number, var text] && int.TryParse(number, out int line)
                ? script.Error(text, line)
                : script.Error(error);
        }
    }
}
