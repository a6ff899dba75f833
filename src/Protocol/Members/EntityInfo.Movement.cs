namespace cspb;

// Vectors are in world units, times in milliseconds.
public partial class EntityInfo
{
    /// <summary>Its position at rest. While it is moving, use <see cref="PositionAt"/>.</summary>
    public Vector3 Position => RawPosition.WorldPosition;

    public Coord RawPosition => position.position;
    public bool IsMoving => position?.move != null;
    public bool IsFollowing => position?.move?.IsFollowing == true;
    public Vector3 MoveStartPosition => IsMoving ? position.move.startCoord.WorldPosition : Position;

    /// <summary>Duration of the whole move.</summary>
    public long MoveDuration => (long)Legs().Aggregate(0f, (sum, leg) => sum + leg.Seconds * 1000);

    public long GetPathStartTime() => position.move.startTime;

    /// <summary>The position in steps of whole seconds: the start before the move, and the position at rest after it.</summary>
    public Vector3 PositionAt(long now) => IsMoving ? PositionAfter(now / 1000 - GetPathStartTime() / 1000, out _) : Position;

    /// <summary>
    /// Like <see cref="PositionAt"/>, but continuous. The direction is that of the current leg, and zero after the arrival.
    /// </summary>
    public Vector3 ExactPositionAt(long now, out Vector3 direction)
    {
        direction = default;
        return IsMoving ? PositionAfter((now - GetPathStartTime()) / 1000f, out direction) : Position;
    }

    /// <summary>
    /// The points of the path and when each is reached, with every leg rounded down to whole seconds. Both are null if it isn't moving.
    /// </summary>
    public List<Vector3>? GetMovePointsAndTimes(out List<long>? times)
    {
        times = IsMoving ? [GetPathStartTime()] : null;
        if (times == null) return null;

        foreach (var leg in Legs()) times.Add(times[^1] + (long)leg.Seconds * 1000);
        return Points();
    }

    /// <summary>
    /// Returns the points of the path, or none if it isn't moving. Adds the time from the start to the end of each leg to the list.
    /// </summary>
    public List<Vector3> GetMovingPath(List<float> timeCosts)
    {
        if (!IsMoving) return [];

        float sum = 0;
        foreach (var leg in Legs())
        {
            sum += leg.Seconds * 1000;
            timeCosts.Add(sum);
        }

        return Points();
    }

    Vector3 PositionAfter(float seconds, out Vector3 direction)
    {
        float sinceLegBegan = Math.Max(0, seconds);
        var from = MoveStartPosition;
        foreach (var (to, duration) in Legs())
        {
            if (sinceLegBegan < duration)
            {
                direction = to - from;
                return Vector3.Lerp(from, to, sinceLegBegan / duration);
            }

            sinceLegBegan -= duration;
            from = to;
        }

        direction = default;
        return Position;
    }

    List<Vector3> Points() => [MoveStartPosition, .. Legs().Select(leg => leg.To)];

    IEnumerable<(Vector3 To, float Seconds)> Legs()
    {
        if (!IsMoving) yield break;

        var from = MoveStartPosition;
        foreach (var leg in position.move.path)
        {
            var to = leg.endCoord.WorldPosition;
            yield return (to, Seconds(from, to, leg));
            from = to;
        }
    }

    /// <summary>A leg without speed takes about thirty years: practically forever, but still small enough to be added up.</summary>
    static float Seconds(Vector3 from, Vector3 to, Path leg) => from == to ? 0 : Math.Min(Vector3.Distance(from, to) / leg.speed, 1e9f);
}
