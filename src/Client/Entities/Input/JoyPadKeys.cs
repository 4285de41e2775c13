using Engine.Interaction;

namespace Client.Entities;

/// <summary>
/// Fits the <see cref="JoyPadPanel"/> on its node to a desk. The walking keys hold it as a finger would; and since neither
/// keys nor a mouse tremble as a finger does, a held stick is pushed again in every frame.
/// </summary>
[Exported]
public sealed class JoyPadKeys : Component
{
    // With the push itself, this turns the character about as fast as a walk to a point does.
    private const int RepeatsAFrame = 2;

    private JoyPadPanel _pad = null!;
    private bool _isHolding;

    private bool IsShown => Node.Layer == Layers.UI && ManagerUtil.PanelManager?.GuiCamera is { Enabled: true };

    protected override void OnCreate() => _pad = GetComponent<JoyPadPanel>()!;

    protected override void OnFrame()
    {
        ReadKeys();
        for (int i = 0; i < RepeatsAFrame; i++)
        {
            _pad.Repeat();
        }
    }

    protected override void OnDisable() => LetGo();

    private void ReadKeys()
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

    private void LetGo()
    {
        if (_isHolding)
        {
            _isHolding = false;
            _pad.Release();
        }
    }
}
