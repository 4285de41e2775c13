using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Engine.Rendering;

namespace Fixtures;

/// <summary>
/// All that an object holds, read from its fields by reflection: a line a value, by the path that leads to it. Two portraits show
/// what a life has changed, also in fields that did not exist when the test was written.
/// </summary>
internal sealed partial class Portrait
{
    // A body may hold on to what it has lost, and the client beside the bodies may not.
    private const string Destroyed = "destroyed";

    private readonly SortedDictionary<string, string> _lines = new(StringComparer.Ordinal);
    private readonly Dictionary<object, string> _places = new(ReferenceEqualityComparer.Instance);
    private readonly Node? _subject;

    // Of the server, where every double is a time.
    private double _now;

    private Portrait(Node? subject) => _subject = subject;

    /// <summary>Fails with a line for each value that differs, but those whose path holds one of the given texts.</summary>
    public void AssertLike(Portrait before, params string[] mayDiffer)
    {
        string[] changes = [.. ChangesSince(before).Where(line => !mayDiffer.Any(line.Contains))];
        Assert.True(changes.Length == 0, $"{changes.Length} values differ:\n{string.Join('\n', changes)}");
    }

    private IEnumerable<string> ChangesSince(Portrait before) =>
        before._lines.Keys.Union(_lines.Keys)
            .Select(path => (Path: path, Was: before._lines.GetValueOrDefault(path, "nothing"), Is: _lines.GetValueOrDefault(path, "nothing")))
            .Where(line => line.Was != line.Is || line.Is == Destroyed)
            .Select(line => $"{line.Path}: {line.Was} -> {line.Is}");

    private static IEnumerable<FieldInfo> FieldsOf(Type type) => type.BaseType is { } parent && parent != typeof(object) && parent != typeof(Component)
        ? FieldsOf(parent).Concat(OwnFieldsOf(type))
        : OwnFieldsOf(type);

    private static FieldInfo[] OwnFieldsOf(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly);

    private static string NameOf(FieldInfo field) => field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>')] : field.Name;

    // Siblings may have one name.
    private string FreePlace(string path)
    {
        string free = path;
        for (int i = 2; !_lines.TryAdd(free, "there"); i++)
        {
            free = $"{path}#{i}";
        }

        return free;
    }

    private void Draw(Node node, string path)
    {
        var transform = node.Transform;
        Note($"{path}.Name", node.Name);
        Note($"{path}.IsActive", node.ActiveSelf);
        Note($"{path}.Layer", node.Layer);
        Note($"{path}.LocalPosition", transform.LocalPosition);
        Note($"{path}.LocalRotation", transform.LocalRotation);
        Note($"{path}.LocalScale", transform.LocalScale);
        foreach (var component in node.GetComponents<Component>().Where(component => component is not Transform))
        {
            string place = FreePlace($"{path}.{component.GetType().Name}");
            Note($"{place}.Enabled", component.Enabled);
            DrawInside(component, place);
        }

        foreach (var child in transform.Children)
        {
            Draw(child.Node, FreePlace($"{path}/{child.Name}"));
        }
    }

    // Of the engine's own objects it is what others can set on them: how they work is their affair.
    private void DrawInside(object thing, string path)
    {
        var type = thing.GetType();
        if (type.Assembly == typeof(Node).Assembly)
        {
            foreach (var property in type.GetProperties().Where(property => property.SetMethod is { IsPublic: true } && property.GetIndexParameters() is []))
            {
                Draw(property.GetValue(thing), $"{path}.{property.Name}");
            }
        }
        else
        {
            foreach (var field in FieldsOf(type).Where(field => !field.FieldType.IsAssignableTo(typeof(IProxy))))
            {
                Draw(field.GetValue(thing), $"{path}.{NameOf(field)}");
            }
        }
    }

    private void Draw(object? thing, string path)
    {
        switch (thing)
        {
            case null or EngineObject or Delegate or MemberInfo or string or IFormattable or Quaternion:
            case Server.World or Server.Room or Server.WorldObject or Server.IStored or GameContent or WalkMesh:
                Note(path, thing);
                break;
            case ITuple tuple:
                for (int i = 0; i < tuple.Length; i++)
                {
                    Draw(tuple[i], $"{path}.{i}");
                }

                break;
            case var _ when !thing.GetType().IsValueType && !_places.TryAdd(thing, path):
                Note(path, "the same as " + _places[thing]);
                break;
            case IDictionary entries:
                foreach (DictionaryEntry entry in entries)
                {
                    Draw(entry.Value, FreePlace($"{path}[{TextOf(entry.Key)}]"));
                }

                break;
            case IEnumerable list:
                foreach (var (i, item) in list.Cast<object?>().Index())
                {
                    Draw(item, item is EngineObject or Server.WorldObject ? FreePlace($"{path}[{TextOf(item)}]") : $"{path}[{i}]");
                }

                break;
            case var _ when thing.GetType().Namespace?.StartsWith("System") == true || thing.GetType().Assembly == typeof(Portrait).Assembly:
                Note(path, thing);
                break;
            default:
                DrawInside(thing, path);
                break;
        }
    }

    // Only those that run until somebody removes them: the others come and go.
    private void NoteTimers(TimerTable table)
    {
        var timers = new Portrait(null);
        timers.Draw(table, "");
        foreach (string path in timers._lines.Where(line => line.Key.EndsWith(".Times") && line.Value == "-1").Select(line => line.Key))
        {
            FreePlace("Timers." + timers._lines[path.Replace(".Times", ".UpdateCB")]);
        }
    }

    private void Note(string path, object? value) => _lines[path] = TextOf(value);

    // Object ids, and whatever else is that long, are others on every map.
    private string TextOf(object? value) => Regex.Replace(ExactTextOf(value), @"\d{5,}", "#");

    private string ExactTextOf(object? value) => value switch
    {
        Server.Player player => player.Hero.Name,
        null => "null",
        EngineObject { IsDestroyed: true } or EngineObject { IsDoomed: true } => _subject is null ? Destroyed : "null",
        Node node => _subject is not null && node.Transform.IsChildOf(_subject.Transform) ? "." + node.Path[_subject.Path.Length..] : node.Path,
        Component component => $"{component.GetType().Name} of {TextOf(component.Node)}",
        Material material => $"{material.Name} {material.Shader.Name} {material.Color}",
        Delegate call => string.Join(", ", call.GetInvocationList().Select(one => $"{one.Method.DeclaringType?.Name}.{one.Method.Name}")),

        double time when _now > 0 => time > _now ? "to come" : "past",

        // There is a zero below zero, too.
        float number => (MathF.Round(number, 3) + 0f).ToString(CultureInfo.InvariantCulture),
        Vector3 vector => $"({TextOf(vector.X)}, {TextOf(vector.Y)}, {TextOf(vector.Z)})",
        Quaternion rotation => TextOf(rotation.EulerAngles),
        IFormattable other => other.ToString(null, CultureInfo.InvariantCulture),
        _ => value.ToString() ?? "",
    };
}
