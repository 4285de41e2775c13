/*
 * Brings the dormant trees that Copier makes into use. The overloads differ in what is set before
 * the copy's hooks can run: nothing more, a parent, or a place in the world.
 */
namespace Engine.Content;

/// <summary>Copies of any node, live or dormant, with the rules of <see cref="Template"/>.</summary>
public static class NodeCopies
{
    public static Node Instantiate(this Node original)
    {
        var copy = Copier.CopyTree(original);
        copy.Enter();
        return copy;
    }

    public static Node Instantiate(this Node original, Node parent)
    {
        var copy = Copier.CopyTree(original);
        copy.Transform.SetParent(parent.Transform, keepWorldPose: false);
        return copy;
    }

    public static Node Instantiate(this Node original, Vector3 position, Quaternion rotation)
    {
        var copy = Copier.CopyTree(original);
        // Must come before Enter, or the hooks would see the original's pose.
        copy.Transform.SetPositionAndRotation(position, rotation);
        copy.Enter();
        return copy;
    }
}
