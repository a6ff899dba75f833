namespace Platform;

/// <summary>
/// The pixels of a drawing in the world. As cameras zoom constantly, it normally has a single raster, somewhat finer than in a window. An
/// even finer one is used only when a camera comes close.
/// </summary>
sealed class WorldRaster(Drawing drawing)
{
    /// <summary>The usual raster, and the screen height for which it was created.</summary>
    (int ScreenHeight, Sheet Sheet) made;

    public Sheet Standard
    {
        get
        {
            if (made.ScreenHeight != Screen.Height || made.Sheet.Page == null)
                made = (Screen.Height, drawing.At(Scale));
            return made.Sheet;
        }
    }

    static Vector2 Scale => new(1.5f * Screen.Height / Screen.DesignHeight);

    static Vector2 CloseUpScale => 2 * Scale;

    /// <summary>
    /// Returns the raster for that scale. The finer one is created in the background; until then, the usual one is returned. With a stepped
    /// clock, it is created at once.
    /// </summary>
    /// <param name="scale">Screen pixels per unit of the drawing.</param>
    public Sheet At(float scale)
    {
        if (scale <= Scale.Y) return Standard;

        if (Host.Options.IsStepped) return drawing.At(CloseUpScale);

        // Get the usual raster first: it may have been prepared in the background, and the next request would discard it.
        var usual = Standard;
        return drawing.AtIfReady(CloseUpScale) ?? usual;
    }

    /// <summary>Creates the usual raster in the background.</summary>
    public void PrepareAhead()
    {
        if (!Host.Options.IsStepped) drawing.RasteriseAhead(Scale);
    }
}
