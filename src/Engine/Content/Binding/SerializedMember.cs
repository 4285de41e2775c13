/*
 * Describes by reflection which fields and properties of a class take part in loading and copying,
 * and reads or writes them. Of lists them once per type and keeps the list; Find searches it for a
 * key from a file. Counts decides what belongs, and the constructor relies on that: every member
 * let through has a setter or a field to write to.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine.Content;

/// <summary>A field or property that content files set and copies take over.</summary>
internal sealed class SerializedMember
{
    /// <summary>
    /// DeclaredOnly, because Of visits each level of Lineage itself. That also reaches private
    /// members of base classes, which reflection on the derived type leaves out.
    /// </summary>
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, SerializedMember[]> ByType = new();

    /// <summary>
    /// Exactly one of these two is set: the property if it has a setter, otherwise the field.
    /// </summary>
    private readonly FieldInfo? _field;
    private readonly PropertyInfo? _property;

    private SerializedMember(MemberInfo member)
    {
        _property = member is PropertyInfo { CanWrite: true } property ? property : null;
        _field = _property is null ? member as FieldInfo ?? BackingField(member) : null;
        Type = _property?.PropertyType ?? _field!.FieldType;
        // "_maxSpeed" and "MaxSpeed" both get the key "maxSpeed".
        string name = member.Name.TrimStart('_');
        Key = char.ToLowerInvariant(name[0]) + name[1..];
        IsShared = member.IsDefined(typeof(SharedAttribute));
    }

    /// <summary>The name in camel case.</summary>
    public string Key { get; }

    public Type Type { get; }

    public bool IsShared { get; }

    /// <summary>A property without a getter is a short-hand for files; copies have no use for it.</summary>
    public bool CanRead => _property?.CanRead ?? true;

    /// <summary>Those of base classes first.</summary>
    public static SerializedMember[] Of(Type type) => ByType.GetOrAdd(type, static type =>
        [.. Lineage(type).SelectMany(level => level.GetMembers(Own)).Where(Counts).Select(member => new SerializedMember(member))]);

    /// <summary>
    /// Base classes come first in the list, so searching from the end prefers the member of the
    /// most derived class. An exact match at any level goes before one that differs in case.
    /// </summary>
    public static SerializedMember? Find(Type type, string key) =>
        Array.FindLast(Of(type), member => member.Key == key)
        ?? Array.FindLast(Of(type), member => member.Key.Equals(key, StringComparison.OrdinalIgnoreCase));

    public static List<Type> Lineage(Type type) => type.BaseType is { } parent ? [.. Lineage(parent), type] : [type];

    /// <summary>
    /// C# keeps the value of an auto-property in a field of this name; a property with a written
    /// body gives null.
    /// </summary>
    public static FieldInfo? BackingField(MemberInfo property) =>
        property.DeclaringType!.GetField($"<{property.Name}>k__BackingField", Own);

    public object? Get(object owner) =>
        _field is not null ? _field.GetValue(owner) : _property!.GetValue(owner, BindingFlags.DoNotWrapExceptions, null, null, null);

    public void Set(object owner, object? value)
    {
        _field?.SetValue(owner, value);
        // Without this flag a setter's exception would arrive wrapped, and Binder would report the
        // wrapper's message.
        _property?.SetValue(owner, value, BindingFlags.DoNotWrapExceptions, null, null, null);
    }

    private static bool Counts(MemberInfo member)
    {
        if (member.DeclaringType == typeof(EngineObject) || Attribute.IsDefined(member, typeof(TransientAttribute)))
        {
            return false;
        }

        // The mark admits private and read-only fields, and properties without a public setter.
        // Unmarked members need to be publicly writable.
        bool marked = member.IsDefined(typeof(SerializedAttribute));
        return member switch
        {
            FieldInfo field => IsData(field.FieldType) && (marked || field is { IsPublic: true, IsInitOnly: false }),
            PropertyInfo property when !IsData(property.PropertyType) || property.GetIndexParameters().Length > 0 => false,
            PropertyInfo property when marked => property.CanWrite || BackingField(property) is not null,
            PropertyInfo property => property.SetMethod is { IsPublic: true },
            _ => false,
        };
    }

    /// <summary>
    /// Delegates are no data that a file could hold, and by-ref-like types cannot be boxed for Get
    /// and Set.
    /// </summary>
    private static bool IsData(Type type) => !type.IsByRefLike && !type.IsAssignableTo(typeof(Delegate));
}
