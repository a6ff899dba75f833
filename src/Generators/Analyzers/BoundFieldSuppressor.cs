using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Generators.Analyzers;

/// <summary>
/// Suppresses warnings about members that are only used at run time. The window framework fills fields marked [PopupField] or [PopupText]
/// and calls methods marked [PopupEvent], and templates fill the public fields of components.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class BoundFieldSuppressor : DiagnosticSuppressor
{
    const string Reason = "The window framework or a template sets this field.";

    public override ImmutableArray<SuppressionDescriptor> SupportedSuppressions { get; } = ImmutableArray.Create(
        new SuppressionDescriptor("GAME101", "CS8618", Reason), // null when the constructor ends
        new SuppressionDescriptor("GAME102", "CS0649", Reason), // never assigned
        new SuppressionDescriptor("GAME103", "CS0169", Reason), // never used, as fixed captions are
        new SuppressionDescriptor("GAME104", "CS0414", Reason), // assigned, but never read
        new SuppressionDescriptor("GAME105", "IDE0044", Reason), // could be readonly
        new SuppressionDescriptor("GAME106", "IDE0051", "The window framework uses this member.")); // never used

    public override void ReportSuppressions(SuppressionAnalysisContext context)
    {
        foreach (var warning in context.ReportedDiagnostics)
        {
            // A warning on a constructor gives the field as an additional location.
            var place = warning.AdditionalLocations.FirstOrDefault() ?? warning.Location;
            if (place.SourceTree is not { } tree) continue;

            var declared = context.GetSemanticModel(tree).GetDeclaredSymbol(tree.GetRoot().FindNode(place.SourceSpan));
            if (declared == null || !IsBound(declared) && !IsFilledByTemplate(declared)) continue;

            var suppression = SupportedSuppressions.First(rule => rule.SuppressedDiagnosticId == warning.Id);
            context.ReportSuppression(Suppression.Create(suppression, warning));
        }
    }

    static bool IsBound(ISymbol member) => member.GetAttributes().Any(mark => Binds(mark.AttributeClass));

    static bool IsFilledByTemplate(ISymbol member) =>
        member is IFieldSymbol { DeclaredAccessibility: Accessibility.Public } && IsComponent(member.ContainingType);

    static bool IsComponent(INamedTypeSymbol? type) =>
        type != null && (type.Name == "Component" || IsComponent(type.BaseType));

    static bool Binds(INamedTypeSymbol? mark) =>
        mark != null && (mark.Name is "PopupFieldAttribute" or "PopupTextAttribute" or "PopupEventAttribute" || Binds(mark.BaseType));
}
