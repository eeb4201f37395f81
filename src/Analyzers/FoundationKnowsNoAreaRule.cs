/*
 * Warns when code in the Foundation folder names something whose source lies outside it. The
 * action runs for each plain or generic name, resolves it to a symbol and compares the two file
 * paths through IsInFoundation.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Corvane.Analyzers;

/// <summary>Every area of the game uses src/Game/Foundation, so it may use none of them.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FoundationKnowsNoAreaRule : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor sRule = new("CORVANE3", "Foundation knows no area",
        "Foundation uses '{0}' of another area: move this code there, or let the start-up hand in a function", "Design", DiagnosticSeverity.Warning, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [sRule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSyntaxNodeAction(c =>
        {
            if (!IsInFoundation(c.Node.SyntaxTree)) return;
            // Namespaces are left out because they have no single home file. Names that don't
            // resolve pass as well.
            if (c.SemanticModel.GetSymbolInfo(c.Node).Symbol is not { Kind: not SymbolKind.Namespace, Locations.Length: > 0 } symbol) return;
            // Symbols from compiled libraries have no source tree and pass. For a partial type the
            // first location decides.
            if (symbol.Locations[0].SourceTree is { } home && !IsInFoundation(home)) c.ReportDiagnostic(Diagnostic.Create(sRule, c.Node.GetLocation(), symbol.Name));
        }, SyntaxKind.IdentifierName, SyntaxKind.GenericName);
    }

    /// <summary>
    /// Paths may come with either separator, so both are tried.
    /// </summary>
    private static bool IsInFoundation(SyntaxTree file) => file.FilePath.Contains("/Game/Foundation/") || file.FilePath.Contains(@"\Game\Foundation\");
}
