/*
 * Warns about private instance fields of classes whose names don't follow the project's two
 * spellings. A single symbol action filters out the fields that don't matter, lets the attribute
 * choose the spelling and names the right one in its message. It keeps nothing between fields, so
 * it can run concurrently.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Corvane.Analyzers;

/// <summary>Private instance fields are called mName, or _name when content sets them. A naming rule of .editorconfig can't know which.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class FieldNameRule : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor sRule = new("CORVANE2", "Names of private fields",
        "Private field '{0}': write {1}", "Naming", DiagnosticSeverity.Warning, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [sRule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSymbolAction(c =>
        {
            var field = (IFieldSymbol)c.Symbol;
            if (field.IsStatic || field.IsConst || field.IsImplicitlyDeclared || field.DeclaredAccessibility != Accessibility.Private) return;
            // Names of one letter are let through, and must be, since the test below reads the
            // second letter.
            if (field.ContainingType.TypeKind == TypeKind.Struct || field.Name.Length < 2) return;
            bool isContent = field.GetAttributes().Any(a => a.AttributeClass?.Name == "ContentAttribute");
            // "mLife" passes and "max" doesn't, as its second letter is small. "_life" is right
            // with [Content] and wrong without.
            bool isRight = isContent ? field.Name[0] == '_' : field.Name[0] == 'm' && char.IsUpper(field.Name[1]);
            if (!isRight) c.ReportDiagnostic(Diagnostic.Create(sRule, field.Locations[0], field.Name, isContent ? "_name, since content sets it" : "mName"));
        }, SymbolKind.Field);
    }
}
