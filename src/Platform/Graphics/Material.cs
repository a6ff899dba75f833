using System.Numerics;

namespace Platform;

/// <summary>Unknown name: null, no error.</summary>
public sealed class Shader : Resource
{
    public static Shader? Find(string name) => default;
    public static ShaderValues Global => null!;
}

public sealed class Material : Resource
{
    public Material(Shader shader) { }
    public Material(Material original) { }
    public Shader Shader { get; set; } = null!;
    public ShaderValues Values => null!;
    public Texture? MainTexture { get; set; }
    public Color Color { get; set; }
    public Vector2 TextureScale { get; set; }
    public Vector2 TextureOffset { get; set; }
    public int Queue { get; set; }
}

/// <summary>Of one material, of one renderer, or of all shaders.</summary>
public sealed class ShaderValues
{
    public void Set(ShaderKey key, float value) { }
    public void Set(ShaderKey key, Color value) { }
    public void Set(ShaderKey key, Vector4 value) { }
    public void Set(ShaderKey key, Matrix4x4 value) { }
    public void Set(ShaderKey key, Texture? value) { }
    public void Switch(string keyword, bool on) { }
    public float GetFloat(ShaderKey key) => default;
    public Color GetColor(ShaderKey key) => default;
    public Vector4 GetVector(ShaderKey key) => default;
    public Texture? GetTexture(ShaderKey key) => default;
}

/// <summary>Where it is hot keep it in a static field.</summary>
public readonly record struct ShaderKey(int Id)
{
    public static implicit operator ShaderKey(string name) => default;
}
