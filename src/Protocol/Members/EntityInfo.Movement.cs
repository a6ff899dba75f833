namespace cspb;

// Positions are in world units, times in server milliseconds.
public partial class EntityInfo
{
    /// <summary>Where it rests. While it moves, that is not where it is.</summary>
    public Vector3 Position => RawPosition.WorldPosition;

    public Coord RawPosition => position.position;
    public bool IsMoving => position?.move != null;
    public bool IsFollowing => position?.move?.IsFollowing == true;
    public Vector3 MoveStartPosition => IsMoving ? position.move.startCoord.WorldPosition : Position;

    /// <summary>How long the whole move takes.</summary>
    public long MoveDuration => (long)Legs().Aggregate(0f, (sum, leg) => sum + leg.Seconds * 1000);

    public long GetPathStartTime() => position.move.startTime;

    /// <summary>The place advances in whole seconds. Before the move it is the start; after it, where the thing rests.</summary>
    public Vector3 PositionAt(long now) => IsMoving ? PlaceAfter(now / 1000 - GetPathStartTime() / 1000, out _) : Position;

    /// <summary>
    /// As <see cref="PositionAt"/>, but between the seconds too. The direction is that of the way, and zero once it has arrived.
    /// </summary>
    public Vector3 PlaceOnTheWay(long now, out Vector3 direction)
    {
        direction = default;
        return IsMoving ? PlaceAfter((now - GetPathStartTime()) / 1000f, out direction) : Position;
    }

    /// <summary>
    /// The path's points and when each is reached, every leg rounded down to whole seconds. Both null when it doesn't move.
    /// </summary>
    public List<Vector3>? GetMovePointsAndTimes(out List<long>? times)
    {
        times = IsMoving ? [GetPathStartTime()] : null;
        if (times == null) return null;

        foreach (var leg in Legs()) times.Add(times[^1] + (long)leg.Seconds * 1000);
        return Points();
    }

    /// <summary>The path's points; none when it doesn't move. For each leg it appends the time from the start to the leg's end.</summary>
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

    Vector3 PlaceAfter(float seconds, out Vector3 direction)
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

    /// <summary>A leg without speed lasts some thirty years: for ever, but a number that sums still hold.</summary>
    static float Seconds(Vector3 from, Vector3 to, Path leg) => from == to ? 0 : Math.Min(Vector3.Distance(from, to) / leg.speed, 1e9f);
}
