namespace ContentBuilder;

/// <summary>The faults of one build. One that is met on several roads counts once.</summary>
internal sealed class Problems
{
    private readonly OrderedDictionary<string, ContentException> _found = [];

    public IReadOnlyList<ContentException> All => [.. _found.Values];

    public void Add(string file, int line, string problem) => Add(new ContentException(file, line, problem));

    public void Add(ContentException problem) => _found.TryAdd(problem.Message, problem);

    /// <summary>Whether the step came through; the build goes on either way, so that one run shows every fault.</summary>
    public bool Try(Action step)
    {
        try
        {
            step();
            return true;
        }
        catch (ContentException problem)
        {
            Add(problem);
            return false;
        }
    }
}
