namespace Engine.Desktop.OpenGl;

/// <summary>What the device defines in a shader besides its material's keywords: "SoftShadows" becomes SOFT_SHADOWS.</summary>
[Flags]
internal enum ShaderFeatures
{
    None = 0,
    Quads = 1,
    Blended = 2,
    Bloom = 4,
    Shadows = 8,
    SoftShadows = 16,
    LightByFragment = 32,
    DepthTexture = 64,
}
