using System.Reflection;

namespace Engine.Content;

/// <summary>The classes that files can name: those of the engine and of every assembly of the program that builds on it.</summary>
public static class ContentTypes
{
    private static readonly Type[] Known = [.. FindAssemblies().SelectMany(assembly => assembly.GetTypes()).Where(IsConcrete)];
    private static readonly ILookup<string, Type> ByShortName = Known.ToLookup(type => type.Name);

    /// <summary>Every class that can be made and is a <typeparamref name="T"/>.</summary>
    public static IEnumerable<Type> Implementing<T>() => Known.Where(typeof(T).IsAssignableFrom);

    /// <summary>By its full name, or by any tail of it that only one class of that kind has.</summary>
    public static Type Find(string name, Type kind, DataNode at) => Matching(name, kind) switch
    {
        [var only] => only,
        [] => throw at.Error($"There is no {kind.Name} class \"{name}\"."),
        var several => several.Find(type => FullName(type) == name)
            ?? throw at.Error($"\"{name}\" may mean {string.Join(" or ", several.Select(FullName))}: write the full name."),
    };

    private static List<Type> Matching(string name, Type kind) =>
    [
        .. ByShortName[name[(name.LastIndexOf('.') + 1)..]]
            .Where(type => kind.IsAssignableFrom(type) && $".{FullName(type)}".EndsWith($".{name}", StringComparison.Ordinal)),
    ];

    private static string FullName(Type type) => type.FullName!.Replace('+', '.');

    private static bool IsConcrete(Type type) => type is { IsAbstract: false, ContainsGenericParameters: false };

    // An assembly that the program refers to may not have been loaded yet.
    private static List<Assembly> FindAssemblies()
    {
        var engine = typeof(Node).Assembly;
        bool BuildsOnEngine(Assembly assembly) => assembly.GetReferencedAssemblies().Any(name => name.Name == engine.GetName().Name);

        var found = AppDomain.CurrentDomain.GetAssemblies().Where(assembly => !assembly.IsDynamic).Where(BuildsOnEngine).ToList();
        for (int i = 0; i < found.Count; i++)
        {
            var own = found[i].GetReferencedAssemblies().Where(name => name.GetPublicKeyToken() is null or []).Select(Assembly.Load);
            found.AddRange([.. own.Where(BuildsOnEngine).Except(found)]);
        }

        return [engine, .. found];
    }
}
