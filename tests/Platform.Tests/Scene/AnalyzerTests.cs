using Generators.Analyzers;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Platform.Tests;

public sealed class AnalyzerTests
{
    static readonly MetadataReference[] references =
    [
        .. new[] { typeof(object).Assembly, System.Reflection.Assembly.Load("System.Runtime"), typeof(SceneObject).Assembly }
            .Select(assembly => MetadataReference.CreateFromFile(assembly.Location)),
    ];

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
    public async Task Only_tests_that_miss_destroyed_objects_are_refused(string statement, bool refused)
    {
        string[] found = await Check(
            $"class C {{ void M<T>(SceneObject? node, SceneObject other, Component? part, T? some) where T : Component {{ {statement}; }} }}");

        Assert.Equal(refused ? ["GAME001"] : [], found);
    }

    [Theory]
    [InlineData("[PopupField] Text bound; public object Use => bound;", "")]
    [InlineData("[PopupText] Text caption; public C() { }", "")]
    [InlineData("Text loose; public object Use => loose;", "CS8618")]
    public async Task Fields_that_the_framework_fills_need_no_assignment(string members, string expected)
    {
        string[] found = await Check($$"""
            class PopupFieldAttribute : System.Attribute;
            class PopupTextAttribute : PopupFieldAttribute;
            class C { {{members}} }
            """);

        Assert.Equal(expected, found.Order().LastOrDefault(""));
    }

    static async Task<string[]> Check(string code)
    {
        var options = new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable);
        var compilation = CSharpCompilation.Create("Sample", [CSharpSyntaxTree.ParseText($"using Platform; {code}")], references, options);
        var found = await compilation.WithAnalyzers([new DestroyedObjectAnalyzer(), new BoundFieldSuppressor()]).GetAllDiagnosticsAsync();
        return [.. found.Where(one => one is { Severity: >= DiagnosticSeverity.Warning, IsSuppressed: false }).Select(one => one.Id)];
    }
}
