/*
 * Holds OpenGL's entry points as raw function pointers, with a few helpers on top for names,
 * strings, switches and buffers. The first use of a static member here runs all the field
 * initialisers at once, and each asks GlLibrary for its address. A missing function throws at that
 * moment, except BufferStorage, which then stays null. The calls go to the current context and
 * many act on whatever was bound last, so binding must come before use. They do not throw when
 * OpenGL rejects them.
 */
using System.Runtime.InteropServices;

namespace Engine.Desktop.OpenGl;

/// <summary>The functions of OpenGL 3.3 that are used here. They are looked up on first use, so a window must be open by then.</summary>
internal static unsafe class Gl
{
    /// <summary>
    /// Takes a code and not a bare unit number: unit 3 is GlCode.Texture0 + 3, which is 0x84C3.
    /// </summary>
    public static readonly delegate* unmanaged<int, void> ActiveTexture = (delegate* unmanaged<int, void>)Find("glActiveTexture");
    public static readonly delegate* unmanaged<uint, uint, void> AttachShader =
        (delegate* unmanaged<uint, uint, void>)Find("glAttachShader");
    public static readonly delegate* unmanaged<int, uint, void> BindBuffer = (delegate* unmanaged<int, uint, void>)Find("glBindBuffer");
    /// <summary>
    /// Target, binding point, buffer. The point must be the one that UniformBlockBinding gave the
    /// shader's block, or the block reads from elsewhere.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, uint, void> BindBufferBase =
        (delegate* unmanaged<int, int, uint, void>)Find("glBindBufferBase");
    /// <summary>
    /// GlCode.Framebuffer binds for reading and drawing at once; the Read and Draw codes change one
    /// side and leave the other.
    /// </summary>
    public static readonly delegate* unmanaged<int, uint, void> BindFramebuffer =
        (delegate* unmanaged<int, uint, void>)Find("glBindFramebuffer");
    public static readonly delegate* unmanaged<int, uint, void> BindTexture = (delegate* unmanaged<int, uint, void>)Find("glBindTexture");
    /// <summary>
    /// The vertex array remembers its index buffer, so binding an ElementArrayBuffer while one is
    /// bound changes that vertex array too.
    /// </summary>
    public static readonly delegate* unmanaged<uint, void> BindVertexArray = (delegate* unmanaged<uint, void>)Find("glBindVertexArray");
    /// <summary>
    /// Source and destination factors for colour, then the same two for alpha.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, int, int, void> BlendFuncSeparate =
        (delegate* unmanaged<int, int, int, int, void>)Find("glBlendFuncSeparate");
    /// <summary>
    /// Two rectangles, source then destination, each given by two corners and not by a size; then
    /// the mask and the filter. Depths can only be copied with GlCode.Nearest.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, int, int, void> BlitFramebuffer =
        (delegate* unmanaged<int, int, int, int, int, int, int, int, int, int, void>)Find("glBlitFramebuffer");
    /// <summary>
    /// Replaces the whole store of the bound buffer. With null for the data it only reserves the
    /// bytes, as GpuPose does before mapping them.
    /// </summary>
    public static readonly delegate* unmanaged<int, nint, void*, int, void> BufferData =
        (delegate* unmanaged<int, nint, void*, int, void>)Find("glBufferData");

    /// <summary>Only from OpenGL 4.4 on.</summary>
    public static readonly delegate* unmanaged<int, nint, void*, int, void> BufferStorage =
        (delegate* unmanaged<int, nint, void*, int, void>)GlLibrary.TryFind("glBufferStorage");
    public static readonly delegate* unmanaged<int, void> Clear = (delegate* unmanaged<int, void>)Find("glClear");
    public static readonly delegate* unmanaged<float, float, float, float, void> ClearColor =
        (delegate* unmanaged<float, float, float, float, void>)Find("glClearColor");
    public static readonly delegate* unmanaged<uint, void> CompileShader = (delegate* unmanaged<uint, void>)Find("glCompileShader");
    public static readonly delegate* unmanaged<uint> CreateProgram = (delegate* unmanaged<uint>)Find("glCreateProgram");
    public static readonly delegate* unmanaged<int, uint> CreateShader = (delegate* unmanaged<int, uint>)Find("glCreateShader");
    public static readonly delegate* unmanaged<int, void> CullFace = (delegate* unmanaged<int, void>)Find("glCullFace");
    /// <summary>
    /// The Delete and Gen functions for buffers, framebuffers, textures and vertex arrays share
    /// this shape, a count and a pointer to names, which is why Free and New can take them as
    /// arguments.
    /// </summary>
    public static readonly delegate* unmanaged<int, uint*, void> DeleteBuffers =
        (delegate* unmanaged<int, uint*, void>)Find("glDeleteBuffers");
    public static readonly delegate* unmanaged<int, uint*, void> DeleteFramebuffers =
        (delegate* unmanaged<int, uint*, void>)Find("glDeleteFramebuffers");
    public static readonly delegate* unmanaged<uint, void> DeleteProgram = (delegate* unmanaged<uint, void>)Find("glDeleteProgram");
    /// <summary>
    /// A shader that is still attached to a program is only marked, and goes when the program does.
    /// </summary>
    public static readonly delegate* unmanaged<uint, void> DeleteShader = (delegate* unmanaged<uint, void>)Find("glDeleteShader");
    public static readonly delegate* unmanaged<int, uint*, void> DeleteTextures =
        (delegate* unmanaged<int, uint*, void>)Find("glDeleteTextures");
    public static readonly delegate* unmanaged<int, uint*, void> DeleteVertexArrays =
        (delegate* unmanaged<int, uint*, void>)Find("glDeleteVertexArrays");
    public static readonly delegate* unmanaged<int, void> DepthFunc = (delegate* unmanaged<int, void>)Find("glDepthFunc");
    /// <summary>
    /// 0 and 1 stand for false and true. The mask holds for Clear as well: with 0, depths are not
    /// cleared.
    /// </summary>
    public static readonly delegate* unmanaged<int, void> DepthMask = (delegate* unmanaged<int, void>)Find("glDepthMask");
    public static readonly delegate* unmanaged<int, void> Disable = (delegate* unmanaged<int, void>)Find("glDisable");
    /// <summary>
    /// 0 means no colour at all, which a framebuffer with nothing but depth needs in order to be
    /// complete.
    /// </summary>
    public static readonly delegate* unmanaged<int, void> DrawBuffer = (delegate* unmanaged<int, void>)Find("glDrawBuffer");
    /// <summary>
    /// Mode, count, index type, offset. The offset counts bytes within the bound index buffer: with
    /// 32-bit indices, starting at index 6 means 24.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, int, nint, void> DrawElements =
        (delegate* unmanaged<int, int, int, nint, void>)Find("glDrawElements");
    public static readonly delegate* unmanaged<int, void> Enable = (delegate* unmanaged<int, void>)Find("glEnable");
    public static readonly delegate* unmanaged<int, void> EnableVertexAttribArray =
        (delegate* unmanaged<int, void>)Find("glEnableVertexAttribArray");
    public static readonly delegate* unmanaged<void> Flush = (delegate* unmanaged<void>)Find("glFlush");
    public static readonly delegate* unmanaged<int, int, int, uint, int, void> FramebufferTexture2D =
        (delegate* unmanaged<int, int, int, uint, int, void>)Find("glFramebufferTexture2D");
    public static readonly delegate* unmanaged<int, void> FrontFace = (delegate* unmanaged<int, void>)Find("glFrontFace");
    public static readonly delegate* unmanaged<int, uint*, void> GenBuffers = (delegate* unmanaged<int, uint*, void>)Find("glGenBuffers");
    public static readonly delegate* unmanaged<int, uint*, void> GenFramebuffers =
        (delegate* unmanaged<int, uint*, void>)Find("glGenFramebuffers");
    public static readonly delegate* unmanaged<int, uint*, void> GenTextures = (delegate* unmanaged<int, uint*, void>)Find("glGenTextures");
    public static readonly delegate* unmanaged<int, uint*, void> GenVertexArrays =
        (delegate* unmanaged<int, uint*, void>)Find("glGenVertexArrays");
    public static readonly delegate* unmanaged<int, void> GenerateMipmap = (delegate* unmanaged<int, void>)Find("glGenerateMipmap");
    /// <summary>
    /// Name, room in bytes, length written, text. The length leaves out the closing zero.
    /// </summary>
    public static readonly delegate* unmanaged<uint, int, int*, byte*, void> GetProgramInfoLog =
        (delegate* unmanaged<uint, int, int*, byte*, void>)Find("glGetProgramInfoLog");
    public static readonly delegate* unmanaged<uint, int, int*, void> GetProgramiv =
        (delegate* unmanaged<uint, int, int*, void>)Find("glGetProgramiv");
    public static readonly delegate* unmanaged<uint, int, int*, byte*, void> GetShaderInfoLog =
        (delegate* unmanaged<uint, int, int*, byte*, void>)Find("glGetShaderInfoLog");
    public static readonly delegate* unmanaged<int, nint> GetString = (delegate* unmanaged<int, nint>)Find("glGetString");
    /// <summary>
    /// OpenGL returns an unsigned number here and 0xFFFFFFFF for a block that is not there; read as
    /// int, that is -1, so callers can test for &gt;= 0.
    /// </summary>
    public static readonly delegate* unmanaged<uint, byte*, int> GetUniformBlockIndex =
        (delegate* unmanaged<uint, byte*, int>)Find("glGetUniformBlockIndex");
    /// <summary>
    /// -1 for a uniform that is absent or that the linker dropped as unused. The Uniform functions
    /// silently ignore that location.
    /// </summary>
    public static readonly delegate* unmanaged<uint, byte*, int> GetUniformLocation =
        (delegate* unmanaged<uint, byte*, int>)Find("glGetUniformLocation");
    public static readonly delegate* unmanaged<uint, void> LinkProgram = (delegate* unmanaged<uint, void>)Find("glLinkProgram");
    /// <summary>
    /// Returns null when mapping fails, so the result must be checked before anything is written
    /// through it.
    /// </summary>
    public static readonly delegate* unmanaged<int, nint, nint, int, void*> MapBufferRange =
        (delegate* unmanaged<int, nint, nint, int, void*>)Find("glMapBufferRange");
    public static readonly delegate* unmanaged<int, int, void> PixelStorei = (delegate* unmanaged<int, int, void>)Find("glPixelStorei");
    public static readonly delegate* unmanaged<float, float, void> PolygonOffset =
        (delegate* unmanaged<float, float, void>)Find("glPolygonOffset");
    public static readonly delegate* unmanaged<int, void> ReadBuffer = (delegate* unmanaged<int, void>)Find("glReadBuffer");
    public static readonly delegate* unmanaged<int, int, int, int, int, int, void*, void> ReadPixels =
        (delegate* unmanaged<int, int, int, int, int, int, void*, void>)Find("glReadPixels");
    public static readonly delegate* unmanaged<int, int, int, int, void> Scissor =
        (delegate* unmanaged<int, int, int, int, void>)Find("glScissor");
    /// <summary>
    /// With null for the lengths, each text must end in a zero byte; GlLibrary.Terminated adds it.
    /// </summary>
    public static readonly delegate* unmanaged<uint, int, byte**, int*, void> ShaderSource =
        (delegate* unmanaged<uint, int, byte**, int*, void>)Find("glShaderSource");
    /// <summary>
    /// Target, level, stored format, width, height, border, then the format and type of the given
    /// pixels. Null pixels reserve the texture without filling it.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void> TexImage2D =
        (delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void>)Find("glTexImage2D");
    public static readonly delegate* unmanaged<int, int, int, void> TexParameteri =
        (delegate* unmanaged<int, int, int, void>)Find("glTexParameteri");
    public static readonly delegate* unmanaged<int, float, void> Uniform1f = (delegate* unmanaged<int, float, void>)Find("glUniform1f");
    public static readonly delegate* unmanaged<int, int, void> Uniform1i = (delegate* unmanaged<int, int, void>)Find("glUniform1i");
    public static readonly delegate* unmanaged<int, float, float, float, float, void> Uniform4f =
        (delegate* unmanaged<int, float, float, float, float, void>)Find("glUniform4f");
    public static readonly delegate* unmanaged<uint, int, int, void> UniformBlockBinding =
        (delegate* unmanaged<uint, int, int, void>)Find("glUniformBlockBinding");
    public static readonly delegate* unmanaged<int, int, int, float*, void> UniformMatrix3fv =
        (delegate* unmanaged<int, int, int, float*, void>)Find("glUniformMatrix3fv");
    /// <summary>
    /// Location, count, transpose, values. With 0 for transpose the floats are read column by
    /// column.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, int, float*, void> UniformMatrix4fv =
        (delegate* unmanaged<int, int, int, float*, void>)Find("glUniformMatrix4fv");
    public static readonly delegate* unmanaged<int, byte> UnmapBuffer = (delegate* unmanaged<int, byte>)Find("glUnmapBuffer");
    public static readonly delegate* unmanaged<uint, void> UseProgram = (delegate* unmanaged<uint, void>)Find("glUseProgram");
    /// <summary>
    /// Sets the one value that all vertices get for an input whose array is not enabled.
    /// </summary>
    public static readonly delegate* unmanaged<int, float, float, float, void> VertexAttrib3f =
        (delegate* unmanaged<int, float, float, float, void>)Find("glVertexAttrib3f");
    /// <summary>
    /// Input, count, type, normalised, stride, offset. It also records the buffer bound to
    /// ArrayBuffer at this moment, so that one must be bound first; binding another later does not
    /// change the input.
    /// </summary>
    public static readonly delegate* unmanaged<int, int, int, int, int, nint, void> VertexAttribPointer =
        (delegate* unmanaged<int, int, int, int, int, nint, void>)Find("glVertexAttribPointer");
    public static readonly delegate* unmanaged<int, int, int, int, void> Viewport =
        (delegate* unmanaged<int, int, int, int, void>)Find("glViewport");

    // An explicit constructor keeps the runtime from looking the functions up earlier than their first use.
    static Gl()
    {
    }

    /// <summary>One new name from one of the "Gen" functions.</summary>
    public static uint New(delegate* unmanaged<int, uint*, void> generate)
    {
        // The driver writes the name through the pointer. For most kinds it is only reserved until
        // the first bind creates the object.
        uint name;
        generate(1, &name);
        return name;
    }

    /// <summary>
    /// The parameter is a local copy, so its address can be passed without pinning. OpenGL ignores
    /// the name 0, so freeing that does nothing.
    /// </summary>
    public static void Free(delegate* unmanaged<int, uint*, void> delete, uint name) => delete(1, &name);

    /// <summary>
    /// The driver owns the string, so it is copied into a managed one; a null pointer, which OpenGL
    /// returns on an error, becomes an empty text.
    /// </summary>
    public static string Text(int name) => Marshal.PtrToStringUTF8(GetString(name)) ?? "";

    /// <summary>
    /// Picks one of the two function pointers, then calls it with the feature.
    /// </summary>
    public static void Switch(int feature, bool on) => (on ? Enable : Disable)(feature);

    /// <summary>
    /// Replaces the buffer's contents and size with the data, and leaves the buffer bound to the
    /// target.
    /// </summary>
    public static void Upload<T>(int target, uint buffer, ReadOnlySpan<T> data, int usage) where T : unmanaged
    {
        // For ElementArrayBuffer this also ties the buffer to the bound vertex array, so GpuMesh
        // binds its own before it uploads indices.
        BindBuffer(target, buffer);
        // Pinned only for the call, which is enough because BufferData copies before it returns.
        // An empty span gives a null pointer and a size of 0.
        fixed (T* start = data)
        {
            // The size is in bytes: 6 indices of type int make 24. The product is a 32-bit number,
            // so the data must stay below 2 GiB.
            BufferData(target, data.Length * sizeof(T), start, usage);
        }
    }

    /// <summary>Gives the bound buffer that many bytes, which stay open to the program. Only from OpenGL 4.4 on.</summary>
    public static void* OpenForGood(int target, int size)
    {
        // Storage and mapping must agree on these bits. Persistent lets the pointer outlive draws
        // that use the buffer; coherent makes writes visible without an explicit flush.
        const int Access = GlCode.MapRead | GlCode.MapWrite | GlCode.MapPersistent | GlCode.MapCoherent;
        // Storage made this way is fixed: a buffer that has it can get neither another size nor a
        // second store, so a change of size needs a new buffer. BufferStorage must not be null
        // here.
        BufferStorage(target, size, null, Access);
        return MapBufferRange(target, 0, size, Access);
    }

    /// <summary>
    /// Throws for a missing function. Inside a field initialiser that surfaces as a
    /// TypeInitializationException, and this class then stays unusable for the rest of the process.
    /// </summary>
    private static nint Find(string name) => GlLibrary.Find(name);
}
