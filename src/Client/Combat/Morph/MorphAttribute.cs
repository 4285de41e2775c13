namespace Client.Combat;

/// <summary>Marks a transformed player's form, and all that it spawns, with the skill that called it.</summary>
public sealed class MorphAttribute : Component
{
    public string skillID = "";

    internal static void PassOn(Node from, Node to)
    {
        if (from.GetComponent<MorphAttribute>() is { } mark)
        {
            to.GetOrAddComponent<MorphAttribute>().skillID = mark.skillID;
        }
    }
}
