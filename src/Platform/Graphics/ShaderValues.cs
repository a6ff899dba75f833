namespace Platform;

/// <summary>
/// The values of a material, of a single renderer, or of all shaders. Values that were never set are 0, except that the two tints are
/// white, alpha values are opaque, textures aren't tiled, and matrices are the identity.
/// </summary>
public sealed class ShaderValues
{
    readonly Dictionary<int, (Vector4 Numbers, object? Thing)> values = [];

    /// <summary>The keys under which textures are set.</summary>
    public string[] TextureNames =>
        [.. values.Where(value => value.Value.Thing is Texture).Select(value => new ShaderKey(value.Key).Name)];

    internal bool IsEmpty => values.Count == 0;

    public void Set(ShaderKey key, float value) => Set(key, new Vector4(value, 0, 0, 0));
    public void Set(ShaderKey key, Color value) => Set(key, value.Vector);
    public void Set(ShaderKey key, Vector4 value) => values[key.Id] = (value, null);
    public void Set(ShaderKey key, Matrix4x4 value) => values[key.Id] = (default, value);
    public void Set(ShaderKey key, Texture? value) => values[key.Id] = (default, value);

    /// <summary>Keywords are stored as a value of 1 or 0 under their name.</summary>
    public void Switch(string keyword, bool on) => Set(keyword, on ? 1 : 0);

    public bool Has(ShaderKey key) => values.ContainsKey(key.Id);
    public float GetFloat(ShaderKey key) => GetVector(key).X;
    public Color GetColor(ShaderKey key) => Color.From(GetVector(key));
    public Vector4 GetVector(ShaderKey key) => values.TryGetValue(key.Id, out var value) ? value.Numbers : key.Default;
    public Matrix4x4 GetMatrix(ShaderKey key) => Thing(key) as Matrix4x4? ?? Matrix4x4.Identity;
    public Texture? GetTexture(ShaderKey key) => (Thing(key) as Texture).Alive;

    public void Clear() => values.Clear();

    /// <summary>Values that the other one doesn't have are kept.</summary>
    public void CopyFrom(ShaderValues other)
    {
        foreach (var (key, value) in other.values) values[key] = value;
    }

    object? Thing(ShaderKey key) => values.TryGetValue(key.Id, out var value) ? value.Thing : null;
}
