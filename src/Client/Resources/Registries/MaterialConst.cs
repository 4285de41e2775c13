namespace Client.Resources;

/// <summary>The names of the shared materials.</summary>
public static class MaterialConst
{
    public const string DEFAULT_UI_GRAY = "DefaultUIGray";
    public const string DEFAULT_UI_NO_ALPHA = "DefaultUINoAlpha";
    public const string DEFAULT_SHADER_X = "DefaultShaderX";
}
