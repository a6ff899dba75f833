namespace Platform;

/// <summary>A texture with mipmaps, for pictures seen from near and far. It can be created on any thread.</summary>
sealed unsafe class MipmappedPage : Texture
{
    readonly uint[][] levels;

    public MipmappedPage(int width, int height, int copies) : base(width, height)
    {
        MipLevels = copies;
        levels = [.. Enumerable.Range(0, copies + 1).Select(level => new uint[(width >> level) * (height >> level)])];
    }

    public void Put(int x, int y, Pixels pixels)
    {
        fixed (byte* from = pixels.Rgba)
        fixed (uint* to = &levels[0][y * Width + x])
            Premultiply(from, 4 * pixels.Width, (byte*)to, 4 * Width, pixels.Width, pixels.Height);
    }

    /// <summary>Creates the mipmaps. Call it after the last picture has been added.</summary>
    public void CreateMipmaps()
    {
        for (int level = 1; level < levels.Length; level++)
        {
            uint[] from = levels[level - 1], to = levels[level];
            int width = Width >> level;
            for (int y = 0; y < Height >> level; y++)
            {
                var below = from.AsSpan(4 * y * width, 2 * width);
                var above = from.AsSpan((4 * y + 2) * width, 2 * width);
                for (int x = 0; x < width; x++)
                    to[y * width + x] = AverageUp(Lower(below[2 * x], above[2 * x + 1]), Lower(below[2 * x + 1], above[2 * x]));
            }
        }
    }

    private protected override void UploadChanges(bool fresh)
    {
        if (!fresh) return;

        for (int level = 0; level < levels.Length; level++)
        {
            fixed (uint* pixels = levels[level])
                GL.TexSubImage2D(GL.Texture2D, level, 0, 0, Width >> level, Height >> level, GL.Rgba, GL.UnsignedByte, pixels);

            // Free the memory, as the graphics card has a copy now.
            levels[level] = [];
        }
    }

    // Averages the bytes of two pixels, rounded down or up.
    static uint Lower(uint a, uint b) => (a & b) + (((a ^ b) & 0xFEFEFEFE) >> 1);
    static uint AverageUp(uint a, uint b) => (a | b) - (((a ^ b) & 0xFEFEFEFE) >> 1);
}
