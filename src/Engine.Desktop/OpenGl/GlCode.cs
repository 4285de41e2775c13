/*
 * Names the numeric codes that are passed to the function pointers in Gl. They are compile-time
 * constants, so using one does not trigger the lookup of OpenGL's functions, and each value must
 * match OpenGL's own definition exactly.
 */
namespace Engine.Desktop.OpenGl;

/// <summary>The numbers of OpenGL that are used here.</summary>
internal static class GlCode
{
    public const int Triangles = 0x0004;
    public const int LessOrEqual = 0x0203;
    public const int Always = 0x0207;
    public const int Front = 0x0404;
    public const int Back = 0x0405;
    public const int Clockwise = 0x0900;
    public const int CounterClockwise = 0x0901;
    public const int CullFace = 0x0B44;
    public const int DepthTest = 0x0B71;
    public const int Blend = 0x0BE2;
    public const int ScissorTest = 0x0C11;
    public const int PolygonOffsetFill = 0x8037;
    /// <summary>
    /// These two are bits and can be joined for one Clear: 0x4100 clears both depth and colour.
    /// </summary>
    public const int DepthBufferBit = 0x0100;
    public const int ColorBufferBit = 0x4000;

    public const int SrcColor = 0x0300;
    public const int OneMinusSrcColor = 0x0301;
    public const int SrcAlpha = 0x0302;
    public const int OneMinusSrcAlpha = 0x0303;
    public const int DstColor = 0x0306;
    public const int OneMinusDstColor = 0x0307;

    /// <summary>
    /// Component types for vertex inputs, pixels and indices. GpuGeometry.Point has the
    /// whole-number ones scaled to their range; Float passes unchanged.
    /// </summary>
    public const int Byte = 0x1400;
    public const int UnsignedByte = 0x1401;
    public const int UnsignedShort = 0x1403;
    public const int UnsignedInt = 0x1405;
    public const int Float = 0x1406;

    public const int ArrayBuffer = 0x8892;
    public const int ElementArrayBuffer = 0x8893;
    public const int UniformBuffer = 0x8A11;
    public const int StreamDraw = 0x88E0;
    public const int StaticDraw = 0x88E4;
    public const int MapRead = 0x0001;
    public const int MapWrite = 0x0002;
    /// <summary>
    /// Discards the old contents, so everything needed must be written again. OpenGL refuses it
    /// together with MapRead.
    /// </summary>
    public const int MapInvalidateBuffer = 0x0008;
    public const int MapPersistent = 0x0040;
    public const int MapCoherent = 0x0080;

    public const int Texture2D = 0x0DE1;
    /// <summary>
    /// The first unit; the others follow by addition.
    /// </summary>
    public const int Texture0 = 0x84C0;
    /// <summary>
    /// Rows of uploaded pixels start at multiples of this many bytes. At OpenGL's default of 4, a
    /// row of 3 single-byte pixels takes up 4.
    /// </summary>
    public const int UnpackAlignment = 0x0CF5;
    public const int DepthComponent = 0x1902;
    public const int Red = 0x1903;
    public const int Rgb = 0x1907;
    public const int Rgba = 0x1908;
    public const int R8 = 0x8229;
    public const int Rgba8 = 0x8058;
    public const int Depth16 = 0x81A5;
    public const int Depth24 = 0x81A6;
    public const int Nearest = 0x2600;
    public const int Linear = 0x2601;
    /// <summary>
    /// Blends between mipmap levels, so it is valid for MinFilter only.
    /// </summary>
    public const int LinearMipmapLinear = 0x2703;
    public const int MagFilter = 0x2800;
    public const int MinFilter = 0x2801;
    public const int WrapS = 0x2802;
    public const int WrapT = 0x2803;
    public const int Repeat = 0x2901;
    public const int ClampToEdge = 0x812F;
    /// <summary>
    /// With CompareToTexture, sampling yields the result of a depth comparison instead of the
    /// depth; 0 turns that off.
    /// </summary>
    public const int CompareMode = 0x884C;
    public const int CompareToTexture = 0x884E;
    public const int SwizzleR = 0x8E42;
    public const int SwizzleG = 0x8E43;
    public const int SwizzleB = 0x8E44;
    public const int SwizzleA = 0x8E45;

    public const int Framebuffer = 0x8D40;
    public const int ReadFramebuffer = 0x8CA8;
    public const int DrawFramebuffer = 0x8CA9;
    public const int ColorAttachment = 0x8CE0;
    public const int DepthAttachment = 0x8D00;

    public const int FragmentShader = 0x8B30;
    public const int VertexShader = 0x8B31;
    public const int LinkStatus = 0x8B82;
    public const int Vendor = 0x1F00;
    public const int RendererName = 0x1F01;
    public const int Version = 0x1F02;
}
