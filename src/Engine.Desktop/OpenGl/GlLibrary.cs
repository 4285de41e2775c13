using System.Runtime.InteropServices;

namespace Engine.Desktop.OpenGl;

/// <summary>Finds OpenGL's functions. The window library's own drawing layer lacks 32-bit indices, mapped buffers and shadow comparison.</summary>
internal static unsafe class GlLibrary
{
    private static readonly nint Library = NativeLibrary.Load(
        OperatingSystem.IsWindows() ? "opengl32"
        : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL"
        : "libGL.so.1");

    public static nint Find(string name) => TryFind(name) is not 0 and var address
        ? address
        : throw new PlatformNotSupportedException($"The graphics driver lacks {name}; OpenGL 3.3 is needed.");

    /// <summary>0 for one that is not there.</summary>
    public static nint TryFind(string name)
    {
        string lookUp = OperatingSystem.IsWindows() ? "wglGetProcAddress" : "glXGetProcAddressARB";
        if (NativeLibrary.TryGetExport(Library, name, out nint address) || !NativeLibrary.TryGetExport(Library, lookUp, out nint finder))
        {
            return address;
        }

        fixed (byte* text = Terminated(name))
        {
            return ((delegate* unmanaged<byte*, nint>)finder)(text);
        }
    }

    /// <summary>A text as C wants it.</summary>
    public static byte[] Terminated(string text) => System.Text.Encoding.UTF8.GetBytes(text + '\0');
}
