namespace Platform;

/// <summary>A shader together with its values.</summary>
public sealed class Material : Resource
{
    internal const int SolidQueue = 2000, ClearQueue = 3000;

    int? queue;

    public Material(Shader shader)
    {
        Shader = shader;
        Name = shader.Name;
    }

    public Material(Material original)
    {
        Shader = original.Shader;
        Name = original.Name;
        queue = original.queue;
        Values.CopyFrom(original.Values);
    }

    public Shader Shader { get; set; }
    public ShaderValues Values { get; } = new();

    /// <summary>The texture for objects without a picture of their own, such as meshes, lines and trails.</summary>
    public Texture? MainTexture
    {
        get => Values.GetTexture(ShaderKey.MainTexture);
        set => Values.Set(ShaderKey.MainTexture, value);
    }

    public Color Color
    {
        get => Values.GetColor(ShaderKey.Color);
        set => Values.Set(ShaderKey.Color, value);
    }

    public Vector2 TextureScale
    {
        get => Tiling.AsVector2();
        set => Tiling = Tiling with { X = value.X, Y = value.Y };
    }

    public Vector2 TextureOffset
    {
        get => new(Tiling.Z, Tiling.W);
        set => Tiling = Tiling with { Z = value.X, W = value.Y };
    }

    /// <summary>
    /// Among objects with the same layer and order, higher queues are drawn later. By default, 2000 for solid shaders and 3000 for others.
    /// </summary>
    public int Queue
    {
        get => queue ?? (Shader.Depth == DepthUse.Solid ? SolidQueue : ClearQueue);
        set => queue = value < 0 ? null : value;
    }

    internal static Material Default { get; } = new(Shader.Find("Sprites/Default")!);
    internal static Material Cutout { get; } = new(Shader.Find("Hidden/Mask")!);

    /// <summary>Draws a picture without its colours.</summary>
    internal static Material Grey => field = field.Alive ?? new(Shader.Find("UI/Grey")!);

    /// <summary>Drawn over a picture to brighten it.</summary>
    internal static Material Light => field = field.Alive ?? new(Shader.Find("UI/Light")!);

    Vector4 Tiling
    {
        get => Values.GetVector(ShaderKey.Tiling);
        set => Values.Set(ShaderKey.Tiling, value);
    }
}
