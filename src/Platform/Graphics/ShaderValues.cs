namespace Platform;

/// <summary>
/// Of one material, of one renderer, or of all shaders. What was never set reads as 0, but the two tints as white, and what fades as
/// opaque.
/// </summary>
public sealed class ShaderValues
{
    readonly Dictionary<int, (Vector4 Numbers, object? Thing)> values = [];

    /// <summary>The names under which textures were set.</summary>
    public string[] TextureNames => [.. values.Where(value => value.Value.Thing is Texture).Select(value => new ShaderKey(value.Key).Name)];

    internal bool IsEmpty => values.Count == 0;

    public void Set(ShaderKey key, float value) => Set(key, new Vector4(value, 0, 0, 0));
    public void Set(ShaderKey key, Color value) => Set(key, value.Vector);
    public void Set(ShaderKey key, Vector4 value) => values[key.Id] = (value, null);
    public void Set(ShaderKey key, Matrix4x4 value) => values[key.Id] = (default, value);
    public void Set(ShaderKey key, Texture? value) => values[key.Id] = (default, value);

    /// <summary>A keyword is a value of 1 or 0 under its name.</summary>
    public void Switch(string keyword, bool on) => Set(keyword, on ? 1 : 0);

    public bool Has(ShaderKey key) => values.ContainsKey(key.Id);
    public float GetFloat(ShaderKey key) => GetVector(key).X;
    public Color GetColor(ShaderKey key) => Color.From(GetVector(key));
    public Vector4 GetVector(ShaderKey key) => values.TryGetValue(key.Id, out var value) ? value.Numbers : key.Default;
    public Matrix4x4 GetMatrix(ShaderKey key) => Thing(key) as Matrix4x4? ?? Matrix4x4.Identity;
    public Texture? GetTexture(ShaderKey key) => (Thing(key) as Texture).Alive;

    public void Clear() => values.Clear();

    /// <summary>What the other has never set stays.</summary>
    public void CopyFrom(ShaderValues other)
    {
        foreach (var (key, value) in other.values) values[key] = value;
    }

    object? Thing(ShaderKey key) => values.TryGetValue(key.Id, out var value) ? value.Thing : null;
}

/// <summary>The name of a shader value. Where it is hot, keep it in a static field.</summary>
public readonly record struct ShaderKey(int Id)
{
    static readonly Dictionary<string, int> ids = [];

    internal static readonly ShaderKey MainTexture = "_MainTex", Tiling = "_MainTex_ST", Color = "_Color", Tint = "_TintColor",
        Time = "_Time", Screen = "_Screen";
    static readonly ShaderKey alpha = "_Alpha", fadeAlpha = "_FadeAlpha";

    internal string Name
    {
        get
        {
            int id = Id;
            lock (ids) return ids.First(known => known.Value == id).Key;
        }
    }

    internal Vector4 Default
    {
        get
        {
            if (this == Tiling) return new(1, 1, 0, 0);

            bool isOne = this == Color || this == Tint || this == alpha || this == fadeAlpha;
            return isOne ? Vector4.One : default;
        }
    }

    public static implicit operator ShaderKey(string name)
    {
        lock (ids) return new(ids.TryGetValue(name, out int id) ? id : ids[name] = ids.Count + 1);
    }
}
