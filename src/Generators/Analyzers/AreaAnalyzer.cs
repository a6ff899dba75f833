using System.Collections.Concurrent;
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Generators.Analyzers;

/// <summary>
/// Keeps game rules out of the client's windows. Code below the areas may use neither areas nor windows, and an area may only use a
/// window's class and its data, to open it. The layer of a file follows from its folder.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class AreaAnalyzer : DiagnosticAnalyzer
{
    const string Client = "/src/Client/";

    /// <summary>The folder with the widgets that all windows share.</summary>
    const string Shared = "UI/Common";

    const string MainScreen = "UIMainPopup";

    static readonly DiagnosticDescriptor rule = new(
        "GAME004",
        "An area depends on a window, or a shared area on any UI",
        "{0} is in {1}, which {2} can't use: move the logic into the area, or notify the window with an event",
        "Design",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(rule);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            var places = new Places();
            start.RegisterOperationAction(
                places.Check,
                OperationKind.Invocation, OperationKind.PropertyReference, OperationKind.FieldReference, OperationKind.MethodReference,
                OperationKind.EventReference, OperationKind.ObjectCreation);
        });
    }

    /// <summary>The order is used in comparisons.</summary>
    enum Layer { Elsewhere, Below, Area, Window }

    sealed class Places
    {
        readonly ConcurrentDictionary<string, (Layer Layer, string Area)> fileLocations = new();
        readonly ConcurrentDictionary<INamedTypeSymbol, bool> openingDataCache = new(SymbolEqualityComparer.Default);

        public void Check(OperationAnalysisContext context)
        {
            var (layer, area) = LocationOf(context.Operation.Syntax.SyntaxTree);
            if (layer is not (Layer.Below or Layer.Area)) return;
            if (MemberOf(context.Operation)?.OriginalDefinition is not { ContainingType: { } type } member) return;

            // The file that declares the member counts, because the parts of a class may be in several layers.
            var parts = member.DeclaringSyntaxReferences.Select(part => LocationOf(part.SyntaxTree)).ToArray();
            if (parts.Length == 0) return;

            var target = parts.OrderBy(part => part.Layer).First();
            if (IsForbidden())
            {
                context.ReportDiagnostic(
                    Diagnostic.Create(rule, context.Operation.Syntax.GetLocation(), $"{type.Name}.{member.Name}", target.Area, area));
            }

            bool IsForbidden()
            {
                if (layer == Layer.Below) return target.Layer >= Layer.Area || target.Area == Shared;
                if (target.Layer != Layer.Window || IsOwnPart(type, member, target.Area, area)) return false;
                return !openingDataCache.GetOrAdd(type, IsOpeningData);
            }
        }

        static ISymbol? MemberOf(IOperation operation) => operation switch
        {
            IInvocationOperation call => call.TargetMethod.ReducedFrom ?? call.TargetMethod,
            IObjectCreationOperation creation => creation.Constructor,
            IMemberReferenceOperation reference => reference.Member,
            _ => null,
        };

        /// <summary>Areas can use the main screen's instance, and the parts of it that are in their own folder.</summary>
        static bool IsOwnPart(INamedTypeSymbol type, ISymbol member, string target, string area) =>
            type.Name == MainScreen && (member.Name == "I" || target == area);

        /// <summary>Whether the type is the data a window is opened with, or the enum of its pages.</summary>
        static bool IsOpeningData(INamedTypeSymbol type)
        {
            if (type is { TypeKind: TypeKind.Enum, ContainingType: not null }) return true;

            for (var each = type; each != null; each = each.BaseType)
                if (each.Name is "PopupData" or "UIData") return true;
            return false;
        }

        (Layer Layer, string Area) LocationOf(SyntaxTree tree) => fileLocations.GetOrAdd(tree.FilePath, LocationByFolder);

        static (Layer Layer, string Area) LocationByFolder(string path)
        {
            path = path.Replace('\\', '/');
            int client = path.LastIndexOf(Client, StringComparison.Ordinal);
            if (client < 0) return (Layer.Elsewhere, "");

            string[] folders = path.Substring(client + Client.Length).Split('/');
            if (folders.Length < 2) return (Layer.Elsewhere, "");

            string area = folders[0];
            if (area is "Core" or "Engine" or "Toolkit" or "Framework") return (Layer.Below, area);
            if (area != "UI") return (folders[1] == "Hud" ? Layer.Window : Layer.Area, area);

            string windows = $"UI/{folders[1]}";
            return (windows == Shared ? Layer.Elsewhere : Layer.Window, windows);
        }
    }
}
