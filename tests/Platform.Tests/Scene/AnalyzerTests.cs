/*
 * Compiles small C# snippets in memory with Roslyn and checks which diagnostics the project's
 * analyzers report for them. Diagnose builds the compilation, runs the analyzers with a template
 * as additional file and returns the compiler's diagnostics along with theirs. Check reduces that
 * to the ids of unsuppressed warnings and errors, so a snippet expected to give nothing must also
 * compile without warnings. The finder of unmarked test methods is a generator and runs through a
 * generator driver instead.
 */
using System.Collections.Immutable;
using Generators;
using Generators.Analyzers;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;

namespace Platform.Tests;

public sealed class AnalyzerTests
{
    /// <summary>
    /// Snippets need the core library, the System.Runtime facade through which other assemblies
    /// name its types, and the assembly that holds SceneObject.
    /// </summary>
    static readonly MetadataReference[] references =
    [
        .. new[] { typeof(object).Assembly, System.Reflection.Assembly.Load("System.Runtime"), typeof(SceneObject).Assembly }
            .Select(assembly => MetadataReference.CreateFromFile(assembly.Location)),
    ];

    /// <summary>
    /// Checks that look only at the reference are refused, while == null and anything read through
    /// Alive pass. Alive covers just its own object: in the case with Target?.Width the first ?. is
    /// fine and the one after Target is refused.
    /// </summary>
    [Theory]
    [InlineData("_ = node?.Name", true)]
    [InlineData("_ = node ?? other", true)]
    [InlineData("node ??= other", true)]
    [InlineData("_ = node is null", true)]
    [InlineData("_ = node is { Active: true }", true)]
    [InlineData("_ = part is Camera", true)]
    [InlineData("_ = part switch { Camera => 1, _ => 0 }", true)]
    [InlineData("_ = some?.InstanceId", true)]
    [InlineData("_ = (part.Alive as Camera)?.Target?.Width", true)]
    [InlineData("_ = part.Alive is Camera { Target: not null }", true)]
    [InlineData("_ = node == null", false)]
    [InlineData("_ = node.Alive?.Name ?? \"\"", false)]
    [InlineData("_ = (node.Alive ?? other.Alive)?.Name", false)]
    [InlineData("_ = other.FindChild(\"a\")?.Find<Camera>() ?? part", false)]
    [InlineData("_ = part.Alive is Camera camera", false)]
    public async Task Only_null_checks_that_miss_destroyed_objects_are_reported(string statement, bool refused)
    {
        // The parameters offer each statement a nullable and a non-null object, a component and a
        // value of a constrained type parameter.
        string[] found = await Check(
            "class C { void M<T>(SceneObject? node, SceneObject other, Component? part, T? some) where T : Component "
            + $"{{ {statement}; }} }}");

        // Exactly one report is expected for a refused statement, with no compiler warning beside
        // it.
        Assert.Equal(refused ? ["GAME001"] : [], found);
    }

    /// <summary>
    /// CS8618 is the compiler's warning about a non-nullable field left unset. With an explicit
    /// constructor it is reported there and not at the field, which the second case covers. Cases
    /// that begin with a closing brace end class C and open a component class in its place.
    /// </summary>
    [Theory]
    [InlineData("[PopupField] Text bound; public object Use => bound;", "")]
    [InlineData("[PopupText] Text caption; public C() { }", "")]
    [InlineData("Text loose; public object Use => loose;", "CS8618")]
    [InlineData("} class D : Component { public Text Label;", "")]
    [InlineData("} class D : Component { Text hidden; public object Use => hidden;", "CS8618")]
    public async Task Fields_assigned_by_the_framework_need_no_initializer(string members, string expected)
    {
        string[] found = await Check($$"""
            class PopupFieldAttribute : System.Attribute;
            class PopupTextAttribute : PopupFieldAttribute;
            class C { {{members}} }
            """);

        // Only the last id in sorted order is compared. A lower id next to an expected CS8618
        // therefore goes unnoticed, but an empty expectation allows no warning at all.
        Assert.Equal(expected, found.Order().LastOrDefault(""));
    }

    /// <summary>
    /// Move carries an int and a string, Turn an int and Stop nothing. Types must match exactly
    /// when firing, so 1L is refused for an int. A handler may leave out trailing arguments and
    /// take the string as object, but not the int, which would need boxing. For an event unknown at
    /// compile time only a handler without parameters is accepted.
    /// </summary>
    [Theory]
    [InlineData("Fire(TEventType.Move, 1, \"a\")", true)]
    [InlineData("Fire(TEventType.Move, 1L, \"a\")", false)]
    [InlineData("Fire(TEventType.Move, 1)", false)]
    [InlineData("Fire(TEventType.Stop)", true)]
    [InlineData("Fire(now ? TEventType.Stop : TEventType.Move)", false)]
    [InlineData("Fire(any)", false)]
    [InlineData("Repeat<int>(TEventType.Turn)", true)]
    [InlineData("Repeat<string>(TEventType.Turn)", false)]
    [InlineData("Announce(TEventType.Move)", true)]
    [InlineData("Announce(TEventType.Turn)", false)]
    [InlineData("Hear(TEventType.Move, (int place) => { })", true)]
    [InlineData("Hear(TEventType.Move, (int place, object name) => { })", true)]
    [InlineData("Hear(TEventType.Move, (object place) => { })", false)]
    [InlineData("Hear(TEventType.Move, (string name) => { })", false)]
    [InlineData("Hear(TEventType.Stop, (int place) => { })", false)]
    [InlineData("Hear(TEventType.Move, (int place) => place)", false)]
    [InlineData("Hear(any, () => { })", true)]
    [InlineData("Hear(any, (int place) => { })", false)]
    [InlineData("} [PopupEvent(TEventType.Move)] void OnMove(int place) {", true)]
    [InlineData("} [PopupEvent(TEventType.Move)] void OnMove(string name) {", false)]
    public async Task Events_must_be_fired_and_handled_with_their_declared_arguments(string statement, bool right)
    {
        // The snippet declares its own event enum and attributes. Fires marks a parameter whose
        // event is fired with the method's type arguments or, as in Announce, with the types given
        // to the attribute. Such a parameter may be passed on to Fire, whereas the unmarked any in
        // M may not.
        string[] found = await Check($$"""
            namespace Common;
            public enum TEventType { [Carries<int, string>] Move, [Carries<int>] Turn, Stop }
            class CarriesAttribute<T1> : System.Attribute;
            class CarriesAttribute<T1, T2> : System.Attribute;
            class FiresAttribute : System.Attribute;
            class FiresAttribute<T1, T2> : System.Attribute;
            class PopupEventAttribute(TEventType type) : System.Attribute { public TEventType Type => type; }
            class C
            {
                static void Fire([Fires] TEventType type) { }
                static void Fire<T1>([Fires] TEventType type, T1 a) { }
                static void Fire<T1, T2>([Fires] TEventType type, T1 a, T2 b) { }
                static void Repeat<T>([Fires] TEventType type) => Fire(type, default(T)!);
                static void Announce([Fires<int, string>] TEventType type) => Fire(type, 1, "a");
                static void Hear(TEventType type, System.Action callback) => Hear(type, (System.Delegate)callback);
                static void Hear(TEventType type, System.Delegate callback) { }
                void M(TEventType any, bool now) { {{statement}}; }
            }

            """);

        // A wrong call must give a single GAME002 and nothing else, so M's valid surroundings are
        // checked too.
        Assert.Equal(right ? [] : ["GAME002"], found);
    }

    [Fact]
    public async Task The_editor_marks_unused_members_that_could_be_removed()
    {
        // Walk is kept by its interface, Jump by the call in Run, First by the interpolated string
        // in Name and Dweller by the template. Road counts as unused because only its own body
        // mentions it.
        var found = await Diagnose("""
            namespace Common;
            public enum TEventType { Move }
            interface IMover { void Walk(TEventType type); }
            class Mover : IMover
            {
                public void Walk(TEventType type) { } public void Run() => Jump(); void Jump() { } public int Speed => 0;
            }
            class Road { Mover First() => null; Road Next() => new Road { }.Next(); string Name => $"{First()}"; }
            static class Helpers { public static string Shout(this string words) => words; }
            class Dweller;
            """, template: "<window><Dweller/></window>");

        // The names are read from the source under each location, so a location must cover the
        // bare identifier and not the whole declaration.
        Assert.Equal(
            ["Name", "Road", "Run", "Shout", "Speed"],
            found.Where(one => one.Id == "GAME006")
                .Select(one => $"{one.Location.SourceTree!.GetText().GetSubText(one.Location.SourceSpan)}").Order());
    }

    [Theory]
    [InlineData("public void Lost() { }", true)]
    [InlineData("public async Task Lost() { }", true)]
    [InlineData("[Theory] public void Found(int n) { }", false)]
    [InlineData("void Helper() { }", false)]
    [InlineData("public void Dispose() { }", false)]
    public void A_test_method_without_its_attribute_is_reported(string member, bool refused)
    {
        // Known makes SomeTests recognizable as a test class. The snippet has no using directives,
        // so Fact, Theory and Task don't resolve, and the finder has to manage with the names as
        // written.
        var tree = CSharpSyntaxTree.ParseText($"class SomeTests {{ [Fact] public void Known() {{ }} {member} }}");
        var result = CSharpGeneratorDriver.Create(new UnmarkedTestFinder())
            .RunGenerators(CSharpCompilation.Create("Sample", [tree], references)).GetRunResult();

        // The run result holds only the generator's diagnostics, so the unresolved names add none.
        Assert.Equal(refused ? ["GAME005"] : [], result.Diagnostics.Select(one => one.Id));
    }

    /// <summary>
    /// Errors pass the severity test too, so a snippet with a typing mistake fails its test instead
    /// of seeming clean. Leaving out suppressed diagnostics is what makes the effect of
    /// BoundFieldSuppressor visible.
    /// </summary>
    static async Task<string[]> Check(string code) =>
        [.. (await Diagnose(code)).Where(one => one.Severity >= DiagnosticSeverity.Warning && !one.IsSuppressed).Select(one => one.Id)];

    static Task<ImmutableArray<Diagnostic>> Diagnose(string code, string template = "")
    {
        // A library needs no Main method, and without the nullable context the compiler wouldn't
        // give CS8618.
        var options = new CSharpCompilationOptions(
            OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable);
        // The using directive comes before the snippet, which may therefore start with a
        // file-scoped namespace but can't contain using directives after it.
        var compilation = CSharpCompilation.Create("Sample", [CSharpSyntaxTree.ParseText($"using Platform; {code}")], references, options);
        return compilation
            .WithAnalyzers(
                [new DestroyedObjectAnalyzer(), new EventAnalyzer(), new BoundFieldSuppressor(), new EstablishedNameAnalyzer()],
                new AnalyzerOptions([new Template(template)]))
            .GetAllDiagnosticsAsync();
    }

    /// <summary>
    /// Serves the template from memory under an XML file name, so no file has to exist.
    /// </summary>
    sealed class Template(string text) : AdditionalText
    {
        public override string Path => "Window.xml";
        public override SourceText GetText(CancellationToken cancellationToken = default) => SourceText.From(text);
    }
}
