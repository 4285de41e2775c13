using Engine.Interaction;

namespace Client.Entities;

/// <summary>Lets the walking keys hold the <see cref="JoyPadPanel"/> on its node, as a finger would.</summary>
[Exported]
public sealed class JoyPadKeys : Component
{
    private JoyPadPanel _pad = null!;
    private bool _isHolding;

    private bool IsShown => Node.Layer == Layers.UI && ManagerUtil.PanelManager?.GuiCamera is { Enabled: true };

    protected override void OnCreate() => _pad = GetComponent<JoyPadPanel>()!;

    // In every frame, since each push turns the character only a little.
    protected override void OnFrame()
    {
        var keys = new Vector2(Input.Axis("Horizontal"), Input.Axis("Vertical"));
        if (keys == Vector2.Zero || !IsShown || ManagerUtil.CameraManager?.MainCameraTF is not { } camera)
        {
            LetGo();
            return;
        }

        if (!_isHolding)
        {
            _isHolding = true;
            _pad.Press();
        }

        // The camera's tilt shortens the screen's "up" on the ground; two keys should still lead halfway between their ways.
        keys.X *= camera.Up.Flat.Length();
        _pad.Push(keys.Normalized * _pad.radius);
    }

    protected override void OnDisable() => LetGo();

    private void LetGo()
    {
        if (_isHolding)
        {
            _isHolding = false;
            _pad.Release();
        }
    }
}
