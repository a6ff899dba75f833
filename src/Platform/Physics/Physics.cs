namespace Platform;

/// <summary>Rays use the current positions, layers and flags. They hit colliders, including triggers, only where they enter them.</summary>
public static class Physics
{
    const double StepTime = .1;

    static readonly List<(Collider Collider, Shape Shape, Bounds Bounds)> placed = [];
    static readonly List<(Collider Own, Collider Other, Callback Callback)> news = [];
    static readonly List<Collider> touched = [];
    static long steps;

    /// <summary>All running colliders.</summary>
    internal static List<Collider> Colliders { get; } = [];

    public static bool Cast(Ray ray, out Hit hit, float distance = float.PositiveInfinity, int mask = -1)
    {
        Hit? nearest = null;
        foreach (var collider in Colliders)
        {
            if (HitOn(collider, ray, distance, mask) is not { } found) continue;

            bool isNearest = nearest is not { } other || found.Distance < other.Distance;
            if (isNearest) nearest = found;
        }

        hit = nearest.GetValueOrDefault();
        return nearest != null;
    }

    /// <summary>Fills the list with all hits, the nearest first.</summary>
    public static void CastAll(Ray ray, List<Hit> into, float distance = float.PositiveInfinity, int mask = -1)
    {
        into.Clear();
        foreach (var collider in Colliders)
            if (HitOn(collider, ray, distance, mask) is { } found) into.Add(found);

        into.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
    }

    /// <summary>Whether a sphere at that position would touch a collider.</summary>
    public static bool Touches(Vector3 center, float radius, int mask = -1)
    {
        foreach (var collider in Colliders)
            if (IsIn(mask, collider) && collider.Reaches(center, radius)) return true;

        return false;
    }

    /// <summary>
    /// Checks for contacts every tenth of a second of game time. After a long frame, one check is enough, as nothing moves between frames.
    /// </summary>
    internal static void Step()
    {
        if (!Clock.HasReached((steps + 1) * StepTime)) return;

        steps = Math.Max(steps + 1, (long)(Clock.ExactTime / StepTime));
        placed.Clear();
        foreach (var collider in Colliders)
        {
            if (!collider.SceneObject.HasCallback(Callback.TriggerEnter | Callback.TriggerExit)) continue;

            if (placed.Count == 0) PlaceAll();
            FindContacts(collider);
        }

        // Called last, since the callbacks may move and hide objects.
        foreach (var (own, other, callback) in news)
            if (own.IsRunning && other.IsRunning) own.SceneObject.Notify(callback, other);
        news.Clear();
    }

    internal static void Reset() => steps = 0;

    static bool IsIn(int mask, Collider collider) => (mask >> collider.SceneObject.Layer & 1) != 0;

    static Hit? HitOn(Collider collider, Ray ray, float maxDistance, int mask) =>
        IsIn(mask, collider) && collider.Cast(ray) is { } distance && distance <= maxDistance
            ? new(collider, ray.At(distance), distance)
            : null;

    /// <summary>Computes the positions of all colliders once per step.</summary>
    static void PlaceAll()
    {
        foreach (var collider in Colliders) placed.Add((collider, collider.Shape, collider.Bounds));
    }

    static void FindContacts(Collider own)
    {
        var shape = own.Shape;
        var bounds = own.Bounds;
        touched.Clear();
        foreach (var other in placed)
        {
            bool counts = (own.Trigger || other.Collider.Trigger) && own.SceneObject != other.Collider.SceneObject;
            if (counts && bounds.Overlaps(other.Bounds) && shape.Overlaps(other.Shape))
                touched.Add(other.Collider);
        }

        foreach (var other in own.Touching)
            if (!touched.Contains(other)) news.Add((own, other, Callback.TriggerExit));
        foreach (var other in touched)
            if (!own.Touching.Contains(other)) news.Add((own, other, Callback.TriggerEnter));

        own.Touching.Clear();
        own.Touching.AddRange(touched);
    }
}

public readonly record struct Hit(Collider Collider, Vector3 Point, float Distance)
{
    /// <summary>The object to which the collider belongs.</summary>
    public SceneObject SceneObject => Collider.SceneObject;

    /// <summary>The outward unit normal at the point.</summary>
    public Vector3 Normal => Collider.NormalAt(Point);
}
