using System.Collections.Immutable;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Generators.Analyzers;

/// <summary>
/// Marks types and members of the client, in the editor, that look unused but must stay. It compares names only, so a member isn't marked
/// if another one with the same name is used.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class EstablishedNameAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule = new(
        "GAME006",
        "Unused established name",
        "The client doesn't use {0} anywhere else. Keep it, since tables, templates, patches and other programs may refer to it by name.",
        "Usage",
        DiagnosticSeverity.Info,
        isEnabledByDefault: true,
        customTags: WellKnownDiagnosticTags.Unnecessary);

    /// <summary>The names used in each file. Cached, so that the editor only scans the file that changed.</summary>
    static readonly ConditionalWeakTable<SyntaxTree, HashSet<string>> usedIn = new();

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(rule);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            var typeOfClient = start.Compilation.GetTypeByMetadataName("Common.TEventType");
            bool isClient = SymbolEqualityComparer.Default.Equals(typeOfClient?.ContainingAssembly, start.Compilation.Assembly);
            if (!isClient) return;

            var used = new Lazy<HashSet<string>>(() =>
                [.. start.Compilation.SyntaxTrees.SelectMany(NamesIn), .. start.Options.AdditionalFiles.SelectMany(ComponentsIn)]);
            start.RegisterSymbolAction(symbol => CheckType(symbol, used), SymbolKind.NamedType);
            start.RegisterSymbolAction(symbol => CheckMember(symbol, used), SymbolKind.Method, SymbolKind.Property, SymbolKind.Field);
        });
    }

    static void CheckType(SymbolAnalysisContext context, Lazy<HashSet<string>> used)
    {
        var type = (INamedTypeSymbol)context.Symbol;
        bool isUsedUnnamed = type.MightContainExtensionMethods || type.BaseType?.Name == nameof(Attribute);
        if (isUsedUnnamed || used.Value.Contains(type.Name)) return;

        context.ReportDiagnostic(Diagnostic.Create(rule, type.Locations[0], type.Name));
    }

    static void CheckMember(SymbolAnalysisContext context, Lazy<HashSet<string>> used)
    {
        var member = context.Symbol;
        if (member is IMethodSymbol { MethodKind: not MethodKind.Ordinary }) return;

        if (IsNamedElsewhere(member) || used.Value.Contains(member.Name)) return;

        context.ReportDiagnostic(Diagnostic.Create(rule, member.Locations[0], member.Name));
    }

    static bool IsNamedElsewhere(ISymbol member)
    {
        if (member is IPropertySymbol { IsIndexer: true } or { IsOverride: true }) return true;
        if (!member.GetAttributes().IsEmpty) return true;

        var type = member.ContainingType;
        if (type.TypeKind is TypeKind.Enum or TypeKind.Interface) return true;
        return type.AllInterfaces.SelectMany(each => each.GetMembers(member.Name)).Any();
    }

    static HashSet<string> NamesIn(SyntaxTree tree) => usedIn.GetValue(tree, read =>
    {
        var names = read.GetRoot().DescendantNodes().OfType<SimpleNameSyntax>().Where(IsFromOutside);
        return [.. names.Select(name => name.Identifier.ValueText)];
    });

    /// <summary>Whether the name is used outside the type of that name: a class that only mentions itself counts as unused.</summary>
    static bool IsFromOutside(SimpleNameSyntax name) =>
        !name.Ancestors().OfType<BaseTypeDeclarationSyntax>().Any(type => type.Identifier.ValueText == name.Identifier.ValueText);

    static IEnumerable<string> ComponentsIn(AdditionalText template) =>
        from Match tag in Regex.Matches($"{template.GetText()}", @"<(\w+)") select tag.Groups[1].Value;
}
