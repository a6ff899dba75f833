namespace UI;

/// <summary>Finds a place for a text among things that it shouldn't cover. All is in units from the middle of the screen.</summary>
static class RoomForWords
{
    const float Step = 40;
    const float Rim = 24;

    /// <summary>A text goes one unit farther away rather than cover this much.</summary>
    const float AreaPerUnit = 20;

    /// <summary>The nearest place to a point at which it covers nothing. Where all that is far away, it rather covers a little.</summary>
    public static Vector2 Find(Vector2 point, Vector2 size, IReadOnlyList<Rect> taken)
    {
        var most = Vector2.Max((Screen.Units - size) / 2 - new Vector2(Rim), default);
        return Places().MinBy(place => Vector2.Distance(place, point) + ToastPlace.Covered(place, size, taken) / AreaPerUnit);

        IEnumerable<Vector2> Places()
        {
            for (float x = -most.X; x <= most.X; x += Step)
                for (float y = -most.Y; y <= most.Y; y += Step) yield return new(x, y);
        }
    }
}
