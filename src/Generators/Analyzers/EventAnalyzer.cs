using System.Collections.Concurrent;
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Generators.Analyzers;

/// <summary>
/// Checks each place that fires or handles an event against the argument types declared on its kind.
/// At the end, it lists the kinds that are only fired or only handled; ./test saves these lists in artifacts/test-logs/events.txt.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class EventAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor mismatch = new(
        "GAME002",
        "An event is used with the wrong arguments",
        "{0}",
        "Correctness",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    static readonly DiagnosticDescriptor unpaired = new(
        "GAME003",
        "An event is never fired, or has no listener",
        "{0} ({1}): {2}",
        "Usage",
        DiagnosticSeverity.Info,
        isEnabledByDefault: true,
        customTags: WellKnownDiagnosticTags.CompilationEnd);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(mismatch, unpaired);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            if (start.Compilation.GetTypeByMetadataName("Common.TEventType") is not { } kinds) return;

            var events = new Events(kinds, start.Compilation);
            start.RegisterOperationAction(events.CheckCall, OperationKind.Invocation);
            start.RegisterSymbolAction(events.CheckMethod, SymbolKind.Method);
            start.RegisterOperationAction(events.RecordUse, OperationKind.FieldReference);
            if (SymbolEqualityComparer.Default.Equals(kinds.ContainingAssembly, start.Compilation.Assembly))
                start.RegisterCompilationEndAction(events.Report);
        });
    }

    sealed class Events(INamedTypeSymbol kinds, Compilation compilation)
    {
        readonly ConcurrentDictionary<string, bool> fired = new(), heard = new();

        public void CheckCall(OperationAnalysisContext context)
        {
            var call = (IInvocationOperation)context.Operation;
            if (call.Arguments.FirstOrDefault(argument => IsKind(argument.Parameter?.Type)) is not { } kind)
                return;

            if (Fires(kind.Parameter!))
                CheckFiring(context, kind.Value, FiredBy(call.TargetMethod, kind.Parameter!));
            else if (call.Arguments.Select(argument => UnwrapConversions(argument.Value)).FirstOrDefault(IsCallback) is { } callback)
                CheckCallback(context, kind.Value, callback);
        }

        /// <summary>Checks a method of a window or widget that is marked as the handler of an event.</summary>
        public void CheckMethod(SymbolAnalysisContext context)
        {
            var method = (IMethodSymbol)context.Symbol;
            foreach (var mark in method.GetAttributes())
            {
                if (mark.AttributeClass?.Name != "PopupEventAttribute") continue;
                if (mark.ConstructorArguments.FirstOrDefault().Value is not int value) continue;

                var kind = kinds.GetMembers().OfType<IFieldSymbol>().First(member => Equals(member.ConstantValue, value));
                heard[kind.Name] = true;
                var expected = method.Parameters.Select(parameter => parameter.Type).ToImmutableArray();
                string? fault = method.ReturnsVoid ? DescribeMismatch(kind, expected) : "A method that handles an event must return void";
                if (fault != null)
                    context.ReportDiagnostic(Diagnostic.Create(mismatch, method.Locations[0], fault));
            }
        }

        /// <summary>Records a kind as fired or handled where it is named. Comparisons and UnregisterEvent don't count.</summary>
        public void RecordUse(OperationAnalysisContext context)
        {
            var reference = (IFieldReferenceOperation)context.Operation;
            if (!IsKind(reference.Field.ContainingType)) return;

            var user = reference.Parent;
            while (IsChoice(user)) user = user!.Parent;

            if (user is IArgumentOperation { Parameter: { } parameter } && Fires(parameter))
                fired[reference.Field.Name] = true;
            else if (user is not (IBinaryOperation or IConstantPatternOperation or ICaseClauseOperation) && !IsUnsubscribe(user))
                heard[reference.Field.Name] = true;
        }

        public void Report(CompilationAnalysisContext context)
        {
            Note("Events that are never fired", heard.Keys.Except(fired.Keys));
            Note("Events that have no listener", fired.Keys.Except(heard.Keys));

            void Note(string title, IEnumerable<string> names)
            {
                string[] sorted = names.Where(name => name != "None").OrderBy(name => name, StringComparer.Ordinal).ToArray();
                context.ReportDiagnostic(Diagnostic.Create(unpaired, kinds.Locations[0], title, sorted.Length, string.Join(", ", sorted)));
            }
        }

        void CheckFiring(OperationAnalysisContext context, IOperation kind, ImmutableArray<ITypeSymbol> given)
        {
            if (IsForwarded(kind, given)) return;

            var named = KindsOf(kind).ToArray();
            if (named.Length == 0)
                ReportMismatch(context, kind, "Can't determine which event this fires: name it here, or mark its parameter with [Fires]");
            foreach (var member in named)
            {
                var carried = ArgumentTypesOf(member);
                if (carried.Length != given.Length || !given.Zip(carried, IsAssignable).All(fits => fits))
                    ReportMismatch(context, kind, $"{member.Name} has the arguments {Text(carried)}, but is fired with {Text(given)}");
            }
        }

        void CheckCallback(OperationAnalysisContext context, IOperation kind, IOperation callback)
        {
            var named = KindsOf(kind).ToArray();

            // A helper that only passes a callback on; the callback is checked at the helper's callers.
            if (named.Length == 0 && callback is (IParameterReferenceOperation or ILocalReferenceOperation))
                return;

            if (callback.Type is not INamedTypeSymbol { Name: "Action" } action)
                ReportMismatch(context, callback, "The callback of an event must be a method or lambda that returns void");
            else if (named.Length == 0 && action.TypeArguments.Length > 0)
                ReportMismatch(context, kind, "Can't determine which event this handles: name it here, or take no arguments");
            else if (named.Select(member => DescribeMismatch(member, action.TypeArguments)).OfType<string>().FirstOrDefault() is { } fault)
                ReportMismatch(context, kind, fault);
        }

        string? DescribeMismatch(IFieldSymbol kind, ImmutableArray<ITypeSymbol> expected)
        {
            var carried = ArgumentTypesOf(kind);
            bool fits = expected.Length <= carried.Length && carried.Zip(expected, IsAssignable).All(each => each);
            return fits ? null : $"{kind.Name} has the arguments {Text(carried)}, but its handler takes {Text(expected)}";
        }

        /// <summary>Value types must match exactly, since nothing converts them on the way.</summary>
        bool IsAssignable(ITypeSymbol from, ITypeSymbol to)
        {
            var conversion = compilation.ClassifyCommonConversion(from, to);
            return conversion.IsIdentity || (conversion is { IsImplicit: true, IsReference: true } && from.IsReferenceType);
        }

        IEnumerable<IFieldSymbol> KindsOf(IOperation value) => value switch
        {
            IFieldReferenceOperation { Field: { HasConstantValue: true } kind } => [kind],
            IConversionOperation conversion => KindsOf(conversion.Operand),
            IConditionalOperation { WhenFalse: { } otherwise } choice => KindsOf(choice.WhenTrue).Concat(KindsOf(otherwise)),
            ISwitchExpressionOperation choice => choice.Arms.SelectMany(arm => KindsOf(arm.Value)),
            _ => [],
        };

        bool IsKind(ITypeSymbol? type) => SymbolEqualityComparer.Default.Equals(type, kinds);

        static bool Fires(IParameterSymbol parameter) => FiresAttributeOf(parameter) != null;

        static INamedTypeSymbol? FiresAttributeOf(IParameterSymbol parameter) =>
            parameter.GetAttributes().Select(mark => mark.AttributeClass).FirstOrDefault(mark => mark?.Name == "FiresAttribute");

        /// <summary>
        /// The argument types fired with the kind: those named by its [Fires] attribute, or else the type arguments of the method.
        /// </summary>
        static ImmutableArray<ITypeSymbol> FiredBy(IMethodSymbol method, IParameterSymbol kind) =>
            FiresAttributeOf(kind) is { TypeArguments: { IsEmpty: false } named } ? named : method.TypeArguments;

        /// <summary>Whether a helper marked [Fires] only passes on what it was given. Its callers are checked instead.</summary>
        static bool IsForwarded(IOperation kind, ImmutableArray<ITypeSymbol> contents) =>
            kind is IParameterReferenceOperation { Parameter: { ContainingSymbol: IMethodSymbol helper } parameter }
            && Fires(parameter)
            && Enumerable.SequenceEqual(FiredBy(helper, parameter), contents, SymbolEqualityComparer.Default);

        static bool IsChoice(IOperation? user) =>
            user is IConversionOperation or IConditionalOperation or ISwitchExpressionArmOperation or ISwitchExpressionOperation;

        static bool IsUnsubscribe(IOperation? user) => user?.Parent is IInvocationOperation { TargetMethod.Name: "UnregisterEvent" };

        static ImmutableArray<ITypeSymbol> ArgumentTypesOf(IFieldSymbol kind) =>
            kind.GetAttributes().FirstOrDefault(mark => mark.AttributeClass?.Name == "CarriesAttribute")?.AttributeClass!.TypeArguments
            ?? ImmutableArray<ITypeSymbol>.Empty;

        static bool IsCallback(IOperation value) => value.Type is { TypeKind: TypeKind.Delegate } or { Name: "Delegate" };

        static IOperation UnwrapConversions(IOperation value) =>
            value is IConversionOperation conversion ? UnwrapConversions(conversion.Operand) : value;

        static string Text(ImmutableArray<ITypeSymbol> types) =>
            types.IsEmpty
                ? "nothing"
                : string.Join(", ", types.Select(type => type.ToDisplayString(SymbolDisplayFormat.MinimallyQualifiedFormat)));

        static void ReportMismatch(OperationAnalysisContext context, IOperation place, string why) =>
            context.ReportDiagnostic(Diagnostic.Create(mismatch, place.Syntax.GetLocation(), why));
    }
}
