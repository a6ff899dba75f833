namespace Skeln.Map.Nav;

using Skeln.Map.Geo;

/// <summary>
/// Shortens a path through a series of doors with the funnel algorithm. Seen from the current position, each door narrows the visible gap.
/// If the next door is completely outside that gap, the path bends at that side of it.
/// </summary>
static class Funnel
{
    /// <param name="doors">The last one is the end of the path.</param>
    public static List<Coord> FindWay(List<Edge> doors, Coord start, Coord end)
    {
        List<Coord> path = [start];
        int next = 0;
        var place = start;
        while (place != end && FindNextBend(doors, next, place) is { } bend)
        {
            place = bend.Place;
            next = bend.Door + 1;
            path.Add(place);
        }

        if (place != end) path.Add(end);
        return path;
    }

    /// <summary>Returns null if the end can be reached in a straight line.</summary>
    static Side? FindNextBend(List<Edge> doors, int first, Coord place)
    {
        Side? left = null, right = null;
        for (int i = first; i < doors.Count; i++)
        {
            var door = doors[i];
            var newLeft = new Side(place, door.Inflect0, i);
            var newRight = new Side(place, door.Inflect1, i);
            long turn = newLeft.Way.Cross(newRight.Way);
            bool isSeenFromItsLine = turn == 0 && !door.IsPoint;
            if (isSeenFromItsLine) continue;
            if (turn > 0) (newLeft, newRight) = (newRight, newLeft);

            if (left is not { } oldLeft || right is not { } oldRight)
            {
                left = newLeft;
                right = newRight;
                continue;
            }

            long leftToLeft = oldLeft.Way.Cross(newLeft.Way);
            long leftToRight = oldLeft.Way.Cross(newRight.Way);
            long rightToLeft = oldRight.Way.Cross(newLeft.Way);
            long rightToRight = oldRight.Way.Cross(newRight.Way);
            if (leftToLeft > 0 && leftToRight > 0) return oldLeft;
            if (rightToLeft < 0 && rightToRight < 0) return oldRight;

            if (leftToLeft <= 0 && rightToLeft >= 0) left = newLeft;
            if (leftToRight <= 0 && rightToRight >= 0) right = newRight;
        }

        return null;
    }

    /// <summary>One end of a door, seen from a position.</summary>
    readonly record struct Side(Coord From, Coord Place, int Door)
    {
        public Vector Way => Place - From;
    }
}
