namespace ContentBuilder;

/// <param name="Version">Of the package; null when faults kept it from being written.</param>
/// <param name="Read">The source files that had to be read as assets.</param>
/// <param name="Written">The files of the package that changed.</param>
public sealed record BuildResult(
    IReadOnlyList<ContentException> Problems, string? Version, IReadOnlyList<string> Read, IReadOnlyList<string> Written)
{
    public BuildResult ThrowIfFaulty() =>
        Problems.Count == 0 ? this : throw new InvalidDataException(string.Join('\n', Problems.Select(problem => problem.Message)));

    public override string ToString() => this switch
    {
        { Version: null } => $"Faults in the content: {Problems.Count}. The package was left as it was.",
        { Problems.Count: > 0 } => $"Faults in the content: {Problems.Count}. Package {Version} was written with them.",
        { Written.Count: 0 } => $"Content {Version} is up to date.",
        _ => $"Content {Version}: {Read.Count} assets checked, {Written.Count} files written.",
    };
}
