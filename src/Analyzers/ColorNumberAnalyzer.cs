/*
 * Reports colours written as numbers, by two ways that Initialize registers. Check searches string
 * literals and the fixed parts of interpolated strings for a # with six or eight hex digits,
 * outside the palette classes. CheckMade looks under a Features folder for engine colours made
 * from constants alone. The callbacks share nothing but read-only statics, so they can run at the
 * same time.
 */
using System.Collections.Immutable;
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Vela.Analyzers;

/// <summary>
/// Colours of texts have names, in a few classes of their own, and so have all that features use: a number elsewhere is one that nobody finds
/// when the colours change.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class ColorNumberAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor Rule = new("VELA002", "A colour as a number", "'{0}' is a colour: take its name from TextColors, LabelTool or ColorDefine",
        "Texts", DiagnosticSeverity.Warning, isEnabledByDefault: true);

    /// <summary>
    /// Compared by the bare type name, without its namespace. Types nested in one of these are
    /// exempt too, as Check looks at all enclosing types.
    /// </summary>
    static readonly ImmutableHashSet<string> Palettes = ImmutableHashSet.Create("TextColors", "LabelTool", "UIText");
    /// <summary>
    /// The look-ahead refuses longer runs: #FF8800 matches, but #FF88001 with seven digits does
    /// not, nor does a number that runs on into a letter.
    /// </summary>
    static readonly Regex Number = new("#([0-9A-Fa-f]{8}|[0-9A-Fa-f]{6})(?![0-9A-Za-z])");

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(Rule);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterSyntaxNodeAction(static c => Check(c, ((LiteralExpressionSyntax)c.Node).Token), SyntaxKind.StringLiteralExpression);
        // Each fixed part is checked by itself, so a number put together across a hole, such as
        // #{r}8800, is not found.
        context.RegisterSyntaxNodeAction(static c => Check(c, ((InterpolatedStringTextSyntax)c.Node).TextToken), SyntaxKind.InterpolatedStringText);
        context.RegisterSyntaxNodeAction(CheckMade, SyntaxKind.ObjectCreationExpression, SyntaxKind.ImplicitObjectCreationExpression, SyntaxKind.InvocationExpression);
    }

    /// <summary><c>new Color(1, .5f, 0)</c> and <c>Color.FromBytes(255, 128, 0)</c>.</summary>
    static void CheckMade(SyntaxNodeAnalysisContext context)
    {
        var arguments = context.Node switch
        {
            BaseObjectCreationExpressionSyntax made => made.ArgumentList,
            InvocationExpressionSyntax { Expression: MemberAccessExpressionSyntax { Name.Identifier.ValueText: "FromBytes" } } call => call.ArgumentList,
            _ => null,
        };
        // Syntax and path are tested before the costlier semantic model is asked. Backslashes are
        // turned so that Windows paths match as well. A single argument that is no constant, as in
        // new Color(r, .5f, 0) with a variable r, is enough to let the expression pass.
        if (arguments is { Arguments.Count: >= 3 } && context.Node.SyntaxTree.FilePath.Replace('\\', '/').Contains("/Features/")
            && context.SemanticModel.GetTypeInfo(context.Node, context.CancellationToken).Type is { Name: "Color", ContainingNamespace.Name: "Engine" }
            && arguments.Arguments.All(argument => context.SemanticModel.GetConstantValue(argument.Expression, context.CancellationToken).HasValue))
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Node.GetLocation(), context.Node));
    }

    static void Check(SyntaxNodeAnalysisContext context, SyntaxToken text)
    {
        // Takes the first match, so a text with two colours gives one report, placed on the whole
        // text.
        if (Number.Match(text.ValueText) is { Success: true } color && !context.Node.Ancestors().OfType<TypeDeclarationSyntax>().Any(static type => Palettes.Contains(type.Identifier.ValueText)))
            context.ReportDiagnostic(Diagnostic.Create(Rule, text.GetLocation(), color.Value));
    }
}
