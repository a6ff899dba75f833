using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Generators.Analyzers;

/// <summary>A destroyed engine object equals null only through ==. Reports the null checks that miss this.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DestroyedObjectAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule = new(
        "GAME001",
        "This check ignores destroyed objects",
        "{0} treats a destroyed {1} as alive: compare it with == null, or add .Alive",
        "Correctness",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(rule);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            if (start.Compilation.GetTypeByMetadataName("Platform.EngineObject") is not { } engineObject)
                return;

            start.RegisterOperationAction(
                found => Check(found, engineObject),
                OperationKind.ConditionalAccess, OperationKind.Coalesce, OperationKind.CoalesceAssignment, OperationKind.IsPattern,
                OperationKind.IsType, OperationKind.SwitchExpression, OperationKind.Switch, OperationKind.PropertySubpattern);
        });
    }

    static void Check(OperationAnalysisContext context, INamedTypeSymbol engineObject)
    {
        var (tested, how) = context.Operation switch
        {
            IConditionalAccessOperation access => (access.Operation, "?."),
            ICoalesceOperation coalesce => (coalesce.Value, "??"),
            ICoalesceAssignmentOperation assignment => (assignment.Target, "??="),
            IIsPatternOperation test when !MatchesAnything(test.Pattern) => (test.Value, "A pattern"),
            IPropertySubpatternOperation part when !MatchesAnything(part.Pattern) => (part.Member, "A pattern"),
            IIsTypeOperation test => (test.ValueOperand, "A type test"),
            ISwitchExpressionOperation choice => (choice.Value, "A switch"),
            ISwitchOperation choice => (choice.Value, "A switch"),
            _ => (null, ""),
        };

        if (tested?.Type is { } type && IsA(type, engineObject) && !IsKnownAlive(tested, engineObject.ContainingAssembly))
            context.ReportDiagnostic(Diagnostic.Create(rule, tested.Syntax.GetLocation(), how, type.Name));
    }

    static bool MatchesAnything(IPatternOperation pattern) =>
        pattern is IDiscardPatternOperation or IDeclarationPatternOperation { MatchesNull: true };

    static bool IsA(ITypeSymbol? type, INamedTypeSymbol engineObject) => type is ITypeParameterSymbol parameter
        ? parameter.ConstraintTypes.Any(constraint => IsA(constraint, engineObject))
        : type != null && (SymbolEqualityComparer.Default.Equals(type, engineObject) || IsA(type.BaseType, engineObject));

    /// <summary>
    /// Whether the value counts as alive or a true null: this, .Alive, and any object that the engine layer has just looked up or loaded.
    /// </summary>
    static bool IsKnownAlive(IOperation value, IAssemblySymbol platform)
    {
        return value switch
        {
            IPropertyReferenceOperation { Property: { Name: "Alive" or "Parent" or "Main" } property } => IsPlatformMember(property),
            IInvocationOperation { TargetMethod: var method } =>
                IsPlatformMember(method) && (method.Name.StartsWith("Find", StringComparison.Ordinal) || method.Name == "Load"),
            IInstanceReferenceOperation { ReferenceKind: InstanceReferenceKind.ContainingTypeInstance } => true,
            IConversionOperation conversion => IsKnownAlive(conversion.Operand, platform),
            IConditionalAccessOperation access => IsKnownAlive(access.WhenNotNull, platform),
            ICoalesceOperation coalesce => IsKnownAlive(coalesce.WhenNull, platform),
            _ => false,
        };

        bool IsPlatformMember(ISymbol member) => SymbolEqualityComparer.Default.Equals(member.ContainingAssembly, platform);
    }
}
