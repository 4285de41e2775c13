using Engine.Rendering;

namespace Client.Presentation;

/// <summary>One after-image. It owns its node, the mesh drawn there and its materials.</summary>
public sealed class MotionGhost
{
    /// <param name="color">Not kept: the caller tints the materials.</param>
    public MotionGhost(Node ghostObject, Color color, float durationTime, float fadeTime) =>
        (this.ghostObject, this.durationTime, this.fadeTime, time) = (ghostObject, durationTime, fadeTime, durationTime);

    public Node ghostObject { get; }

    public List<Material> materialList { get; } = [];

    public float durationTime { get; }

    public float fadeTime { get; }

    /// <summary>The seconds left.</summary>
    public float time { get; set; }

    /// <summary>Kept here, because the node may end with its scene before the ghost's time is up.</summary>
    internal Mesh? Mesh { get; init; }

    internal void Release()
    {
        ghostObject.Alive()?.Destroy();
        Mesh?.DestroyImmediate();
        materialList.ForEach(static material => material.DestroyImmediate());
    }
}
