namespace UI;

/// <summary>Finds a place for a text that avoids covering other elements. Positions are in units from the middle of the screen.</summary>
static class TextPlacement
{
    const float Step = 40;
    const float Rim = 24;

    /// <summary>Area that the text may cover if it would otherwise have to be one unit farther away.</summary>
    const float AreaPerUnit = 20;

    /// <summary>
    /// Returns the nearest place where the text covers nothing. If that is far away, the text may cover a little instead.
    /// </summary>
    public static Vector2 Find(Vector2 point, Vector2 size, IReadOnlyList<Rect> occupied)
    {
        var maxOffset = Vector2.Max((Screen.Units - size) / 2 - new Vector2(Rim), default);
        return Places().MinBy(place => Vector2.Distance(place, point) + ToastPlacement.GetCoveredArea(place, size, occupied) / AreaPerUnit);

        IEnumerable<Vector2> Places()
        {
            for (float x = -maxOffset.X; x <= maxOffset.X; x += Step)
                for (float y = -maxOffset.Y; y <= maxOffset.Y; y += Step) yield return new(x, y);
        }
    }
}
