namespace Engine.Content;

/// <summary>A fault in a content file. Its message starts with "file:line:", which editors can jump to.</summary>
public sealed class ContentException(string file, int line, string problem, Exception? cause = null)
    : Exception(line > 0 ? $"{file}:{line}: {problem}" : $"{file}: {problem}", cause)
{
    public string File => file;

    /// <summary>From 1; 0 when the file as a whole is at fault.</summary>
    public int Line => line;

    public string Problem => problem;
}
