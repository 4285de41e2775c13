namespace Engine.Platform;

/// <summary>What the graphics driver says about itself; the values given here are those of a run without a window.</summary>
public sealed record GraphicsFacts
{
    public string Name { get; init; } = "None";

    public string Vendor { get; init; } = "";

    public int Id { get; init; }

    public int VendorId { get; init; }

    /// <summary>The interface and its version, such as "OpenGL ES 3.0".</summary>
    public string Version { get; init; } = "";

    public int MemoryMegabytes { get; init; }

    /// <summary>Ten times the shader model.</summary>
    public int ShaderLevel { get; init; } = 40;

    public int RenderTargetCount { get; init; } = 1;

    public bool HasShadows { get; init; } = true;

    public bool HasImageEffects { get; init; } = true;

    public bool HasVolumeTextures { get; init; }

    public bool HasComputeShaders { get; init; }

    public bool HasInstancing { get; init; }
}
