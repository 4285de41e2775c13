using System.Runtime.InteropServices;
using ImGuiNET;

namespace Engine.Tools;

/// <summary>
/// ImGui's native library asks for <c>sscanf</c> and <c>fmodf</c> in their editions of glibc 2.38, which Debian 12 lacks.
/// The old ones serve it as well, so where it does not load, a passing copy that asks for those is loaded instead.
/// </summary>
internal static class GuiLibrary
{
    // An entry of the library's version needs: the hash of the version's name and, eight bytes on, the name's offset.
    private const int NameInEntry = 8;

    private static readonly Lazy<nint> Handle = new(Load);

    private static ReadOnlySpan<byte> HashOfGlibc238 => [0xb8, 0x91, 0x96, 0x06];

    private static ReadOnlySpan<byte> HashOfGlibc225 => [0x75, 0x1a, 0x69, 0x09];

    public static void Register() => NativeLibrary.SetDllImportResolver(typeof(ImGui).Assembly, (_, _, _) => Handle.Value);

    private static nint Load()
    {
        string shipped = Path.Combine(AppContext.BaseDirectory, "runtimes/linux-x64/native/libcimgui.so");
        if (NativeLibrary.TryLoad("cimgui", typeof(ImGui).Assembly, null, out nint handle) || !File.Exists(shipped))
        {
            return handle;
        }

        byte[] library = File.ReadAllBytes(shipped);
        AskForOldEditions(library);
        string copy = Path.GetTempFileName();
        try
        {
            File.WriteAllBytes(copy, library);
            return NativeLibrary.Load(copy);
        }
        finally
        {
            File.Delete(copy);
        }
    }

    private static void AskForOldEditions(Span<byte> library)
    {
        "sscanf\0"u8.CopyTo(library[library.IndexOf("__isoc23_sscanf"u8)..]);
        var oldName = library.Slice(library.IndexOf(HashOfGlibc225) + NameInEntry, 4);

        // One entry for libm, one for libc.
        for (int entries = 0; entries < 2; entries++)
        {
            var entry = library[library.IndexOf(HashOfGlibc238)..];
            HashOfGlibc225.CopyTo(entry);
            oldName.CopyTo(entry[NameInEntry..]);
        }
    }
}
