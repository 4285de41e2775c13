using Engine.Ui;

namespace Client.Ui;

/// <summary>On a device with a notch: keeps its node away from the left and right edge. It acts once, at its start.</summary>
public sealed class CanvasAdpator : Component
{
    public float offsetX = 80;

    protected override void OnStart()
    {
        if (ManagerUtil.ScreenAdaptationManager is { HasNotch: true }
            && Require.That(GetComponent<Canvas>(), "canvas is null. transform:" + Name, out _)
            && Require.That(GetComponent<UiRect>(), "rectTF is null. transform:" + Name, out var rect))
        {
            rect.Inset = new(offsetX, 0, offsetX, 0);
        }
    }
}
