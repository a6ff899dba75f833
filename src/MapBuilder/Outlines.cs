using System.Numerics;
using Clipper2Lib;
using Skeln.Map;

namespace MapBuilder;

/// <summary>The rims of a land as polygons: where the smooth surface through the heights of its grid crosses zero.</summary>
static class Outlines
{
    const int Side = LandSource.Side;

    /// <summary>A corner that lies nearer to the line between its neighbours is left out.</summary>
    const float Smoothing = .8f;

    /// <summary>Outer rims go counter-clockwise, those of lakes clockwise. None crosses another or itself.</summary>
    public static Paths64 Of(float[] heights)
    {
        var rims = Trace(heights);
        return Clipper.Union(Clipper.SimplifyPaths(rims, Utils.UpScale(Smoothing)), FillRule.EvenOdd);
    }

    static Paths64 Trace(float[] heights)
    {
        var next = StepsThroughCells(heights);
        var rims = new Paths64();
        while (next.Count > 0)
        {
            var rim = new Path64();
            int side = next.Keys.First();
            while (next.Remove(side, out int following))
            {
                rim.Add(Crossing(side));
                side = following;
            }

            rims.Add(rim);
        }

        return rims;

        Point64 Crossing(int side)
        {
            int from = side / 2;
            int to = side % 2 == 0 ? from + 1 : from + Side;
            float share = heights[from] / (heights[from] - heights[to]);
            var place = Vector2.Lerp(PlaceOf(from), PlaceOf(to), share);
            return new(Utils.UpScale(place.X), Utils.UpScale(place.Y));
        }

        static Vector2 PlaceOf(int corner) => new Vector2(corner % Side, corner / Side) * LandSource.Cell;
    }

    /// <summary>Each rim enters a cell through one side and leaves it through another, where the next cell goes on.</summary>
    static Dictionary<int, int> StepsThroughCells(float[] heights)
    {
        Dictionary<int, int> next = [];
        for (int z = 0; z < Side - 1; z++)
        {
            for (int x = 0; x < Side - 1; x++)
            {
                int corner = z * Side + x;
                int[] corners = [corner, corner + 1, corner + Side + 1, corner + Side];

                // A side has twice the number of its lower left corner, and one more if it leads up.
                int[] sides = [2 * corner, 2 * (corner + 1) + 1, 2 * (corner + Side), 2 * corner + 1];
                for (int entry = 0; entry < 4; entry++)
                {
                    bool leavesLand = IsLand(entry) && !IsLand(entry + 1);
                    if (!leavesLand) continue;

                    int exit = entry + 1;
                    while (IsLand(exit) || !IsLand(exit + 1)) exit++;
                    next[sides[entry]] = sides[exit % 4];
                }

                bool IsLand(int place) => heights[corners[place % 4]] > 0;
            }
        }

        return next;
    }
}
