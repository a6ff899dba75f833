namespace Platform;

public sealed class Sound : Resource
{
    public Sound(ReadOnlySpan<float> mono, int rate) { }
    internal static Sound? Decode(byte[] file, string ending) => null;
    /// <summary>Length is known once it is loaded.</summary>
    public float Length => default;
}
