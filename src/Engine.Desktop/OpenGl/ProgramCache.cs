namespace Engine.Desktop.OpenGl;

/// <summary>Compiles each variant once. Shaders of the same text share their programs, so that changing between them costs nothing.</summary>
internal sealed class ProgramCache : IDisposable
{
    private readonly Dictionary<(int Shader, uint Keywords, ShaderFeatures Features), GpuProgram> _byVariant = [];
    private readonly Dictionary<string, GpuProgram> _byText = [];

    /// <summary>One that does not compile is reported once, and the fallback draws in its place. Compiling changes the program in use.</summary>
    public GpuProgram Get(Shader shader, uint keywordMask, ShaderFeatures features)
    {
        var variant = (shader.InstanceId, keywordMask, features);
        if (!_byVariant.TryGetValue(variant, out var program))
        {
            _byVariant[variant] = program = Compile(shader, keywordMask, features);
        }

        return program;
    }

    public void Dispose()
    {
        foreach (var program in _byText.Values)
        {
            program.Dispose();
        }
    }

    private GpuProgram Compile(Shader shader, uint keywordMask, ShaderFeatures features)
    {
        string text = ProgramText.Of(shader, keywordMask, features);
        if (!_byText.TryGetValue(text, out var program))
        {
            _byText[text] = program = new GpuProgram(text, shader.Properties);
            if (program.Problem is not null)
            {
                Log.Error($"The shader {shader.Name} ({features}) does not compile:\n{program.Problem}");
            }
        }

        return program.Problem is null || shader == Shader.Fallback ? program : Get(Shader.Fallback, 0, features);
    }
}
