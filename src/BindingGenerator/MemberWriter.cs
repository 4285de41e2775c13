/*
 * Turns the members that one type declares into lines of generated C#, each a c.Add call with a
 * lambda that reads arguments from s, performs the access and pushes the results. WriteAll filters
 * the members, Write chooses the form, and WriteValue, WriteAssignment and WriteCall build the
 * body for WriteLine. MarshallerTable names the fields that read values and says what can be
 * pushed; when it refuses, that form is skipped silently. Its Fields and Enums grow meanwhile, so
 * they are complete only after the last writer has run.
 */
using System.Text;
using Microsoft.CodeAnalysis;

namespace BindingGenerator;

/// <summary>Writes one line for each form of each member that a type declares. What can't cross over is left out.</summary>
internal sealed class MemberWriter(INamedTypeSymbol type, MarshallerTable marshallers, StringBuilder output)
{
    public void WriteAll()
    {
        if (type.TypeKind == TypeKind.Enum)
        {
            return;
        }

        // GetMembers gives only what this type itself declares. Overrides can be left out, since a
        // call through the base declaration reaches them by virtual dispatch.
        foreach (var member in type.GetMembers().Where(member => member.IsPublic() && !member.IsOverride && !IsRecordPlumbing(member)))
        {
            Write(member, member.IsStatic ? type.FullName() : $"s.Self<{type.FullName()}>()");
        }
    }

    /// <summary>
    /// Drops methods that the source does not spell out, such as a record's Deconstruct, but keeps
    /// the implicit constructor without parameters, which Write offers as New.
    /// </summary>
    private static bool IsRecordPlumbing(ISymbol member) =>
        member is IMethodSymbol { IsImplicitlyDeclared: true, MethodKind: not MethodKind.Constructor };

    private void Write(ISymbol member, string owner)
    {
        // The @ keeps a member whose name is a C# keyword valid in the generated text.
        string access = $"{owner}.@{member.Name}";
        switch (member)
        {
            case IMethodSymbol { MethodKind: MethodKind.Constructor } constructor when CanBeMade():
                WriteCall("Method", isStatic: true, "New", constructor.Parameters, type, list => $"new {type.FullName()}({list})");
                break;
            case IMethodSymbol { MethodKind: MethodKind.Ordinary, IsGenericMethod: false, CanBeReferencedByName: true } method:
                WriteCall("Method", method.IsStatic, method.Name, method.Parameters, method.ReturnType, list => $"{access}({list})");
                break;
            case IPropertySymbol { IsIndexer: true } indexer when indexer.GetMethod.IsPublic():
                WriteCall("Method", isStatic: false, "Item", indexer.Parameters, indexer.Type, list => $"{owner}[{list}]");
                break;
            case IPropertySymbol { IsIndexer: false } property:
                // An init-only property counts as read-only, because it can't be assigned once the
                // object is made.
                WriteValue(member, property.Type, access, property.GetMethod.IsPublic(), property.SetMethod is { IsInitOnly: false } set && set.IsPublic());
                break;
            case IFieldSymbol field:
                WriteValue(member, field.Type, access, readable: true, writable: field is { IsConst: false, IsReadOnly: false });
                break;
            case IEventSymbol @event:
                WriteAssignment("Adder", member, @event.Type, $"{access} +=");
                WriteAssignment("Remover", member, @event.Type, $"{access} -=");
                break;
        }
    }

    // A component without a node is of no use: scripts call AddComponent.
    private bool CanBeMade()
    {
        // The base types count too: an inherited required member would have to be set in the new
        // expression, which the generated call does not do.
        for (var part = type; part is not null; part = part.BaseType)
        {
            if (part.FullName() == "global::Engine.Component"
                || part.GetMembers().Any(member => member is IPropertySymbol { IsRequired: true } or IFieldSymbol { IsRequired: true }))
            {
                return false;
            }
        }

        return !type.IsAbstract;
    }

    private void WriteValue(ISymbol member, ITypeSymbol valueType, string access, bool readable, bool writable)
    {
        if (readable)
        {
            WriteCall("Getter", member.IsStatic, member.Name, [], valueType, _ => access);
        }

        // A script holds a copy of a struct, so setting its member would be lost.
        if (writable && (member.IsStatic || type.IsReferenceType))
        {
            WriteAssignment("Setter", member, valueType, $"{access} =");
        }
    }

    private void WriteAssignment(string kind, ISymbol member, ITypeSymbol valueType, string assignment)
    {
        // For a string property Name this gives s.Self<T>().@Name = M0.ReadOr(s, 2, default);
        // return 0; where 0 means that nothing is handed back. For events the assignment ends in
        // += or -= instead.
        if (marshallers.FieldFor(valueType) is { } field)
        {
            string body = $"{assignment} {field}.ReadOr(s, {FirstIndex(member.IsStatic)}, default); return 0;";
            WriteLine(kind, member.IsStatic, member.Name, [$"new({field}, Presence.{PresenceOf(valueType)})"], body);
        }
    }

    private void WriteCall(
        string kind, bool isStatic, string name, IEnumerable<IParameterSymbol> parameters, ITypeSymbol result, Func<string, string> call)
    {
        List<string> described = [], arguments = [], results = [];
        var body = new StringBuilder();
        foreach (var parameter in parameters)
        {
            // One parameter that can't be read drops the whole member. A span by reference is
            // among them, because the local is an array and can't be passed as a ref to a span.
            if (marshallers.FieldFor(parameter.Type) is not { } field || (parameter.Type.IsRefLikeType && parameter.RefKind != RefKind.None))
            {
                return;
            }

            string local = $"a{parameter.Ordinal}";
            body.Append($"{MarshallerTable.ReadType(parameter.Type)} {local}");
            // An out parameter takes no argument from the script, so positions count the described
            // parameters and not the ordinals. In an instance method (int id, out string name, int
            // level), id is read at 2 and level at 3, while name is only declared.
            if (parameter.RefKind != RefKind.Out)
            {
                bool optional = parameter.HasExplicitDefaultValue || parameter.IsParams;
                body.Append($" = {field}.ReadOr(s, {FirstIndex(isStatic) + described.Count}, {Absent(parameter)})");
                described.Add($"new({field}, Presence.{(optional ? "Optional" : PresenceOf(parameter.Type))})");
            }

            body.Append("; ");
            arguments.Add(Argument(parameter, local));
            if (parameter.RefKind is RefKind.Out or RefKind.Ref)
            {
                results.Add(local);
            }
        }

        if (result.SpecialType != SpecialType.System_Void)
        {
            if (!marshallers.CanPush(result))
            {
                return;
            }

            body.Append("var r = ");
            // The return value goes before the out and ref values: bool TryGet(int id, out string
            // name) pushes r, then a1, and returns 2. CanPush lets no ref-like type through but
            // spans, and those are copied into an array.
            results.Insert(0, result.IsRefLikeType ? "r.ToArray()" : "r");
        }

        body.Append($"{call(string.Join(", ", arguments))}; ");
        WriteLine(kind, isStatic, name, described, $"{body}{string.Concat(results.Select(value => $"s.Push({value}); "))}return {results.Count};");
    }

    /// <summary>
    /// The lambda is static and captures nothing, which is why bodies refer to marshallers by the
    /// names of static fields.
    /// </summary>
    private void WriteLine(string kind, bool isStatic, string name, List<string> parameters, string body) => output.AppendLine(
        $"        c.Add(MemberKind.{kind}, {Symbols.Literal(isStatic)}, \"{name}\", [{string.Join(", ", parameters)}], static s => {{ {body} }});");

    /// <summary>
    /// Lua counts from 1, and for an instance member the object itself stands there, so its
    /// arguments begin at 2.
    /// </summary>
    private static int FirstIndex(bool isStatic) => isStatic ? 1 : 2;

    /// <summary>
    /// A reference type from code without nullable annotations says nothing about null, so it is
    /// treated like string? and not like string.
    /// </summary>
    private static string PresenceOf(ITypeSymbol type) =>
        type.NullableAnnotation == NullableAnnotation.Annotated || type is { IsReferenceType: true, NullableAnnotation: NullableAnnotation.None }
            ? "Nullable"
            : "Required";

    /// <summary>
    /// Roslyn gives an enum's default as its underlying number, so the cast is needed. The
    /// parentheses keep a negative one from being read as a subtraction, as in (T)-1. A default of
    /// null, or of a struct, becomes default.
    /// </summary>
    private static string Absent(IParameterSymbol parameter) => parameter switch
    {
        { IsParams: true } => "[]",
        { HasExplicitDefaultValue: true, ExplicitDefaultValue: { } value } => $"({parameter.Type.FullName()})({Symbols.Literal(value)})",
        _ => "default",
    };

    /// <summary>
    /// A span parameter was read into an array, so it is cast back to the span type here. The last
    /// case covers in and ref readonly.
    /// </summary>
    private static string Argument(IParameterSymbol parameter, string local) => parameter.RefKind switch
    {
        RefKind.None => parameter.Type.IsRefLikeType ? $"({parameter.Type.FullName()}){local}" : local,
        RefKind.Out => $"out {local}",
        RefKind.Ref => $"ref {local}",
        _ => $"in {local}",
    };
}
