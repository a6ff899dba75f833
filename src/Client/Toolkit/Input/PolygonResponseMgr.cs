namespace Skeln.UI;

/// <summary>Keeps track of all enabled outlines.</summary>
public sealed class PolygonResponseMgr
{
    static readonly PolygonResponseMgr instance = new();

    readonly List<PolygonResponseCollider> polygonResponseCollider = [];

    public static PolygonResponseMgr GetInstance() => instance;

    /// <summary>
    /// Whether the point is inside the polygon: counts the edges that a line to the right crosses. Lower and left edges belong to the
    /// polygon, upper and right ones don't.
    /// </summary>
    public static bool PosInPolygon(Vector2 point, ReadOnlySpan<Vector2> polygon)
    {
        bool inside = false;
        for (int i = 0, before = polygon.Length - 1; i < polygon.Length; before = i++)
        {
            Vector2 a = polygon[i], b = polygon[before];
            bool isAtItsHeight = point.Y < a.Y != point.Y < b.Y;
            if (isAtItsHeight && point.X < a.X + (point.Y - a.Y) * (b.X - a.X) / (b.Y - a.Y)) inside = !inside;
        }

        return inside;
    }

    public void RegisterResponseCollider(PolygonResponseCollider collider)
    {
        if (!polygonResponseCollider.Contains(collider)) polygonResponseCollider.Add(collider);
    }

    public void UnregisterResponseCollider(PolygonResponseCollider collider) => polygonResponseCollider.Remove(collider);

    /// <summary>Returns the outline around a point on the ground. If there are several, the one that was enabled first wins.</summary>
    public PolygonResponseCollider? GetResponseCollider(Vector2 groundPoint) => polygonResponseCollider
        .Find(collider => collider.FastCheckCollision(groundPoint) && PosInPolygon(groundPoint, collider.GetPolygon()));
}
