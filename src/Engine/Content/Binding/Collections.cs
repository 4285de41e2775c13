namespace Engine.Content;

/// <summary>The collection types that serialised members may have.</summary>
internal static class Collections
{
    private static readonly Type[] ListKinds = [typeof(List<>), typeof(IList<>), typeof(IReadOnlyList<>), typeof(HashSet<>)];
    private static readonly Type[] MapClasses = [typeof(Dictionary<,>), typeof(OrderedDictionary<,>), typeof(SortedDictionary<,>)];

    /// <summary>Null for what is no array, list or set.</summary>
    public static Type? ItemType(Type type) =>
        type.IsArray ? type.GetElementType() : ListKinds.Contains(Definition(type)) ? type.GenericTypeArguments[0] : null;

    /// <summary>The class to make for a member of that type; null for what is no map.</summary>
    public static Type? DictionaryClass(Type type) => Definition(type) == typeof(IReadOnlyDictionary<,>)
        ? typeof(Dictionary<,>).MakeGenericType(type.GenericTypeArguments)
        : MapClasses.Contains(Definition(type)) ? type : null;

    public static object Make(Type type, Type itemType, object?[] items)
    {
        var array = Array.CreateInstance(itemType, items.Length);
        for (int i = 0; i < items.Length; i++)
        {
            array.SetValue(items[i], i);
        }

        var concrete = type.IsInterface ? typeof(List<>).MakeGenericType(itemType) : type;
        return type.IsArray ? array : Activator.CreateInstance(concrete, [array])!;
    }

    private static Type? Definition(Type type) => type.IsGenericType ? type.GetGenericTypeDefinition() : null;
}
