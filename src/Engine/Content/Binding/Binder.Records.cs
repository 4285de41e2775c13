/*
 * Builds classes and structs that are neither plain values nor collections. ReadRecord picks the
 * way: a named subclass for an abstract type, a constructor fed from a list, a copy of the current
 * value, a fresh object, or a constructor fed by key. Except for lists, Fill then sets the members
 * that are left.
 */
using System.Reflection;

namespace Engine.Content;

public sealed partial class Binder
{
    private const string ClassKey = "type";

    /// <summary>
    /// The public constructor with the most parameters, or null if none takes any.
    /// </summary>
    private static ConstructorInfo? PositionalConstructor(Type type) =>
        type.GetConstructors().Where(constructor => constructor.GetParameters().Length > 0).MaxBy(c => c.GetParameters().Length);

    private object ReadRecord(DataNode data, Type type, object? current)
    {
        if (type.IsAbstract)
        {
            return ReadSubclass(data, type);
        }

        // A shorter list leaves the last parameters to their defaults; a longer one does not come
        // this way.
        if (data.IsList && PositionalConstructor(type) is { } positional && data.Items.Count <= positional.GetParameters().Length)
        {
            return Construct(positional, data, parameter => data.Items.ElementAtOrDefault(parameter.Position));
        }

        // A copy, because the value that a constructor has put there may be a shared default.
        if (current is not null && data.IsMap)
        {
            return Fill(Copier.CloneRecord(current), data);
        }

        if (Copier.TryCreate(type) is { } created)
        {
            return Fill(created, data);
        }

        if (PositionalConstructor(type) is not { } constructor)
        {
            return Fill(Activator.CreateInstance(type)!, data);
        }

        DataEntry EntryOf(ParameterInfo parameter) =>
            data.Entries.FirstOrDefault(entry => entry.Key.Equals(parameter.Name, StringComparison.OrdinalIgnoreCase));

        // Keys used up by the constructor are left out of the Fill that follows, so that they are
        // not set a second time.
        string[] taken = [.. constructor.GetParameters().Select(parameter => EntryOf(parameter).KeyNode?.Text).OfType<string>()];
        return Fill(Construct(constructor, data, parameter => EntryOf(parameter).Value), data.Without(taken));
    }

    private object ReadSubclass(DataNode data, Type kind)
    {
        var name = data.Required(ClassKey);
        // The class key goes, as Fill would look for a member of that name. Find returns only
        // concrete classes, so this does not come back here.
        return ReadRecord(data.Without(ClassKey), ContentTypes.Find(name.Text, kind, name), null);
    }

    private object Construct(ConstructorInfo constructor, DataNode data, Func<ParameterInfo, DataNode?> valueOf)
    {
        // A missing argument takes the parameter's default; without one, it is an error at the
        // record.
        object? Argument(ParameterInfo parameter) => valueOf(parameter) switch
        {
            { } value => Read(value, parameter.ParameterType),
            _ when parameter.HasDefaultValue => parameter.DefaultValue,
            _ => throw data.Error($"{constructor.DeclaringType!.Name} needs \"{parameter.Name}\"."),
        };

        return constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, [.. constructor.GetParameters().Select(Argument)], null);
    }
}
