using Engine.Desktop.OpenGl;

namespace Engine.Desktop;

/// <summary>
/// Brings finished frames to the window. A graphics card's driver queues them; a software renderer would make the main thread wait
/// for the last pixel. There a frame is held back, and is filled while the next one runs its hooks and places its shadows.
/// </summary>
internal sealed unsafe class Presenter(Action swapBuffers, bool hasGraphicsCard)
{
    private bool _isHolding;

    public void EndFrame()
    {
        if (hasGraphicsCard)
        {
            swapBuffers();
            return;
        }

        _isHolding = true;
        Gl.Flush();
    }

    /// <summary>Shows the frame that is held back, if there is one.</summary>
    public void ShowLast()
    {
        if (_isHolding)
        {
            _isHolding = false;
            swapBuffers();
        }
    }
}
