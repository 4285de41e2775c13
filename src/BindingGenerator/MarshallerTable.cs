/*
 * Decides, while binding source is generated, how a type crosses between C# and scripts. FieldFor
 * serves values read from a script: it names a static field per type and writes its declaration
 * into Fields on the first request. CanPush serves the other direction and collects the enums it
 * meets. Construction picks the marshaller expression, and arrays, sequences, nullables and
 * delegates go back to FieldFor for their parts. MemberWriter leaves out what is refused here.
 */
using System.Text;
using Microsoft.CodeAnalysis;

namespace BindingGenerator;

/// <summary>One static field for each type that is read from scripts, holding its marshaller.</summary>
internal sealed class MarshallerTable
{
    /// <summary>
    /// Up to this many arguments, a handler without a result uses f.Call with separate arguments;
    /// beyond it they go to f.Invoke in an array.
    /// </summary>
    private const int MostHandlerArguments = 4;

    /// <summary>
    /// A null value means refused or still under construction; a missing key means not asked yet.
    /// The default comparer ignores nullable annotations, so string and string? share a field.
    /// </summary>
    private readonly Dictionary<ITypeSymbol, string?> _fields = new(SymbolEqualityComparer.Default);

    public StringBuilder Fields { get; } = new();

    public List<INamedTypeSymbol> Enums { get; } = [];

    /// <summary>Null when the type can't come from a script.</summary>
    public string? FieldFor(ITypeSymbol type)
    {
        if (!_fields.TryGetValue(type, out string? field))
        {
            // Entered first, because a delegate may return its own type.
            _fields[type] = null;
            // Construction may append the declarations of parts first. That order is needed,
            // because static fields are initialised in the order of the text and this one uses
            // theirs.
            if (type.IsReachable() && Construction(type) is { } construction)
            {
                // The length of the text grows with each declaration, so it makes a unique name:
                // the first is M0, the next is numbered by the characters before it.
                _fields[type] = field = $"M{Fields.Length}";
                Fields.AppendLine($"    private static readonly Marshaller<{ReadType(type)}> {field} = {construction};");
            }
        }

        return field;
    }

    /// <summary>Whether a value of the type can go to a script.</summary>
    public bool CanPush(ITypeSymbol type)
    {
        // Asking has a side effect: a reachable enum is recorded, once, in Enums.
        if (type is INamedTypeSymbol { TypeKind: TypeKind.Enum } named && named.IsReachable() && !Enums.Contains(named, Symbols.Comparer))
        {
            Enums.Add(named);
        }

        return type.IsReachable() && (!type.IsRefLikeType || type.SpanItem() is not null);
    }

    /// <summary>A span is read as an array.</summary>
    public static string ReadType(ITypeSymbol type) => type.SpanItem() is { } item ? $"{item.FullName()}[]" : type.FullName();

    /// <summary>
    /// The order of the cases matters: delegates come before generic types, so Action&lt;int&gt;
    /// becomes a handler. The two ranges rely on the order of Roslyn's SpecialType. For an enum,
    /// CanPush is called to record it, as FieldFor has already checked that it is reachable. A
    /// generic type that Generic refuses falls through: a span ends as null, a Dictionary as an
    /// ObjectMarshaller.
    /// </summary>
    private string? Construction(ITypeSymbol type)
    {
        string name = type.FullName();
        return type switch
        {
            { SpecialType: SpecialType.System_Object } => "Marshallers.Any",
            { SpecialType: SpecialType.System_Boolean or SpecialType.System_String } => $"Marshallers.{type.Name}",
            { SpecialType: >= SpecialType.System_Char and <= SpecialType.System_UInt64 } => $"new IntegerMarshaller<{name}>()",
            { SpecialType: >= SpecialType.System_Decimal and <= SpecialType.System_Double } => $"new RealMarshaller<{name}>()",
            { TypeKind: TypeKind.Enum } when CanPush(type) => $"new EnumMarshaller<{name}>()",
            IArrayTypeSymbol { Rank: 1 } array => ArrayOf(array.ElementType),
            INamedTypeSymbol { DelegateInvokeMethod: { } invoke } => Handler(name, invoke),
            INamedTypeSymbol { IsGenericType: true } generic when Generic(generic) is { } construction => construction,
            { IsRefLikeType: true } => null,
            _ => Named(name),
        };
    }

    private static string Named(string name) => name switch
    {
        "global::LuaLayer.LuaFunction" => "Marshallers.LuaFunction",
        "global::LuaLayer.LuaTable" => "Marshallers.LuaTable",
        "global::System.Type" => "Marshallers.Type",
        "global::System.Numerics.Vector2" or "global::System.Numerics.Vector3" or "global::System.Numerics.Vector4"
            or "global::System.Numerics.Quaternion" or "global::Engine.Color" or "global::Geometry.Rect" => $"new ShapeMarshaller<{name}>()",
        _ => $"new ObjectMarshaller<{name}>()",
    };

    private string? Generic(INamedTypeSymbol type)
    {
        // The namespace is checked because the switch below goes by the short name, and another
        // library may have a List of its own.
        if (type.TypeArguments.Length != 1 || type.ContainingNamespace.ToDisplayString() is not ("System" or "System.Collections.Generic"))
        {
            return null;
        }

        var item = type.TypeArguments[0];
        return type.Name switch
        {
            "Nullable" when FieldFor(item) is { } inner => $"new NullableMarshaller<{item.FullName()}>({inner})",
            "Span" or "ReadOnlySpan" => ArrayOf(item),
            "List" or "IList" or "ICollection" or "IReadOnlyList" or "IReadOnlyCollection" or "IEnumerable" =>
                Sequence(type.FullName(), item, "[.. items]"),
            _ => null,
        };
    }

    private string? ArrayOf(ITypeSymbol item) =>
        item.SpecialType == SpecialType.System_Byte ? "Marshallers.Bytes" : Sequence($"{item.FullName()}[]", item, "items");

    /// <summary>
    /// The items arrive as an array. An array type takes them as they are, while list types get the
    /// spread [.. items], which builds the collection asked for. Without a marshaller for the item
    /// there is none for the sequence.
    /// </summary>
    private string? Sequence(string name, ITypeSymbol item, string conversion) =>
        FieldFor(item) is { } items ? $"new SequenceMarshaller<{name}, {item.FullName()}>({items}, items => {conversion})" : null;

    /// <summary>
    /// The directions are reversed here: C# calls the script, so the arguments must be pushable and
    /// the result readable. A Func&lt;int, string&gt; gives f =&gt; (a0) =&gt; f.Invoke(M…, [a0]),
    /// with the field for string as M…. By-reference and ref-like parameters are refused, since
    /// they can't go into that array.
    /// </summary>
    private string? Handler(string name, IMethodSymbol invoke)
    {
        if (invoke.RefKind != RefKind.None || invoke.Parameters.Any(p => p.RefKind != RefKind.None || p.Type.IsRefLikeType || !CanPush(p.Type)))
        {
            return null;
        }

        string arguments = string.Join(", ", invoke.Parameters.Select(parameter => $"a{parameter.Ordinal}"));
        string? body = invoke switch
        {
            { ReturnsVoid: true, Parameters.Length: <= MostHandlerArguments } => $"f.Call({arguments})",
            { ReturnsVoid: true } => $"f.Invoke([{arguments}])",
            _ => FieldFor(invoke.ReturnType) is { } result ? $"f.Invoke({result}, [{arguments}])" : null,
        };
        return body is null ? null : $"new DelegateMarshaller<{name}>(f => ({arguments}) => {body})";
    }
}
