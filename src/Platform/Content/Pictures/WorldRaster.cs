namespace Platform;

/// <summary>
/// The pixels of a drawing in the world. Cameras zoom all the time, so there it has one raster, somewhat finer than the screen, and a finer
/// one only where a camera comes close.
/// </summary>
sealed class WorldRaster(Drawing drawing)
{
    /// <summary>The usual raster, and for how high a screen it was made.</summary>
    (int ScreenHeight, Sheet Sheet) made;

    public Sheet Usual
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

    /// <summary>The finer raster is made in the background; until then the usual one stands in.</summary>
    /// <param name="scale">Pixels of the screen for each of the drawing's.</param>
    public Sheet At(float scale)
    {
        if (scale <= Scale.Y) return Usual;

        if (Host.Options.Stepped) return drawing.At(CloseUpScale);

        // First the usual one: it may have been made ahead, and the next order takes that one's place.
        var usual = Usual;
        return drawing.AtWhenMade(CloseUpScale) ?? usual;
    }

    /// <summary>Has the usual raster made in the background.</summary>
    public void Expect()
    {
        if (!Host.Options.Stepped) drawing.RasteriseAhead(Scale);
    }
}
