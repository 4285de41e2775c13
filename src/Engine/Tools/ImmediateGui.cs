using Engine.Rendering;
using Engine.Ui;
using ImGuiNET;

namespace Engine.Tools;

/// <summary>
/// The immediate-mode pass: inside <see cref="Component.OnImmediateGui"/> all of ImGui and of <see cref="Gui"/> can be called,
/// in pixels of the screen from its top left. Nothing is loaded until the first component asks for it.
/// </summary>
public sealed class ImmediateGui : IDisposable
{
    private const float SmallType = 22;
    private const float LargeType = 48;

    private GuiPainter? _painter;

    public ImmediateGui() => Frame.On(FramePhase.ImmediateGui, Run);

    /// <summary>For a host that shows developer tools, or a test that presses them.</summary>
    public static void Install() => Services.Get<ImmediateGui>();

    public void Dispose()
    {
        if (_painter is not null)
        {
            _painter = null;
            ImGui.DestroyContext();
        }
    }

    private static unsafe GuiPainter Open()
    {
        ImGui.SetCurrentContext(ImGui.CreateContext());
        var io = ImGui.GetIO();
        io.NativePtr->IniFilename = null;
        io.BackendFlags |= ImGuiBackendFlags.RendererHasVtxOffset;
        GuiInput.ShareClipboard(io);
        ImGui.GetStyle().WindowRounding = ImGui.GetStyle().FrameRounding = 4;
        if (Fonts.Locate(Typeface.Sans) is { } file)
        {
            var config = new ImFontConfigPtr(ImGuiNative.ImFontConfig_ImFontConfig()) { FontNo = FontFace.SimplifiedChinese, OversampleH = 1 };
            io.Fonts.AddFontFromFileTTF(file, SmallType, config, io.Fonts.GetGlyphRangesChineseSimplifiedCommon());
            io.Fonts.AddFontFromFileTTF(file, LargeType, config, io.Fonts.GetGlyphRangesChineseSimplifiedCommon());
            config.Destroy();
        }

        io.Fonts.GetTexDataAsAlpha8(out byte* pixels, out int width, out int height);
        var glyphs = new Texture(width, height, TextureFormat.Alpha8);
        new Span<byte>(pixels, width * height).CopyTo(glyphs.Pixels);
        glyphs.Upload();
        return new GuiPainter(glyphs);
    }

    private void Run()
    {
        if (!Frame.HasImmediateGuiHooks)
        {
            GuiInput.Claim(pointer: false, keys: false);
            return;
        }

        _painter ??= Open();
        var io = ImGui.GetIO();
        io.DisplaySize = Screen.Size;
        io.DeltaTime = MathF.Max(Time.UnscaledDelta, 1e-4f);
        GuiInput.Feed(io);
        ImGui.NewFrame();
        Frame.RunImmediateGuiHooks();
        ImGui.Render();
        GuiInput.Claim(io.WantCaptureMouse, io.WantTextInput);
        _painter.Paint(ImGui.GetDrawData());
    }
}
