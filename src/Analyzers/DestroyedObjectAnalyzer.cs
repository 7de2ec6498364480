using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Vela.Analyzers;

/// <summary>
/// A destroyed engine object equals null, but only <c>==</c> and <c>Alive()</c> know it. This rule reports the forms
/// that see the old handle where one may be held for longer: in fields and properties. What a call has just answered is fresh.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DestroyedObjectAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor Rule = new("VELA001", "A destroyed object is overlooked",
        "'{0}' may hold a destroyed object, which '{1}' does not see: write {0}.Alive() first, or compare with ==",
        "Engine", DiagnosticSeverity.Warning, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(Rule);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterSyntaxNodeAction(c => Check(c, ((ConditionalAccessExpressionSyntax)c.Node).Expression, "?."), SyntaxKind.ConditionalAccessExpression);
        context.RegisterSyntaxNodeAction(c => Check(c, ((BinaryExpressionSyntax)c.Node).Left, "??"), SyntaxKind.CoalesceExpression);
        context.RegisterSyntaxNodeAction(c => Check(c, ((AssignmentExpressionSyntax)c.Node).Left, "??="), SyntaxKind.CoalesceAssignmentExpression);
        context.RegisterSyntaxNodeAction(c => Check(c, ((IsPatternExpressionSyntax)c.Node).Expression, "is"), SyntaxKind.IsPatternExpression);
    }

    static void Check(SyntaxNodeAnalysisContext context, ExpressionSyntax held, string form)
    {
        var symbol = context.SemanticModel.GetSymbolInfo(held, context.CancellationToken).Symbol;
        if (symbol is not (IFieldSymbol or IPropertySymbol { IsIndexer: false }))
            return;
        // The engine's own properties, such as a parent or the main camera, never answer a destroyed object.
        if (symbol is IPropertySymbol && IsEngine(symbol.ContainingNamespace))
            return;
        var type = context.SemanticModel.GetTypeInfo(held, context.CancellationToken).Type;
        for (var t = type; t is not null; t = t.BaseType)
            if (t.Name == "EngineObject" && IsEngine(t.ContainingNamespace))
            {
                context.ReportDiagnostic(Diagnostic.Create(Rule, held.GetLocation(), held.ToString(), form));
                return;
            }
    }

    static bool IsEngine(INamespaceSymbol? space) => space?.ToDisplayString() == "Vela.Engine";
}
