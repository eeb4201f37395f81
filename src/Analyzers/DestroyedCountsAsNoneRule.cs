/*
 * Reports null tests that see only the reference, when they are made on kept values of engine
 * object types. Initialize registers one action per idiom, and each hands the tested operand and
 * the idiom's text to Check. Check decides by the kind of operand and by its type, with the help
 * of IsEngineObject. IsNull and AsksForNull find the null in comparisons and patterns.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Corvane.Analyzers;

/// <summary>C# idioms that test for null without asking whether the object was destroyed. Kept references must not use them.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DestroyedCountsAsNoneRule : DiagnosticAnalyzer
{
    /// <summary>
    /// The idiom is also put behind x.Alive(), which is why most idiom texts begin with a space: "
    /// ??" ends the message with "x.Alive() ??".
    /// </summary>
    private static readonly DiagnosticDescriptor sRule = new("CORVANE1", "A destroyed object counts as none",
        "'{0}' doesn't see that the object was destroyed: write if (x), x == null, or x.Alive(){0}", "Objects", DiagnosticSeverity.Error, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [sRule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(start =>
        {
            // The engine itself knows when an object is gone and may look behind the equality.
            if (start.Compilation.AssemblyName == "Corvane.Engine") return;
            // Symbols belong to a compilation, so the interface is looked up anew for each one.
            // Where it is unknown, no action is registered.
            if (start.Compilation.GetTypeByMetadataName("Corvane.Engine.IEngineObject") is not { } engineObject) return;
            start.RegisterOperationAction(c => Check(c, ((IConditionalAccessOperation)c.Operation).Operation, "?.", engineObject), OperationKind.ConditionalAccess);
            start.RegisterOperationAction(c => Check(c, ((ICoalesceOperation)c.Operation).Value, " ??", engineObject), OperationKind.Coalesce);
            start.RegisterOperationAction(c => Check(c, ((ICoalesceAssignmentOperation)c.Operation).Target, " ??=", engineObject), OperationKind.CoalesceAssignment);
            start.RegisterOperationAction(c =>
            {
                var pattern = (IIsPatternOperation)c.Operation;
                // Both "is null" and "is not null" are reported under the text " is null".
                if (AsksForNull(pattern.Pattern)) Check(c, pattern.Value, " is null", engineObject);
            }, OperationKind.IsPattern);
            start.RegisterOperationAction(c =>
            {
                var comparison = (IBinaryOperation)c.Operation;
                // What remains is the built-in comparison of references, as between an interface
                // variable and null.
                if (comparison.OperatorMethod is not null) return;               // the objects' own equality is right
                // Either side may hold the null, so "null == x" is found as well. "!=" comes
                // through here too and is reported as " == null".
                if (IsNull(comparison.RightOperand)) Check(c, comparison.LeftOperand, " == null", engineObject);
                else if (IsNull(comparison.LeftOperand)) Check(c, comparison.RightOperand, " == null", engineObject);
            }, OperationKind.Binary);
        });
    }

    /// <summary>
    /// Implicit conversions are peeled off first, since comparing with null may wrap the variable
    /// in one and hide it. So "mTarget?.Name" is reported and "Find()?.Name" is not.
    /// </summary>
    private static void Check(OperationAnalysisContext context, IOperation? operand, string idiom, INamedTypeSymbol engineObject)
    {
        while (operand is IConversionOperation { IsImplicit: true } conversion) operand = conversion.Operand;
        // What a call has just returned is fresh; what a variable kept may be dead.
        if (operand is not (IFieldReferenceOperation or IPropertyReferenceOperation or ILocalReferenceOperation or IParameterReferenceOperation)) return;
        if (operand.Type is { } type && IsEngineObject(type, engineObject))
            context.ReportDiagnostic(Diagnostic.Create(sRule, context.Operation.Syntax.GetLocation(), idiom));
    }

    /// <summary>
    /// AllInterfaces doesn't contain the type itself, hence the first test. A type parameter counts
    /// if one of its constraints does, also through another type parameter.
    /// </summary>
    private static bool IsEngineObject(ITypeSymbol type, INamedTypeSymbol engineObject) =>
        SymbolEqualityComparer.Default.Equals(type, engineObject)
        || type.AllInterfaces.Contains(engineObject, SymbolEqualityComparer.Default)
        || type is ITypeParameterSymbol parameter && parameter.ConstraintTypes.Any(t => IsEngineObject(t, engineObject));

    /// <summary>
    /// HasValue must be asked too: an operand that is no constant also has a null Value and would
    /// otherwise count as null.
    /// </summary>
    private static bool IsNull(IOperation? operation) => operation is { ConstantValue: { HasValue: true, Value: null } };

    /// <summary>
    /// A recursive pattern such as "is { } x" matches only what isn't null, so it counts as a null
    /// test. A plain type test such as "is Slug s" reaches the last arm and isn't reported.
    /// </summary>
    private static bool AsksForNull(IPatternOperation pattern) => pattern switch
    {
        IConstantPatternOperation constant => IsNull(constant.Value),
        INegatedPatternOperation negated => AsksForNull(negated.Pattern),
        IRecursivePatternOperation => true,
        _ => false,
    };
}
