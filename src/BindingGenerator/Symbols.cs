/*
 * Answers questions about Roslyn symbols and turns types and constant values into C# text. The
 * helpers hold no state, and only IsReachable recurses, through array elements, type arguments and
 * containing types, so one unreachable part makes the whole type unreachable. FullName and Literal
 * give text that means the same whatever using directives or culture are in force.
 */
using System.Globalization;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace BindingGenerator;

internal static class Symbols
{
    /// <summary>
    /// Ignores nullable annotations, so types that differ only in those share one key.
    /// </summary>
    public static readonly IEqualityComparer<INamedTypeSymbol> Comparer = SymbolEqualityComparer.Default;

    /// <summary>
    /// Starts names with global::, except for types that have a C# keyword, such as int.
    /// </summary>
    public static string FullName(this ITypeSymbol type) => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);

    /// <summary>Whether generated code can name the type.</summary>
    public static bool IsReachable(this ITypeSymbol type) => type switch
    {
        IArrayTypeSymbol array => array.ElementType.IsReachable(),
        INamedTypeSymbol { TypeKind: not TypeKind.Error, IsFileLocal: false, IsUnboundGenericType: false } named =>
            named.DeclaredAccessibility is Accessibility.Public or Accessibility.Internal
            && named.TypeArguments.All(IsReachable)
            && named.ContainingType?.IsReachable() != false,
        _ => false,
    };

    /// <summary>
    /// A null symbol counts as not public.
    /// </summary>
    public static bool IsPublic(this ISymbol? symbol) => symbol is { DeclaredAccessibility: Accessibility.Public }
        && !symbol.GetAttributes().Any(attribute => attribute.AttributeClass?.Name == "ObsoleteAttribute");

    /// <summary>The item type of a span.</summary>
    public static ITypeSymbol? SpanItem(this ITypeSymbol type) =>
        type is INamedTypeSymbol { Name: "ReadOnlySpan" or "Span", TypeArguments.Length: 1 } span ? span.TypeArguments[0] : null;

    /// <summary>
    /// A float is widened first, so 0.1f becomes 0.10000000149011612d. NaN and the infinities must
    /// precede the general double case, whose number text plus "d" would not compile for them.
    /// </summary>
    public static string Literal(object value) => value switch
    {
        string text => SymbolDisplay.FormatLiteral(text, quote: true),
        char letter => SymbolDisplay.FormatLiteral(letter, quote: true),
        bool flag => flag ? "true" : "false",
        float number => Literal((double)number),
        double.NaN => "double.NaN",
        double.PositiveInfinity => "double.PositiveInfinity",
        double.NegativeInfinity => "double.NegativeInfinity",
        double number => number.ToString("G17", CultureInfo.InvariantCulture) + "d",
        _ => Convert.ToString(value, CultureInfo.InvariantCulture),
    };
}
