namespace Platform;

/// <summary>Solid objects hide what is behind them and only show their front faces. Test respects their depth; None ignores it.</summary>
enum DepthUse { Test, Solid, None }

/// <summary>
/// Determines how pixels are coloured. Most shaders use "_MainTex", "_Color", "_TintColor" and "_Alpha". In the sources, textures and tints
/// are premultiplied.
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

    /// <summary>Default values for all shaders. Those of a material or renderer take precedence.</summary>
    public static ShaderValues Global { get; } = new();

    internal static IEnumerable<string> Names => all.Keys;
    internal DepthUse Depth { get; }
    internal ShaderPass[] Passes { get; }

    /// <summary>Returns null for an unknown name.</summary>
    public static Shader? Find(string name) => all.GetValueOrDefault(name);
}
