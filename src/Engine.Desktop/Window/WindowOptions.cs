namespace Engine.Desktop;

/// <summary>How a program wants its window.</summary>
public sealed record WindowOptions
{
    public string Title { get; init; } = "";

    public int Width { get; init; } = 1280;

    public int Height { get; init; } = 720;

    public bool HasSound { get; init; } = true;

    /// <summary>A frame is shown between two refreshes of the monitor, so that it does not tear. Benchmarks do without.</summary>
    public bool WaitsForMonitor { get; init; } = true;

    /// <summary>Width over height of the picture, with bars where the window has another shape. Without one it fills the window.</summary>
    public float? Aspect { get; init; }
}
