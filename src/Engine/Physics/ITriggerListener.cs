namespace Engine.Physics;

/// <summary>
/// For components on a collider's node or on its body's. Both sides of a contact hear of it, and only in a fixed step.
/// A contact that ends because a collider was disabled has no exit.
/// </summary>
public interface ITriggerListener
{
    void OnTriggerEnter(Collider other)
    {
    }

    /// <summary>In every later step of the contact.</summary>
    void OnTriggerStay(Collider other)
    {
    }

    void OnTriggerExit(Collider other)
    {
    }
}
