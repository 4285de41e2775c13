namespace Client.Framework;

/// <summary>Operations on whole trees of nodes.</summary>
public static class SceneObjectExtended
{
    public static void DestroyAllChildren(this Node targetObj, bool destroyImmediate) =>
        targetObj.Transform.DestroyChildren(destroyImmediate);

    /// <summary>The place among its siblings; -1 for a root.</summary>
    public static int GetIndex(this Node targetObj) => targetObj.Parent is null ? -1 : targetObj.Transform.SiblingIndex;

    public static void SetNumeralizedNameConditon(int startNumber, int numberLength)
    {
        if (startNumber >= 0 && numberLength > 0)
        {
            var numbering = Services.Get<Numbering>();
            (numbering.Next, numbering.Digits) = (startNumber, numberLength);
        }
    }

    /// <summary>"Enemy" becomes "_0000_Enemy"; a name that has such a number gets the next one in its place.</summary>
    public static void NumeralizeObjectName(this Node targetObj)
    {
        var numbering = Services.Get<Numbering>();
        string name = targetObj.Name.Split('_', 3) is ["", var number, var rest] && int.TryParse(number, out _) ? rest : targetObj.Name;
        targetObj.Name = $"_{numbering.Next++.ToString("D" + numbering.Digits)}_{name}";
    }

    /// <summary>Every descendant takes the layer, whether it matches or not: projectiles must change sides whole.</summary>
    public static void SetLayerInChildren(this Node go, int layer, bool checkMatching = false, int matchLayer = 0) =>
        go.SetLayerInTree(layer);

    /// <summary>Sets the own flag of the node and of every descendant.</summary>
    public static void SetActivateForAllChildren(this Node go, bool state) => DeactivateChildren(go, state);

    public static void DeactivateChildren(Node go, bool state)
    {
        go.SetActive(state);

        // A copy, because the hooks that run meanwhile may move children.
        foreach (var child in go.Transform.Children.ToArray())
        {
            DeactivateChildren(child.Node, state);
        }
    }

    private sealed class Numbering
    {
        public int Next;
        public int Digits = 4;
    }
}
