namespace Platform;

/// <summary>
/// All points within a radius of a rotated box. Without a radius it is a box, without a size a sphere, with a length only a capsule.
/// </summary>
readonly record struct Shape(Vector3 Center, Quaternion Turn, Vector3 HalfSize, float Radius)
{
    public Bounds Bounds
    {
        get
        {
            var core = new Bounds(default, 2 * HalfSize).Transformed(Matrix4x4.CreateFromQuaternion(Turn));
            return new(Center, core.Size + new Vector3(2 * Radius));
        }
    }

    public static Shape Box(Transform place, Bounds local) =>
        new(place.ToWorld(local.Center), place.Rotation, Vector3.Abs(local.Size * place.WorldScale) / 2, 0);

    /// <summary>0 or negative for a point inside.</summary>
    public float DistanceTo(Vector3 point) => CoreDistance(InverseTurn(point - Center)) - Radius;

    /// <summary>The outward normal for a point on the surface.</summary>
    public Vector3 NormalAt(Vector3 point)
    {
        var own = InverseTurn(point - Center);
        var fromCore = own - Vector3.Clamp(own, -HalfSize, HalfSize);
        if (Radius == 0 || fromCore == default)
        {
            // Use the face whose plane is nearest.
            var depth = Vector3.Abs(own) - HalfSize;
            int axis = depth.X >= depth.Y && depth.X >= depth.Z ? 0 : depth.Y >= depth.Z ? 1 : 2;
            fromCore = Vector3.Zero.WithElement(axis, MathF.Sign(own[axis]));
        }

        return Vector3.Transform(fromCore, Turn).Unit;
    }

    public bool Overlaps(in Shape other) => Radius > 0 ? Reaches(other)
        : other.Radius > 0 ? other.Reaches(this)
        : BoxesOverlap(other);

    public float? Cast(Ray ray)
    {
        var origin = InverseTurn(ray.Origin - Center);
        var direction = InverseTurn(ray.Direction);
        if (CoreDistance(origin) <= Radius) return null;

        float distance = Radius > 0 ? IntersectCapsule(origin, direction) : IntersectBox(origin, direction);
        return float.IsFinite(distance) ? distance : null;
    }

    Vector3 InverseTurn(Vector3 vector) => Vector3.Transform(vector, Quaternion.Conjugate(Turn));
    Vector3 Axis(int index) => Vector3.Transform(Vector3.Zero.WithElement(index, 1), Turn);
    float CoreDistance(Vector3 own) => Vector3.Max(Vector3.Abs(own) - HalfSize, Vector3.Zero).Length();

    /// <summary>
    /// Whether this sphere or capsule overlaps another shape. Along its centre line, the distance to the other shape has a single minimum,
    /// which is found by a ternary search.
    /// </summary>
    bool Reaches(in Shape other)
    {
        var arm = Vector3.Transform(HalfSize, Turn);
        var from = Center - arm;
        var to = Center + arm;
        for (int round = 0; round < 24 && from != to; round++)
        {
            var third = (to - from) / 3;
            if (other.DistanceTo(from + third) < other.DistanceTo(to - third))
                to -= third;
            else
                from += third;
        }

        return other.DistanceTo(from) <= Radius;
    }

    /// <summary>
    /// Two boxes are separate only if there is a gap along an axis of one of them, or along the cross product of two of their axes.
    /// </summary>
    bool BoxesOverlap(in Shape other)
    {
        for (int i = 0; i < 3; i++)
        {
            if (GapAlong(Axis(i), other) || GapAlong(other.Axis(i), other)) return false;

            for (int j = 0; j < 3; j++)
                if (GapAlong(Vector3.Cross(Axis(i), other.Axis(j)).Unit, other)) return false;
        }

        return true;
    }

    bool GapAlong(Vector3 line, in Shape other) =>
        Math.Abs(Vector3.Dot(other.Center - Center, line)) > ReachAlong(line) + other.ReachAlong(line);

    float ReachAlong(Vector3 line) => Vector3.Dot(Vector3.Abs(InverseTurn(line)), HalfSize);

    float IntersectBox(Vector3 origin, Vector3 direction)
    {
        float enter = 0, leave = float.PositiveInfinity;
        for (int axis = 0; axis < 3; axis++)
        {
            if (direction[axis] == 0)
            {
                if (Math.Abs(origin[axis]) > HalfSize[axis]) return float.PositiveInfinity;
                continue;
            }

            float a = (-HalfSize[axis] - origin[axis]) / direction[axis];
            float b = (HalfSize[axis] - origin[axis]) / direction[axis];
            enter = Math.Max(enter, Math.Min(a, b));
            leave = Math.Min(leave, Math.Max(a, b));
        }

        return enter <= leave ? enter : float.PositiveInfinity;
    }

    float IntersectCapsule(Vector3 origin, Vector3 direction)
    {
        float ends = Math.Min(IntersectRound(origin - HalfSize, direction), IntersectRound(origin + HalfSize, direction));

        // Projected along its axis, the shaft is a circle.
        var axis = HalfSize.Unit;
        float shaft = IntersectRound(origin - axis * Vector3.Dot(origin, axis), direction - axis * Vector3.Dot(direction, axis));
        return Math.Abs(Vector3.Dot(origin + direction * shaft, axis)) <= HalfSize.Length() ? Math.Min(shaft, ends) : ends;
    }

    /// <summary>Distance along the ray to a sphere around the origin; infinite if it misses.</summary>
    float IntersectRound(Vector3 origin, Vector3 direction)
    {
        float stretch = direction.LengthSquared();
        float closest = -Vector3.Dot(origin, direction) / stretch;
        float gap = (origin + direction * closest).LengthSquared();
        float distance = closest - MathF.Sqrt((Radius * Radius - gap) / stretch);
        return distance >= 0 ? distance : float.PositiveInfinity;
    }
}
