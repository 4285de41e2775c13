/*
 * Reads the current device for the quality manager in two ways. OpenGLTypeOf matches the graphics
 * version text against the StringValue of each enum member, and the result decides whether terrain
 * may map normals. Describe builds one multi-line text of hardware facts. Neither method keeps
 * state; the manager stores both results.
 */
using Engine.Platform;

namespace Client.Presentation;

public enum OpenGLType
{
    /// <summary>
    /// Has to keep the value 0, because Array.Find returns the enum's default when no version text
    /// matches.
    /// </summary>
    NONE,

    [StringValue("OpenGL ES 2.0")]
    OPEN_GL_ES_2,

    [StringValue("OpenGL ES 3.0")]
    OPEN_GL_ES_3,
}

/// <summary>What the machine says about itself, for the debug log.</summary>
internal static class DeviceReport
{
    /// <summary>
    /// The text may stand anywhere in the version, with case respected: "Vendor OpenGL ES 3.0 build
    /// 7" gives OPEN_GL_ES_3. Members for which GetStringValue returns null are passed over.
    /// </summary>
    public static OpenGLType OpenGLTypeOf(Device device) => Array.Find(
        Enum.GetValues<OpenGLType>(),
        type => CommonFunc.GetStringValue(type) is { } text && device.Graphics.Version.Contains(text, StringComparison.Ordinal));

    public static string Describe(Device device)
    {
        var graphics = device.Graphics;
        (string Label, object Value)[] items =
        [
            ("processorType", device.Processor),
            ("processorCount", device.ProcessorCount),
            ("sysMemSize", device.MemoryMegabytes),
            ("graphicsMemSize", graphics.MemoryMegabytes),
            ("graphicsDevName", graphics.Name),
            ("graphicsDevVendor", graphics.Vendor),
            ("graphicsDevID", graphics.Id),
            ("graphicsDevVendorID", graphics.VendorId),
            ("graphicsDevVersion", graphics.Version),
            ("graphicsShaderLevel", graphics.ShaderLevel),
            ("supportsShadows", graphics.HasShadows),
            ("supportsImageEffects", graphics.HasImageEffects),
            ("supports3DTextures", graphics.HasVolumeTextures),
            ("supportsComputeShaders", graphics.HasComputeShaders),
            ("supportsInstancing", graphics.HasInstancing),
            ("supportedRenderTargetCount", graphics.RenderTargetCount),

            // Enough to tell two logs apart, and too little to pass for the device.
            ("deviceUniqueIdentifier", string.Concat(device.UniqueId.Take(4)) + "***"),
            ("deviceName", device.Name),
            ("deviceModel", device.Model),
            ("supportsAccelerometer", device.HasAccelerometer),
            ("supportsGyroscope", device.HasGyroscope),
            ("supportsLocationService", device.HasLocationService),
            ("supportsVibration", device.CanVibrate),
            ("deviceType", device.Kind),
        ];
        // The system comes first, then each item on a line of its own in array order, such as "
        // processorCount: 8".
        return " os: " + device.System + string.Concat(items.Select(item => $"\n {item.Label}: {item.Value}"));
    }
}
