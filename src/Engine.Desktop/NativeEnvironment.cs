using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>The environment that native libraries see; the runtime keeps one of its own.</summary>
internal static partial class NativeEnvironment
{
    public static void Set(string name, string value, bool overwrite = true) => _ = SetVariable(name, value, overwrite ? 1 : 0);

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);
}
