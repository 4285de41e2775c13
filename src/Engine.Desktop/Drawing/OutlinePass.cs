using Engine.Desktop.OpenGl;

namespace Engine.Desktop;

/// <summary>
/// Draws the outlines of projected shadows. Whoever samples a picture of the same frame makes a software renderer wait for all that it
/// still has to fill. So an outline is drawn aside, and copied to its texture at a moment when there is nothing to wait for.
/// </summary>
internal sealed class OutlinePass(Painter painter, ViewBlock view, ScratchPictures scratch)
{
    private readonly Material _outline = Passes.Load("Outline");
    private (RenderTexture Drawn, RenderTexture Into)? _ready;

    public void Draw(DrawList casters, RenderTexture into)
    {
        Deliver();
        var drawn = scratch.Get("outline", into.Size);
        view.Set(casters.ViewProjection);
        painter.Features = ShaderFeatures.None;
        painter.Aim(painter.AreaOf(drawn));
        painter.Clear(Color.Clear);
        for (int i = 0; i < casters.Count; i++)
        {
            painter.Draw(casters[i] with { Material = _outline }, isPrepared: true);
        }

        _ready = (drawn, into);
    }

    /// <summary>Leaves another framebuffer bound.</summary>
    public void Deliver()
    {
        if (_ready is ({ IsDestroyed: false } drawn, { IsDestroyed: false } into))
        {
            painter.Store.Of(into).CopyFrom(painter.Store.Of(drawn));
        }

        _ready = null;
    }
}
