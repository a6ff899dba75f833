namespace Platform;

public class Texture : Resource
{
    public Texture(int width, int height) { }
    public int Width => default;
    public int Height => default;
    public bool Smooth { get; set; }
    public bool Repeat { get; set; }
    /// <summary>Rows from the bottom.</summary>
    public void SetPixels(ReadOnlySpan<byte> rgba) { }
    internal void SetPixels(int x, int y, int width, int height, ReadOnlySpan<byte> rgba) { }
    public void GetPixels(Span<byte> rgba) { }
    /// <summary>PNG and JPG; a broken file is null.</summary>
    public static Texture? Decode(ReadOnlySpan<byte> file) => default;
    public byte[] Encode(bool jpg = false) => null!;
}

public sealed class RenderTexture : Texture
{
    public RenderTexture(int width, int height, int depthBits = 0) : base(width, height) { }
    /// <summary>Short-lived ones.</summary>
    public static RenderTexture Rent(int width, int height, int depthBits = 0) => null!;
    public void Return() { }
    /// <summary>-1 = all passes.</summary>
    public void CopyTo(RenderTexture target, Material? through = null, int pass = -1) { }
    public Texture Read(Rect? part = null) => null!;
}
