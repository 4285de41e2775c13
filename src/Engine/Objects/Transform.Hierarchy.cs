/*
 * Keeps each transform's parent link and its parent's ordered child list in step. SetParent leaves
 * the old list, joins the new one, marks the cached world pose stale and, if asked, restores the
 * pose under the new parent. It then hands over to the node, which updates the scene's roots and
 * its own activity and may run hooks. Bury undoes the link when the node ends.
 */
using System.Runtime.InteropServices;

namespace Engine;

public sealed partial class Transform
{
    /// <summary>
    /// Null until the first child comes; Children then gives an empty span.
    /// </summary>
    private List<Transform>? _children;

    public Transform? Parent { get; private set; }

    /// <summary>The topmost ancestor, or this transform.</summary>
    public Transform Root => Parent?.Root ?? this;

    /// <summary>A view, not a copy: do not add, move or remove children while walking it.</summary>
    public ReadOnlySpan<Transform> Children => CollectionsMarshal.AsSpan(_children);

    public int ChildCount => _children?.Count ?? 0;

    public int SiblingIndex
    {
        get => Parent?._children!.IndexOf(this) ?? 0;
        set
        {
            if (Parent?._children is { } siblings)
            {
                siblings.Remove(this);
                // Clamped after the removal: of three siblings two remain, so int.MaxValue becomes
                // 2, the last place.
                siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
                Parent.Observer?.ChildrenChanged();
            }
        }
    }

    public Transform GetChild(int index) => Children[index];

    public void MoveToLast() => SiblingIndex = int.MaxValue;

    /// <summary>True for the transform itself too.</summary>
    public bool IsChildOf(Transform ancestor) => this == ancestor || Parent?.IsChildOf(ancestor) == true;

    /// <summary>A descendant by name or "/" path. Inactive ones count, doomed ones do not.</summary>
    public Transform? Find(string path) => Find(path.AsSpan());

    /// <summary>Null, or a destroyed parent, makes it a root. Hooks run inside the call if the node's activity changes.</summary>
    public void SetParent(Transform? parent, bool keepWorldPose = true)
    {
        parent = parent.Alive();
        if (parent == Parent || IsDestroyed)
        {
            return;
        }

        // A cycle would make the recursive walks up the parents endless. IsChildOf counts the
        // transform itself, so it cannot become its own parent either.
        if (parent?.IsChildOf(this) == true)
        {
            throw new ArgumentException($"{Node.Path} cannot become a child of its own descendant {parent.Name}.", nameof(parent));
        }

        // Read before the parent changes, because all three are worked out through the parent
        // chain.
        var (position, rotation, scale) = keepWorldPose ? (Position, Rotation, WorldScale) : default;
        Leave();
        Parent = parent;
        if (parent is not null)
        {
            (parent._children ??= []).Add(this);
            parent.Observer?.ChildrenChanged();
        }

        MarkStale();
        Observer?.ParentChanged();
        if (keepWorldPose)
        {
            SetPositionAndRotation(position, rotation);
            // A world scale of 6 under a parent scale of 2 gives 3. An axis on which the parent's
            // scale is 0 keeps its local value.
            LocalScale = parent is null ? scale : Divide(scale, parent.WorldScale, _localScale);
        }

        // Comes last, so that hooks find the links and the pose finished.
        Node.OnReparented();
    }

    /// <summary>Destroys all children, from the last to the first.</summary>
    public void DestroyChildren(bool immediately = false)
    {
        // Walks a copy, because burying a child takes it out of the list.
        foreach (var child in Enumerable.Reverse(Children.ToArray()))
        {
            if (immediately)
            {
                child.Node.DestroyImmediate();
            }
            else
            {
                child.Node.Destroy();
            }
        }
    }

    public override void DestroyImmediate() => Log.Error($"The transform of {Node.Path} ends with its node only.");

    internal void Bury()
    {
        MarkDestroyed();
        Leave();
        Parent = null;
    }

    private void Leave()
    {
        if (Parent?._children is { } siblings)
        {
            // Searched from the end, where burial in reverse order finds its child at once.
            siblings.RemoveAt(siblings.LastIndexOf(this));
            Parent.Observer?.ChildrenChanged();
        }
    }

    private Transform? Find(ReadOnlySpan<char> path)
    {
        int slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        foreach (var child in Children)
        {
            // A child that matches the first name but lacks the rest does not end the search: for
            // "a/b", a second child named "a" is tried too.
            if (name.SequenceEqual(child.Name) && !child.Node.IsDoomed
                && (slash < 0 ? child : child.Find(path[(slash + 1)..])) is { } found)
            {
                return found;
            }
        }

        return null;
    }
}
