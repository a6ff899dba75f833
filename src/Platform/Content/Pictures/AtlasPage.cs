namespace Platform;

/// <summary>A texture of an atlas. Pictures stay in main memory only until they are uploaded to the graphics card.</summary>
sealed class AtlasPage(int width, int height) : Texture(width, height)
{
    readonly List<(int X, int Y, Pixels Pixels)> waiting = [];
    bool wasDrawn;

    public void Put(int x, int y, Pixels pixels) => waiting.Add((x, y, pixels));

    public override void GetPixels(Span<byte> rgba)
    {
        if (wasDrawn)
            throw new InvalidOperationException("A page can't be read once it has been drawn. Load the picture as a texture.");

        rgba.Clear();
        foreach (var (x, y, pixels) in waiting)
        {
            int length = 4 * pixels.Width;
            for (int row = 0; row < pixels.Height; row++)
                pixels.Rgba.AsSpan(row * length, length).CopyTo(rgba[(4 * ((y + row) * Width + x))..]);
        }
    }

    internal override void ReleaseResources()
    {
        base.ReleaseResources();
        waiting.Clear();
    }

    // The rest of a new page needn't be cleared, as nothing is drawn from it.
    private protected override void UploadChanges(bool fresh)
    {
        foreach (var (x, y, pixels) in waiting)
            Upload(x, y, pixels.Width, pixels.Height, pixels.Rgba, 4 * pixels.Width);
        waiting.Clear();
        wasDrawn = true;
    }
}
