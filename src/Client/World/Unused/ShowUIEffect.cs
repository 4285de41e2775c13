/*
 * Instantiates uiEffect when the clip is entered, hangs it at pos under the actor's "Camera"
 * child, and destroys it when the clip is left.
 */
using Engine.Content;
using Engine.Timelines;

namespace Client.World;

/// <summary>Shows an effect in front of its actor's camera.</summary>
public sealed class ShowUIEffect : TimelineClip
{
    public Template? uiEffect;
    public Vector3 pos;

    private Node? _shown;

    public override string Label => uiEffect?.Name ?? "null";

    protected override void OnEnter()
    {
        // Without a template _shown becomes null, so OnLeave has nothing to destroy.
        if ((_shown = uiEffect?.Instantiate()) is null)
        {
            return;
        }

        _shown.SetActive(true);
        if (Actor.FindChild("Camera") is { } camera)
        {
            _shown.Transform.SetParent(camera.Transform);
            (_shown.Transform.LocalPosition, _shown.Transform.LocalScale) = (pos, Vector3.One);
        }
        else
        {
            LogManager.LogError("cameraTF is null. actor:" + Actor.Name);
        }
    }

    protected override void OnLeave() => _shown.Alive()?.Destroy();
}
