/*
 * Links one shader text into a program and feeds it the matrix and properties of each drawn item.
 * The constructor either sets Problem and stops, or looks up the uniforms and gives each texture
 * property a fixed unit. For a draw, Use must come before Apply, since uniforms go to the program
 * in use. Values last sent are remembered here; that works because OpenGL keeps uniforms per
 * program, even while another is in use.
 */
using System.Text;

namespace Engine.Desktop.OpenGl;

/// <summary>A compiled variant of a shader. It remembers its uniforms, since setting one makes a software renderer stop and copy.</summary>
internal sealed unsafe class GpuProgram : IDisposable
{
    /// <summary>
    /// Texture properties take units from 0 up, so 0 to 7 are theirs; a ninth would collide with
    /// this one.
    /// </summary>
    public const int ShadowUnit = 8;
    public const int DepthUnit = 9;

    private const int LongestLog = 4096;

    private readonly uint _name = Gl.CreateProgram();
    private readonly Slot[] _slots = [];
    private readonly int _model;
    private readonly int _normalMatrix;
    /// <summary>
    /// The matrix last sent. It starts as all zeros, just as uniforms do after linking.
    /// </summary>
    private Matrix4x4 _matrix;

    public GpuProgram(string text, ShaderProperty[] properties)
    {
        Problem = Link(text);
        if (Problem is not null)
        {
            return;
        }

        // Uniform1i writes to the program in use, so this must come first. The program stays in
        // use afterwards.
        Use();
        (_model, _normalMatrix) = (Locate("model"), Locate("normalMatrix"));
        Gl.Uniform1i(Locate("shadowMap"), ShadowUnit);
        Gl.Uniform1i(Locate("depthMap"), DepthUnit);
        _slots = [.. properties.Select(property => new Slot(property, Locate(property.Name), Locate(property.Name + ProgramText.TilingSuffix)))];
        // Only textures are counted: with a float, a texture, a colour and a texture, the second
        // and fourth get units 0 and 1.
        foreach (var (unit, slot) in _slots.Where(slot => slot.Property.Kind == PropertyKind.Texture).Index())
        {
            Gl.Uniform1i(slot.Location, slot.Unit = unit);
        }

        // A u8 literal has a zero byte behind it in memory, so it can go to C as it is.
        fixed (byte* block = "View"u8)
        {
            if (Gl.GetUniformBlockIndex(_name, block) is >= 0 and var index)
            {
                Gl.UniformBlockBinding(_name, index, 0);
            }
        }
    }

    /// <summary>What the driver said when it refused the text.</summary>
    public string? Problem { get; }

    public void Use() => Gl.UseProgram(_name);

    /// <summary>Gives the program in use the item's place and properties.</summary>
    public void Apply(in DrawItem item, GpuStore store)
    {
        if (_model >= 0 && item.Matrix != _matrix)
        {
            SetMatrix(item.Matrix);
        }

        foreach (var slot in _slots)
        {
            var property = slot.Property;
            if (property.Kind != PropertyKind.Texture)
            {
                slot.Set(slot.Location, item.ValueOf(property.Id));
                continue;
            }

            // A texture's slot remembers its tiling, as the texture itself is no vector.
            slot.Set(slot.TilingLocation, item.TilingOf(property.Id));
            if (slot.Location >= 0)
            {
                // Bound for every item, because units belong to the context and other programs use
                // them too.
                GpuTexture.Bind(slot.Unit, store.Of(item.TextureOf(property.Id) ?? property.DefaultTexture!).Name);
            }
        }
    }

    public void Dispose() => Gl.DeleteProgram(_name);

    private static string ReadLog(delegate* unmanaged<uint, int, int*, byte*, void> read, uint name)
    {
        byte* log = stackalloc byte[LongestLog];
        int length = 0;
        read(name, LongestLog, &length, log);
        return Encoding.UTF8.GetString(log, length);
    }

    private void SetMatrix(Matrix4x4 matrix)
    {
        _matrix = matrix;
        // The rows in memory are read as columns, which suits a shader that multiplies matrix by
        // column vector.
        Gl.UniformMatrix4fv(_model, 1, 0, (float*)&matrix);
        if (_normalMatrix >= 0)
        {
            // Cross products of the axes keep normals upright under uneven scale; the sign undoes a mirror.
            var (x, y, z) = (matrix.X.AsVector3(), matrix.Y.AsVector3(), matrix.Z.AsVector3());
            // Scale (2, 1, 1) gives normals the factors (1, 2, 2), in proportion to the inverse
            // scale. They are not of unit length.
            float sign = Vector3.Dot(Vector3.Cross(x, y), z) < 0 ? -1 : 1;
            var rows = stackalloc[] { Vector3.Cross(y, z) * sign, Vector3.Cross(z, x) * sign, Vector3.Cross(x, y) * sign };
            Gl.UniformMatrix3fv(_normalMatrix, 1, 0, (float*)rows);
        }
    }

    private string? Link(string text)
    {
        string log = AddStage(GlCode.VertexShader, ProgramText.ForStage(text, vertex: true))
            + AddStage(GlCode.FragmentShader, ProgramText.ForStage(text, vertex: false));
        int linked = 0;
        Gl.LinkProgram(_name);
        Gl.GetProgramiv(_name, GlCode.LinkStatus, &linked);
        // A stage that failed to compile makes linking fail, so this one check covers both; the
        // logs are dropped on success.
        return linked != 0 ? null : log + ReadLog(Gl.GetProgramInfoLog, _name);
    }

    private string AddStage(int kind, string text)
    {
        uint stage = Gl.CreateShader(kind);
        fixed (byte* bytes = GlLibrary.Terminated(text))
        {
            Gl.ShaderSource(stage, 1, &bytes, null);
        }

        Gl.CompileShader(stage);
        string log = ReadLog(Gl.GetShaderInfoLog, stage);
        Gl.AttachShader(_name, stage);
        // The program still holds the stage, so this only marks it to go along with the program.
        Gl.DeleteShader(stage);
        return log;
    }

    private int Locate(string uniform)
    {
        fixed (byte* name = GlLibrary.Terminated(uniform))
        {
            return Gl.GetUniformLocation(_name, name);
        }
    }

    private sealed record Slot(ShaderProperty Property, int Location, int TilingLocation)
    {
        private Vector4 _value;

        public int Unit { get; set; }

        public void Set(int location, Vector4 value)
        {
            // Skips uniforms that the shader lacks and values it already has.
            if (location < 0 || value == _value)
            {
                return;
            }

            _value = value;
            if (Property.Kind == PropertyKind.Float)
            {
                Gl.Uniform1f(location, value.X);
            }
            else
            {
                Gl.Uniform4f(location, value.X, value.Y, value.Z, value.W);
            }
        }
    }
}
