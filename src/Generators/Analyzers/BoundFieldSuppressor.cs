using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Generators.Analyzers;

/// <summary>
/// Suppresses warnings about unassigned fields that are filled at run time: the window framework fills fields marked [PopupField] or
/// [PopupText], and templates fill the public fields of components.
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
        new SuppressionDescriptor("GAME105", "IDE0044", Reason)); // could be readonly

    public override void ReportSuppressions(SuppressionAnalysisContext context)
    {
        foreach (var warning in context.ReportedDiagnostics)
        {
            // A warning on a constructor gives the field as an additional location.
            var place = warning.AdditionalLocations.FirstOrDefault() ?? warning.Location;
            if (place.SourceTree is not { } tree) continue;

            var declared = context.GetSemanticModel(tree).GetDeclaredSymbol(tree.GetRoot().FindNode(place.SourceSpan));
            if (declared is not IFieldSymbol field || !IsBound(field) && !IsFilledByTemplate(field)) continue;

            var suppression = SupportedSuppressions.First(rule => rule.SuppressedDiagnosticId == warning.Id);
            context.ReportSuppression(Suppression.Create(suppression, warning));
        }
    }

    static bool IsBound(IFieldSymbol field) => field.GetAttributes().Any(mark => Binds(mark.AttributeClass));

    static bool IsFilledByTemplate(IFieldSymbol field) =>
        field.DeclaredAccessibility == Accessibility.Public && IsComponent(field.ContainingType);

    static bool IsComponent(INamedTypeSymbol? type) =>
        type != null && (type.Name == "Component" || IsComponent(type.BaseType));

    static bool Binds(INamedTypeSymbol? mark) =>
        mark != null && (mark.Name is "PopupFieldAttribute" or "PopupTextAttribute" || Binds(mark.BaseType));
}
