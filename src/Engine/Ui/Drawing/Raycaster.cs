namespace Engine.Ui;

/// <summary>Lets the graphics of the canvas on its node take touches. A canvas without one receives and blocks nothing.</summary>
public sealed class Raycaster : Component
{
    protected override void OnEnable() => CanvasSystem.NoteNewOrder();

    protected override void OnDisable() => CanvasSystem.NoteNewOrder();
}
