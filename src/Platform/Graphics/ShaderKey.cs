namespace Platform;

/// <summary>The name of a shader value. In performance-critical code, keep it in a static field.</summary>
public readonly record struct ShaderKey(int Id)
{
    static readonly Dictionary<string, int> ids = [];

    internal static readonly ShaderKey MainTexture = "_MainTex", Tiling = "_MainTex_ST";
    internal static readonly ShaderKey Color = "_Color", Tint = "_TintColor";
    internal static readonly ShaderKey Time = "_Time", Screen = "_Screen";

    static readonly ShaderKey alpha = "_Alpha", fadeAlpha = "_FadeAlpha";

    internal string Name
    {
        get
        {
            int id = Id;
            lock (ids) return ids.First(entry => entry.Value == id).Key;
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
        lock (ids)
        {
            if (!ids.TryGetValue(name, out int id))
            {
                id = ids.Count + 1;
                ids.Add(name, id);
            }

            return new(id);
        }
    }
}
