/*
 * Reports null questions put to engine objects that a type keeps in its own fields or auto
 * properties. For each type a OneType gathers two lists while the operations are visited: the
 * questions asked and the values assigned. Only when the whole type has been seen are they
 * matched, because an assignment may stand after the question or in another member. A question is
 * reported unless the value was assigned earlier in the same member, or every noted value counts
 * as the type's own.
 */
using System.Collections.Concurrent;
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace HouseRules;

/// <summary>
/// Whoever asks whether a kept engine object is there must ask with <c>Alive()</c>, since it may have been destroyed meanwhile.
/// What a component has from its own node goes together with it, and is exempt.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class AliveAnalyzer : DiagnosticAnalyzer
{
    /// <summary>
    /// The placeholder takes the source text of the expression that was asked.
    /// </summary>
    private static readonly DiagnosticDescriptor Rule = new(
        "ALIVE", "Ask with Alive()", "'{0}' is kept, and may have been destroyed: ask with Alive()", "House", DiagnosticSeverity.Warning, isEnabledByDefault: true);

    /// <summary>
    /// Compared as prefixes, so GetComponentInChildren counts as well.
    /// </summary>
    private static readonly string[] Finders = ["GetComponent", "AddComponent", "Require", "Beside"];

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            // A compilation that does not know the engine's base type has nothing to check, so no
            // further action is registered.
            if (start.Compilation.GetTypeByMetadataName("Engine.EngineObject") is { } engineObject)
            {
                // A new collector for each type keeps its questions and answers apart from those
                // of other types.
                start.RegisterSymbolStartAction(type => new OneType(engineObject).Begin(type), SymbolKind.NamedType);
            }
        });
    }

    private sealed class OneType(INamedTypeSymbol engineObject)
    {
        /// <summary>
        /// Operation actions may run at the same time, since Initialize allows it; hence concurrent
        /// bags, whose order means nothing.
        /// </summary>
        private readonly ConcurrentBag<(ISymbol Kept, IOperation Place, ISymbol Member)> _questions = [];
        private readonly ConcurrentBag<(ISymbol Kept, IOperation Value, ISymbol Member)> _answers = [];

        public void Begin(SymbolStartAnalysisContext type)
        {
            // The three forms of question are ?., is and ??, and in each the operand on the left
            // is what gets asked.
            On(OperationKind.ConditionalAccess, operation => ((IConditionalAccessOperation)operation).Operation);
            On(OperationKind.IsPattern, operation => ((IIsPatternOperation)operation).Value);
            On(OperationKind.Coalesce, operation => ((ICoalesceOperation)operation).Value);
            type.RegisterOperationAction(
                found => Note((IAssignmentOperation)found.Operation, found.ContainingSymbol), OperationKind.SimpleAssignment, OperationKind.DeconstructionAssignment);
            // Runs after the operation actions of the type have finished, so both bags are
            // complete here.
            type.RegisterSymbolEndAction(end =>
            {
                foreach (var (kept, place, member) in _questions)
                {
                    var answers = _answers.Where(answer => Same(answer.Kept, kept)).ToArray();
                    // Compares positions in the text, not the flow of control: after "_body =
                    // Find();" a later "_body is null" in the same method passes, even if the
                    // assignment sits in a branch.
                    bool isFresh = answers.Any(answer => Same(answer.Member, member) && answer.Value.Syntax.SpanStart < place.Syntax.SpanStart);
                    // One foreign value among the answers is enough to report. With no answers at
                    // all, All is true and the question passes.
                    if (!isFresh && !answers.All(answer => IsOwn(answer.Value)))
                    {
                        end.ReportDiagnostic(Diagnostic.Create(Rule, place.Syntax.GetLocation(), place.Syntax.ToString()));
                    }
                }
            });

            // Registers one kind of operation and notes the question only if the operand is a kept
            // engine object.
            void On(OperationKind kind, Func<IOperation, IOperation> asked) => type.RegisterOperationAction(
                found =>
                {
                    if (KeptIn(asked(found.Operation)) is { } kept)
                    {
                        _questions.Add((kept, asked(found.Operation), found.ContainingSymbol));
                    }
                },
                kind);
        }

        private static bool Same(ISymbol one, ISymbol other) => SymbolEqualityComparer.Default.Equals(one, other);

        // A getter with a body asks for its callers.
        private static bool IsAuto(IPropertySymbol property) =>
            property.GetMethod?.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is AccessorDeclarationSyntax { Body: null, ExpressionBody: null };

        private void Note(IAssignmentOperation assignment, ISymbol member)
        {
            // The conversion would hide a tuple or a call beneath it from the type tests that
            // follow.
            var value = assignment.Value is IConversionOperation conversion ? conversion.Operand : assignment.Value;
            // "(_a, _b) = (x, y)" gives the pairs _a with x and _b with y. A tuple filled from a
            // single call stays one pair, whose target KeptIn turns down, so it leaves no answer.
            var pairs = assignment.Target is ITupleOperation targets && value is ITupleOperation values
                ? targets.Elements.Zip(values.Elements, (target, part) => (target, part))
                : [(assignment.Target, value)];
            foreach (var (target, part) in pairs)
            {
                if (KeptIn(target) is { } kept)
                {
                    _answers.Add((kept, part, member));
                }
            }
        }

        /// <summary>
        /// Returns the member itself as the key that joins questions to answers. It must be reached
        /// through the current instance; statics, locals and members of other objects give null.
        /// </summary>
        private ISymbol? KeptIn(IOperation operation) => operation switch
        {
            IFieldReferenceOperation { Instance: IInstanceReferenceOperation, Field: var field } when IsEngineObject(field.Type) => field,
            IPropertyReferenceOperation { Instance: IInstanceReferenceOperation, Property: var property } when IsEngineObject(property.Type) && IsAuto(property) => property,
            _ => null,
        };

        /// <summary>
        /// Climbs the base classes until it meets the engine type or runs out, so a member typed as
        /// an interface does not count.
        /// </summary>
        private bool IsEngineObject(ITypeSymbol? type) => type is not null && (Same(type, engineObject) || IsEngineObject(type.BaseType));

        // What a chain of calls finds that begins at the own node, and what was made right here.
        private bool IsOwn(IOperation value) => value switch
        {
            IObjectCreationOperation or { ConstantValue: { HasValue: true, Value: null } } => true,
            IConversionOperation conversion => IsOwn(conversion.Operand),
            ICoalesceOperation either => IsOwn(either.Value) && IsOwn(either.WhenNull),
            IConditionalAccessOperation chain => IsOwn(chain.Operation),
            IInvocationOperation { Instance: IInstanceReferenceOperation, TargetMethod.Name: var name } => Finders.Any(name.StartsWith),
            IInvocationOperation { Instance: null } call => call.Arguments.Take(1).Any(first => KeptIn(first.Value) is not null || IsOwn(first.Value)),
            IInvocationOperation { Instance: { } found } => IsOwn(found),
            IPropertyReferenceOperation { Instance: IInstanceReferenceOperation, Property.Name: var name } => name is "Node" or "Transform" or "Owner",
            IPropertyReferenceOperation { Instance: { } found } => IsOwn(found),
            _ => false,
        };
    }
}
