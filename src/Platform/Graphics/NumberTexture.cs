namespace Platform;

/// <summary>
/// Passes numbers to shaders: four 16-bit values per pixel, starting at the bottom-left corner. They aren't interpolated.
/// </summary>
public sealed class NumberTexture : Texture
{
    readonly Half[] numbers;

    /// <param name="pixels">May be shorter than the texture; the rest is 0.</param>
    public NumberTexture(int width, int height, ReadOnlySpan<Vector4> pixels) : base(width, height)
    {
        Smooth = false;
        numbers = new Half[4 * width * height];
        for (int i = 0; i < pixels.Length; i++)
            for (int part = 0; part < 4; part++) numbers[4 * i + part] = (Half)pixels[i][part];
    }

    private protected override int Storage => GL.Rgba16F;

    private protected override unsafe void UploadChanges(bool fresh)
    {
        if (!fresh) return;

        fixed (Half* first = numbers) GL.TexSubImage2D(GL.Texture2D, 0, 0, 0, Width, Height, GL.Rgba, GL.HalfFloat, first);
    }
}
