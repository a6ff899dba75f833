namespace Skeln.Map;

/// <summary>The map's ground, which begins at the origin: a rectangle, or the circle within that.</summary>
public readonly record struct MapArea(float Width, float Height, bool IsCircle = false)
{
    /// <summary>Whether a whole circle lies on the map. It may touch the border from within.</summary>
    public bool Holds(float centerX, float centerZ, float radius)
    {
        if (IsCircle)
            return Vector2.Distance(new(centerX, centerZ), new Vector2(Width, Height) / 2) <= Width / 2 - radius;

        return centerX >= radius && centerX <= Width - radius && centerZ >= radius && centerZ <= Height - radius;
    }
}
