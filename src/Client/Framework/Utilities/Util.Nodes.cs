namespace LuaLayer;

public static partial class Util
{
    public static Node? GetMasterGO() => ProxyUtil.MasterProxy?.MasterGO;

    public static Node? Child(Node? node, string path) => node.Alive()?.FindChild(path);

    public static Node? Child(Transform? node, string path) => Child(node?.Node, path);

    public static Node? Peer(Node? node, string path) => Child(node.Alive()?.Parent, path);

    public static Node? Peer(Transform? node, string path) => Peer(node?.Node, path);

    public static void ClearChild(Transform? transform)
    {
        for (int i = (transform.Alive()?.ChildCount ?? 0) - 1; i >= 0; i--)
        {
            transform!.GetChild(i).Node.Destroy();
        }
    }

    /// <summary>Depth first from the last child. A find ends the search of its own level only, so a later one replaces it.</summary>
    public static void FindChildByName(string childName, Transform node, ref Transform? target)
    {
        for (int i = node.ChildCount - 1; i >= 0; i--)
        {
            var child = node.GetChild(i);
            if (child.Name == childName)
            {
                target = child;
                return;
            }

            FindChildByName(childName, child, ref target);
        }
    }

    /// <summary>Replaces every component of that kind by one new one.</summary>
    public static T? Add<T>(Node? node) where T : Component, new()
    {
        node.Alive()?.GetComponents<T>().ForEach(old => old.Destroy());
        return node.Alive()?.AddComponent<T>();
    }

    public static T? Get<T>(Node? node, string path) where T : class => Child(node, path)?.GetComponent<T>();

    public static T? Get<T>(Component? component, string path) where T : class => Get<T>(component?.Node, path);
}
