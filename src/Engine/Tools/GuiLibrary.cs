using System.Runtime.InteropServices;
using ImGuiNET;
using Microsoft.Win32.SafeHandles;

namespace Engine.Tools;

/// <summary>
/// ImGui's native library asks for <c>sscanf</c> and <c>fmodf</c> in their editions of glibc 2.38, which Debian 12 lacks.
/// The old ones serve it as well, so where it does not load, a copy in memory that asks for those is loaded instead.
/// </summary>
internal static partial class GuiLibrary
{
    // An entry of the library's version needs: the hash of the version's name and, eight bytes on, the name's offset.
    private const int NameInEntry = 8;

    private static readonly Lazy<bool> Loaded = new(Load);

    /// <summary>The first asking loads it; a failure is logged once.</summary>
    public static bool IsAvailable => Loaded.Value;

    private static ReadOnlySpan<byte> HashOfGlibc238 => [0xb8, 0x91, 0x96, 0x06];

    private static ReadOnlySpan<byte> HashOfGlibc225 => [0x75, 0x1a, 0x69, 0x09];

    private static bool Load()
    {
        if (NativeLibrary.TryLoad("cimgui", typeof(ImGui).Assembly, null, out nint handle) || TryLoadCopy(out handle))
        {
            NativeLibrary.SetDllImportResolver(typeof(ImGui).Assembly, (_, _, _) => handle);
            return true;
        }

        Log.Error("ImGui's native library does not load on this system; the developer tools stay hidden.");
        return false;
    }

    private static bool TryLoadCopy(out nint handle)
    {
        handle = 0;
        string shipped = Path.Combine(AppContext.BaseDirectory, "runtimes/linux-x64/native/libcimgui.so");
        if (!OperatingSystem.IsLinux() || !File.Exists(shipped) || CreateMemoryFile("cimgui", 0) is not (>= 0 and var descriptor))
        {
            return false;
        }

        // A file without a path: nobody can exchange it, nothing stays behind, and no mount's "noexec" applies.
        using var copy = new SafeFileHandle(descriptor, ownsHandle: true);
        byte[] library = File.ReadAllBytes(shipped);
        AskForOldEditions(library);
        RandomAccess.Write(copy, library, 0);
        return NativeLibrary.TryLoad($"/proc/self/fd/{descriptor}", out handle);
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

    [LibraryImport("libc", EntryPoint = "memfd_create", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int CreateMemoryFile(string name, uint flags);
}
