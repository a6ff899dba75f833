namespace Platform;

/// <summary>Solid things hide what lies behind them and show only their front; others test against them, or not even that.</summary>
enum DepthUse { Test, Solid, None }

/// <summary>
/// A way to colour pixels. All take "_MainTex", "_Color", "_TintColor" and "_Alpha"; colours in the sources are premultiplied.
/// </summary>
public sealed partial class Shader : Resource
{
    Shader(string name, DepthUse depth, params string[] passes)
        : this(name, depth, [.. passes.Select(source => new ShaderPass(source))])
    {
    }

    Shader(string name, DepthUse depth, params ShaderPass[] passes)
    {
        Name = name;
        Depth = depth;
        Passes = passes;
    }

    /// <summary>Values for all shaders, where neither material nor renderer has its own.</summary>
    public static ShaderValues Global { get; } = new();

    internal static IEnumerable<string> Names => all.Keys;
    internal DepthUse Depth { get; }
    internal ShaderPass[] Passes { get; }

    /// <summary>An unknown name gives null, and is no error.</summary>
    public static Shader? Find(string name) => all.GetValueOrDefault(name);
}
