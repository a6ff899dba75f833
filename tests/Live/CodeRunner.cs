using System.Reflection;
using System.Runtime.Loader;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Testing;

namespace Live;

/// <summary>
/// Runs C# snippets in a game, one after the other. They have access to all code of the game and its tests, private or not.
/// </summary>
sealed class CodeRunner(PlayDriver game)
{
    /// <summary>The compiler's internal flag for debuggers, which lets code access private members.</summary>
    const uint IgnoreAccessibility = 1 << 22;

    static readonly CSharpParseOptions language = new(LanguageVersion.Preview);
    static readonly SyntaxTree usings = CSharpSyntaxTree.ParseText(ReadUsings(), language);

    readonly Dictionary<string, object?> kept = [];
    readonly MetadataReference[] references =
    [
        .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Select(file => MetadataReference.CreateFromFile(file)),
    ];

    int reportedErrors;

    /// <summary>
    /// Runs a snippet. Returns its result, output or exception, followed by the errors that the game has logged since the last one.
    /// </summary>
    public string Execute(string code)
    {
        StringBuilder told = new();
        Action<object?> print = value => told.AppendLine(Describe(value));
        try
        {
            object? result = Compile(code).Invoke(null, [game, kept, print]);
            if (result != null) print(result);
        }
        catch (Exception exception)
        {
            told.AppendLine((exception is TargetInvocationException { InnerException: { } inner } ? inner : exception).ToString());
        }

        var errors = Stage.Logged.Where(line => line.IsError).ToArray();
        foreach (var error in errors[reportedErrors..]) told.Append("LOGGED ").Append(error);
        reportedErrors = errors.Length;
        return told.ToString().TrimEnd();
    }

    /// <summary>Compiles the snippet as an expression or, if that fails, as statements.</summary>
    MethodInfo Compile(string code)
    {
        using MemoryStream built = new();
        var asValue = Emit($"return (object?)({code.Trim().TrimEnd(';')});", built);
        if (asValue is not [])
        {
            built.SetLength(0);
            var asSteps = Emit($"{code}\n;return null;", built);
            if (asSteps is not [])
                throw new InvalidOperationException(string.Join('\n', (code.Contains(';') ? asSteps : asValue).Take(5)));
        }

        return AssemblyLoadContext.Default.LoadFromStream(new MemoryStream(built.ToArray())).GetType("Order")!.GetMethod("Run")!;
    }

    Diagnostic[] Emit(string body, Stream built)
    {
        CSharpCompilationOptions options = new(
            OutputKind.DynamicallyLinkedLibrary, metadataImportOptions: MetadataImportOptions.All, allowUnsafe: true);
        var flags = typeof(CSharpCompilation).Assembly.GetType("Microsoft.CodeAnalysis.CSharp.BinderFlags")!;
        typeof(CSharpCompilationOptions).GetProperty("TopLevelBinderFlags", BindingFlags.Instance | BindingFlags.NonPublic)!
            .SetValue(options, Enum.ToObject(flags, IgnoreAccessibility));

        var order = CSharpSyntaxTree.ParseText($$"""
            static class Order
            {
                public static object? Run(object player, Dictionary<string, object?> kept, Action<object?> Print)
                {
                    var game = (PlayDriver)player;
            #line 1
                    {{body}}
                }
            }

            """, language);
        return [.. CSharpCompilation.Create($"Order{Guid.NewGuid():N}", [usings, order], references, options).Emit(built)
            .Diagnostics.Where(diagnostic => diagnostic.Severity == DiagnosticSeverity.Error)];
    }

    static string Describe(object? value) => value switch
    {
        null => "null",
        string text => text,
        IEnumerable list => string.Join('\n', list.Cast<object?>().Select(Describe)),
        SceneObject node => node.Path,
        _ => value.ToString()!,
    };

    /// <summary>Returns the usings of the play tests, and the attributes that allow access to non-public members.</summary>
    static string ReadUsings()
    {
        var seen = new[] { "Client", "Driver", "Support", "LocalServer", "Platform", "Tables", "Protocol", "Net", "Game", "Live" }
            .Select(name => $"[assembly: System.Runtime.CompilerServices.IgnoresAccessChecksTo(\"{name}\")]");
        return $$"""
            {{Read("Usings.cs")}}
            {{Read("EnumUsings.cs")}}
            global using System;
            global using System.Collections;
            global using System.Collections.Generic;
            global using System.IO;
            global using System.Linq;
            global using System.Numerics;
            global using Platform;
            global using Skeln.Map;
            global using Testing;
            {{string.Join('\n', seen)}}
            namespace System.Runtime.CompilerServices
            {
                [AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
                sealed class IgnoresAccessChecksToAttribute(string name) : Attribute
                {
                    public string AssemblyName => name;
                }
            }

            """;
    }

    static string Read(string resource)
    {
        using StreamReader reader = new(typeof(CodeRunner).Assembly.GetManifestResourceStream(resource)!);
        return reader.ReadToEnd();
    }
}
