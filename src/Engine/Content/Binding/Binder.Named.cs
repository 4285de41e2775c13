/*
 * Makes an object whose class the file names, then fills it from the members given with it.
 */
namespace Engine.Content;

public sealed partial class Binder
{
    /// <summary>An item written as "ClassName", or as "ClassName: { members }". <paramref name="prepare"/> runs first.</summary>
    public T ReadNamed<T>(DataNode item, Action<T>? prepare = null) where T : class
    {
        var (name, members) = item switch
        {
            { IsScalar: true } => (item, null),
            { IsMap: true, Entries: [var only] } => (only.KeyNode, only.Value),
            _ => throw item.Expected("one class name, with or without members"),
        };
        var made = (T)Activator.CreateInstance(ContentTypes.Find(name.Text, typeof(T), name), nonPublic: true)!;
        // Before Fill, so that the file's members win over what the callback sets.
        prepare?.Invoke(made);
        return members is null ? made : Fill(made, members);
    }
}
