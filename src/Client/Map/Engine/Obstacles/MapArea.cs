namespace Skeln.Map;

/// <summary>The ground of the map, starting at the origin: a rectangle, or the circle inside it.</summary>
public readonly record struct MapArea(float Width, float Height, bool IsCircle = false)
{
    /// <summary>Whether a whole circle is on the map. It may touch the border from the inside.</summary>
    public bool ContainsCircle(float centerX, float centerZ, float radius)
    {
        if (IsCircle)
            return Vector2.Distance(new(centerX, centerZ), new Vector2(Width, Height) / 2) <= Width / 2 - radius;

        return centerX >= radius && centerX <= Width - radius && centerZ >= radius && centerZ <= Height - radius;
    }
}
