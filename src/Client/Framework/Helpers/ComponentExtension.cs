using System.Reflection;

namespace Client.Framework;

public static class ComponentExtension
{
    public static T GetOrAddComponent<T>(this Component child) where T : Component, new() => child.Node.GetOrAddComponent<T>();

    /// <summary>Adds a component of the source's class to the node, then gives it the value of every public field.</summary>
    public static Component DeepCloneComponent(this Component source, Node target)
    {
        var clone = target.AddComponent(source.GetType());
        foreach (var field in source.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            field.SetValue(clone, field.GetValue(source));
        }

        return clone;
    }
}
