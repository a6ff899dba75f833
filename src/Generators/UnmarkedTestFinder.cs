using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Generators;

/// <summary>
/// Reports test methods that would never run because [Fact] or [Theory] is missing. This is a generator that generates nothing: tests are
/// built without analyzers, which take too long there, but generators always run.
/// </summary>
[Generator]
public sealed class UnmarkedTestFinder : IIncrementalGenerator
{
    static readonly DiagnosticDescriptor rule = new(
        "GAME005",
        "A test never runs",
        "{0} needs [Fact] or [Theory]; if it is a helper, make it private",
        "Tests",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var unmarked = context.SyntaxProvider.CreateSyntaxProvider(
            (node, _) => node is MethodDeclarationSyntax method && LooksLikeTest(method),
            (found, _) => ((MethodDeclarationSyntax)found.Node).Identifier);
        context.RegisterSourceOutput(
            unmarked,
            (output, name) => output.ReportDiagnostic(Diagnostic.Create(rule, name.GetLocation(), name.Text)));
    }

    /// <summary>Whether a method in a class with tests could be a test itself.</summary>
    static bool LooksLikeTest(MethodDeclarationSyntax method) =>
        method.AttributeLists.Count == 0
        && method.Modifiers.Any(SyntaxKind.PublicKeyword)
        && !method.Modifiers.Any(SyntaxKind.OverrideKeyword)
        && method.ReturnType.ToString() is "void" or "Task"
        && method.Identifier.Text is not ("Dispose" or "DisposeAsync" or "InitializeAsync")
        && method.Parent is ClassDeclarationSyntax { Members: var members }
        && members.OfType<MethodDeclarationSyntax>().Any(IsTest);

    static bool IsTest(MethodDeclarationSyntax method) =>
        method.AttributeLists.SelectMany(list => list.Attributes).Any(mark => mark.Name.ToString() is "Fact" or "Theory");
}
