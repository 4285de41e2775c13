using System.Text;

namespace Engine.Content;

/// <summary>The bytes of a file and its content path: the path from the content folder, with "/".</summary>
public class ContentFile(string path, byte[] bytes)
{
    public string Path => path;

    /// <summary>The file's own name without folder and extension.</summary>
    public string Stem => System.IO.Path.GetFileNameWithoutExtension(path);

    /// <summary>Shared: do not change them.</summary>
    public byte[] Bytes => bytes;

    public string Text => Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');

    /// <summary>The text as YAML or JSON.</summary>
    public DataNode Data => field ??= DataNode.Parse(Text, path);

    public ContentException Error(string problem, int line = 0) => new(path, line, problem);

    /// <summary>A reference that starts with "./" or "../" counts from this file's folder, any other from the content folder.</summary>
    public string Resolve(string reference)
    {
        List<string> steps = reference.StartsWith('.') ? [.. path.Split('/')[..^1]] : [];
        foreach (string step in reference.Split('/', StringSplitOptions.RemoveEmptyEntries).Where(step => step != "."))
        {
            if (step != "..")
            {
                steps.Add(step);
            }
            else if (steps.Count > 0)
            {
                steps.RemoveAt(steps.Count - 1);
            }
            else
            {
                throw Error($"\"{reference}\" leaves the content folder.");
            }
        }

        return string.Join('/', steps);
    }
}
