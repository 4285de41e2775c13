namespace Engine.Interaction;

public enum TouchStage
{
    Began,
    Held,
    Ended,
}

/// <summary>A finger on the screen, in pixels from the bottom left. The held left mouse button is finger 0.</summary>
public readonly record struct Touch(int Id, Vector2 Position, Vector2 Delta, TouchStage Stage);
