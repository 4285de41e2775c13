/*
 * Copies object graphs through their serialised members. One instance serves one copy: _copies
 * maps originals to their copies by identity, so a second meeting with the same node, component or
 * record finds the copy already made. A tree takes two passes: Build makes and registers all nodes
 * and components while still unfilled, then CopyMembers fills them, so a reference to a part
 * further down the tree also lands in the copy. Copy decides for each value whether to share it,
 * look it up or duplicate it.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine.Content;

/// <summary>
/// Deep copies of serialised members. References to nodes and components inside what is copied point into the copy;
/// all others, assets and what is marked <see cref="SharedAttribute"/> stay shared.
/// </summary>
public sealed class Copier
{
    private const BindingFlags Instance = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>
    /// The answer depends on the type alone, so it is worked out once and kept for all copiers, on
    /// whatever thread they run.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, bool> SharedByType = new();

    private readonly Dictionary<object, object> _copies = new(ReferenceEqualityComparer.Instance);
    private readonly List<(Component Original, Component Copy)> _components = [];

    private Copier()
    {
    }

    /// <summary>A copy of a record, list or map. What referred to one object before does so in the copy.</summary>
    public static T Clone<T>(T value) => (T)new Copier().Copy(value)!;

    /// <summary>A dormant copy of the tree, wholly filled; it runs no hook until it enters the scene.</summary>
    public static Node CopyTree(Node original)
    {
        ObjectDisposedException.ThrowIf(original.IsDestroyed, original);
        var copier = new Copier();
        var root = copier.Build(original, parent: null);
        foreach (var (component, copy) in copier._components)
        {
            copier.CopyMembers(component, copy);
        }

        return root;
    }

    /// <summary>Adds a component of the same class to <paramref name="target"/>; its creation hook sees the copied values.</summary>
    public static T CopyComponent<T>(T original, Node target) where T : Component
    {
        var copy = (T)Create(original.GetType());
        // Attached and filled before the hooks run. The new Copier has no entries, so a reference
        // from the original to itself or to its own node still points to the original.
        target.Attach(copy);
        new Copier().CopyMembers(original, copy);
        copy.RunDueHooks();
        return copy;
    }

    /// <summary>
    /// Skips the test for shared types, so the outermost object is duplicated even when its class
    /// is marked as shared.
    /// </summary>
    internal static object CloneRecord(object original) => new Copier().CopyRecord(original);

    /// <summary>Null when the type has no constructor without parameters.</summary>
    internal static object? TryCreate(Type type) => type.GetConstructor(Instance, []) is null ? null : Create(type);

    private static object Create(Type type) => Activator.CreateInstance(type, nonPublic: true)!;

    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = nameof(MemberwiseClone))]
    private static extern object ShallowCopy(object original);

    /// <summary>
    /// A struct counts as shared only when its fields, followed all the way down, are value types
    /// too: three floats pass and are returned as they are, but a struct with a list inside goes to
    /// CopyRecord.
    /// </summary>
    private static bool IsShared(Type type) => SharedByType.GetOrAdd(type, static type => type.IsValueType
        ? type.IsPrimitive || type.GetFields(Instance).All(field => field.FieldType.IsValueType && IsShared(field.FieldType))
        : type == typeof(DataNode) || type.IsAssignableTo(typeof(Asset)) || type.IsDefined(typeof(SharedAttribute)) || IsForeign(type));

    // Of the runtime's own classes only the collections are understood.
    private static bool IsForeign(Type type) => type.Namespace?.StartsWith(nameof(System), StringComparison.Ordinal) == true
        && Collections.ItemType(type) is null && Collections.DictionaryClass(type) is null;

    private Node Build(Node original, Node? parent)
    {
        var copy = parent is null ? Node.CreateDormant(original.Name) : new Node(original.Name, parent);
        (copy.Tag, copy.Layer) = (original.Tag, original.Layer);
        // Only a dormant original passes this on: a template's setting reaches its copies, while
        // the copy of a live node that is kept is not itself kept.
        copy.KeepOverSceneLoads = original.KeepOverSceneLoads && original.IsDormant;
        copy.SetActive(original.ActiveSelf);
        var pose = original.Transform;
        copy.Transform.SetLocalPose(pose.LocalPosition, pose.LocalRotation, pose.LocalScale);
        (_copies[original], _copies[pose]) = (copy, copy.Transform);

        foreach (var component in original.Components)
        {
            // A doomed component gets no entry in _copies, so a copied reference to it still
            // points to the original.
            if (!component.IsDoomed)
            {
                // Made and registered but left empty; CopyTree fills it once the whole tree
                // stands.
                var made = (Component)(_copies[component] = Create(component.GetType()));
                copy.Attach(made);
                _components.Add((component, made));
            }
        }

        foreach (var child in pose.Children)
        {
            if (!child.Node.IsDoomed)
            {
                Build(child.Node, copy);
            }
        }

        return copy;
    }

    private object? Copy(object? value)
    {
        if (value is null || IsShared(value.GetType()))
        {
            return value;
        }

        var type = value.GetType();
        // The order matters. A known copy wins; an engine object without one lies outside what is
        // copied and stays shared. Arrays of plain values are cloned in one go, and other arrays
        // go on to be copied item by item.
        return _copies.GetValueOrDefault(value) ?? value switch
        {
            EngineObject => value,
            Array array when IsShared(type.GetElementType()!) && type.GetElementType()!.IsValueType => array.Clone(),
            IDictionary map => CopyMap(map),
            IEnumerable items when Collections.ItemType(type) is { } itemType =>
                Collections.Make(type, itemType, [.. items.Cast<object?>().Select(Copy)]),
            _ => CopyRecord(value),
        };
    }

    private IDictionary CopyMap(IDictionary original)
    {
        var copy = (IDictionary)Create(original.GetType());
        foreach (DictionaryEntry entry in original)
        {
            // Keys are copied as well, so a record used as a key is replaced by its copy.
            copy[Copy(entry.Key)!] = Copy(entry.Value);
        }

        return copy;
    }

    private object CopyRecord(object original)
    {
        var type = original.GetType();
        // Registered before its members are filled, so a record that leads back to itself finds
        // this copy instead of recursing without end. With a constructor, members that are not
        // serialised keep what it gave them; structs and classes without one start as a shallow
        // copy and carry over all fields.
        object copy = _copies[original] = (type.IsValueType ? null : TryCreate(type)) ?? ShallowCopy(original);
        CopyMembers(original, copy);
        return copy;
    }

    private void CopyMembers(object original, object copy)
    {
        foreach (var member in SerializedMember.Of(original.GetType()))
        {
            if (member.CanRead)
            {
                member.Set(copy, member.IsShared ? member.Get(original) : Copy(member.Get(original)));
            }
        }
    }
}
