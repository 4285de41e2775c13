/*
 * Walks a data tree and a .NET type side by side. The private Read chooses by type: plain values
 * first, then short forms, scene references, assets, curves and collections, and records last.
 * Records go through Fill, which finds each key's SerializedMember and calls Read again for its
 * value, so nesting is handled by recursion. Only a binder made with a scope can look up nodes of
 * the tree being read.
 */
using System.Collections;
using System.Reflection;

namespace Engine.Content;

/// <summary>Turns a data tree into objects. Whatever does not fit throws a <see cref="ContentException"/> with file and line.</summary>
public sealed partial class Binder
{
    private readonly AssetFile? _file;
    private readonly NodeScope? _scope;

    /// <summary>Without a file there is nothing that references to assets could start from.</summary>
    public Binder(AssetFile? file = null) => _file = file;

    internal Binder(AssetFile file, NodeScope scope) => (_file, _scope) = (file, scope);

    /// <summary>The file that is being read.</summary>
    public AssetFile File => _file ?? throw new InvalidOperationException("This binder reads no asset file.");

    public T Read<T>(DataNode data) => (T)Read(data, typeof(T))!;

    public object? Read(DataNode data, Type type) => Read(data, type, current: null);

    /// <summary>Sets what the map names; all other members keep their values.</summary>
    public T Fill<T>(T target, DataNode data) where T : class
    {
        // A struct arrives here boxed, is filled inside its box, and the same box is returned.
        if (target is IReadsItself reader)
        {
            reader.Read(data, this);
        }
        else
        {
            FillMembers(target, data);
        }

        return target;
    }

    /// <summary><see cref="Fill"/> without the hook of <see cref="IReadsItself"/>.</summary>
    public void FillMembers(object target, DataNode data)
    {
        var type = target.GetType();
        foreach (var (key, value) in data.Entries)
        {
            var member = SerializedMember.Find(type, key.Text)
                ?? throw key.Error($"{type.Name} has no \"{key.Text}\". It has: {KeysOf(type)}.");
            try
            {
                // The present value goes along only for a map, so that a nested map naming one
                // member keeps the others. ReadRecord changes a copy of it, and Set puts that copy
                // in place.
                member.Set(target, Read(value, member.Type, value.IsMap && member.CanRead ? member.Get(target) : null));
            }
            catch (Exception exception) when (exception is not ContentException)
            {
                // Gives an exception from a setter or conversion the place of its key. A
                // ContentException passes unchanged, so the innermost place is the one reported.
                throw key.Error($"{type.Name} refuses this \"{key.Text}\": {exception.Message}", exception);
            }
        }
    }

    private static string KeysOf(Type type) => string.Join(", ", SerializedMember.Of(type).Select(member => member.Key).Distinct());

    /// <summary>
    /// A static abstract method can be called only through a type parameter, so Read closes this
    /// generic method over the type by reflection.
    /// </summary>
    private static T ShortForm<T>(DataNode data, Binder binder) where T : IShortForm<T> => T.FromShortForm(data, binder);

    private static bool HasShortForm(Type type) => type.GetInterfaces()
        .Any(face => face.IsGenericType && face.GetGenericTypeDefinition() == typeof(IShortForm<>) && face.GenericTypeArguments[0] == type);

    private object? Read(DataNode data, Type declared, object? current)
    {
        var type = Nullable.GetUnderlyingType(declared) ?? declared;
        // Comes before the null test, so a member of this type receives even a null as a node.
        if (type == typeof(DataNode))
        {
            return data;
        }

        // Null is taken for classes and for int?, but not for int, which goes on to its reader.
        if (data.IsNull && !(declared.IsValueType && declared == type))
        {
            return null;
        }

        // The order matters: a null from PlainValues or ReadCollection means "not my type" and
        // passes on to the next. Only ReadRecord at the end makes use of the current value.
        return PlainValues.Read(data, type) ?? type switch
        {
            _ when type == typeof(object) => data.IsScalar ? PlainValues.Guess(data) : data,
            _ when !data.IsMap && HasShortForm(type) => typeof(Binder)
                .GetMethod(nameof(ShortForm), BindingFlags.NonPublic | BindingFlags.Static)!
                .MakeGenericMethod(type)
                .Invoke(null, BindingFlags.DoNotWrapExceptions, null, [data, this], null),
            _ when type == typeof(Node) || type.IsAssignableTo(typeof(Component)) => ReadSceneReference(data, type),
            _ when type == typeof(Template) && data.IsMap => File.Add(new Template(NodeTreeReader.ReadNode(File, data, data.Required("name").Text))),
            _ when type.IsAssignableTo(typeof(Asset)) => data.IsMap ? File.Add((Asset)ReadRecord(data, type, null)) : File.Load(data, type),
            _ when type == typeof(Curve) && !data.IsMap => ReadCurve(data),
            _ => ReadCollection(data, type) ?? ReadRecord(data, type, current),
        };
    }

    /// <summary>
    /// A single number makes a curve with one key, at 0.
    /// </summary>
    private Curve ReadCurve(DataNode data) => data.IsScalar ? new(new CurveKey(0, data.Float)) : new(Read<CurveKey[]>(data));

    private object ReadSceneReference(DataNode data, Type type)
    {
        // A node in the scope wins; only then is the text tried as the path of a template, whose
        // root is taken.
        var node = _scope?.Find(data) ?? (AssetReaders.CanRead(data.Text)
            ? File.Load<Template>(data).Root
            : throw data.Error($"There is no node \"{data.Text}\"."));
        return type == typeof(Node) ? node : node.GetComponent(type) ?? throw data.Error($"\"{data.Text}\" has no {type.Name}.");
    }

    private object? ReadCollection(DataNode data, Type type)
    {
        if (Collections.DictionaryClass(type) is { GenericTypeArguments: [var keyType, var valueType] } dictionaryClass)
        {
            var map = (IDictionary)Activator.CreateInstance(dictionaryClass)!;
            foreach (var (key, value) in data.Entries)
            {
                // The indexer lets the last of two equal keys win. The map is new, so entries from
                // the member's earlier value are not kept.
                map[Read(key, keyType)!] = Read(value, valueType);
            }

            return map;
        }

        return Collections.ItemType(type) is { } itemType
            ? Collections.Make(type, itemType, [.. data.Items.Select(item => Read(item, itemType))])
            : null;
    }
}
