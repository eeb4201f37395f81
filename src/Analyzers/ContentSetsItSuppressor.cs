/*
 * Silences three diagnostics on fields and properties that carry an attribute named
 * ContentAttribute. SupportedSuppressions announces the descriptors in sSilenced, and
 * ReportSuppressions picks one by the id of the diagnostic it is handed. An id must be in that
 * table for both to work.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Corvane.Analyzers;

/// <summary>The compiler can't see that content sets a member: no complaints that nobody assigns it.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class ContentSetsItSuppressor : DiagnosticSuppressor
{
    private static readonly ImmutableDictionary<string, SuppressionDescriptor> sSilenced = new[] { "CS0649", "CS8618", "IDE0044" }
        .ToImmutableDictionary(id => id, id => new SuppressionDescriptor("CORVANE" + id, id, "content sets members marked [Content]"));

    public override ImmutableArray<SuppressionDescriptor> SupportedSuppressions => [.. sSilenced.Values];

    public override void ReportSuppressions(SuppressionAnalysisContext context)
    {
        foreach (var diagnostic in context.ReportedDiagnostics)
        {
            if (diagnostic.Location.SourceTree is not { } tree) continue;
            // The node under the diagnostic decides: if it declares something other than a field
            // or property, such as a constructor, the diagnostic stays.
            var node = tree.GetRoot(context.CancellationToken).FindNode(diagnostic.Location.SourceSpan);
            var member = context.GetSemanticModel(tree).GetDeclaredSymbol(node, context.CancellationToken);
            // The attribute is compared by its short name, so its namespace plays no part.
            if (member is IFieldSymbol or IPropertySymbol && member.GetAttributes().Any(a => a.AttributeClass?.Name == "ContentAttribute"))
                context.ReportSuppression(Suppression.Create(sSilenced[diagnostic.Id], diagnostic));
        }
    }
}
