using Clipper2Lib;
using Skeln.Map;

namespace MapBuilder;

/// <summary>Calculates the outlines of an area as polygons. They follow the zero crossings of the interpolated grid values.</summary>
static class Outlines
{
    const int Side = LandSource.Side;

    /// <summary>In units. Corners closer than this to the line between their neighbours are removed.</summary>
    const float SimplifyTolerance = .8f;

    /// <summary>Outer rims go counter-clockwise, those of holes clockwise. None crosses another or itself.</summary>
    public static Paths64 Of(float[] heights)
    {
        var rims = Trace(heights);
        return Clipper.Union(Clipper.SimplifyPaths(rims, Utils.UpScale(SimplifyTolerance)), FillRule.EvenOdd);
    }

    static Paths64 Trace(float[] heights)
    {
        var next = StepsThroughCells(heights);
        var rims = new Paths64();
        while (next.Count > 0)
        {
            var rim = new Path64();
            var edge = next.Keys.First();
            while (next.Remove(edge, out var following))
            {
                rim.Add(Crossing(edge));
                edge = following;
            }

            rims.Add(rim);
        }

        return rims;

        Point64 Crossing((int From, int To) edge)
        {
            float share = heights[edge.From] / (heights[edge.From] - heights[edge.To]);
            var place = Vector2.Lerp(PositionOf(edge.From), PositionOf(edge.To), share);
            return new(Utils.UpScale(place.X), Utils.UpScale(place.Y));
        }

        static Vector2 PositionOf(int corner) => new Vector2(corner % Side, corner / Side) * LandSource.Cell;
    }

    /// <summary>
    /// Each outline enters a cell through one edge and leaves it through another, which leads to the next cell. Edges are stored with their
    /// lower or left corner first.
    /// </summary>
    static Dictionary<(int From, int To), (int From, int To)> StepsThroughCells(float[] heights)
    {
        Dictionary<(int From, int To), (int From, int To)> next = [];
        for (int z = 0; z < Side - 1; z++)
        {
            for (int x = 0; x < Side - 1; x++)
            {
                int left = z * Side + x, right = left + 1, upperLeft = left + Side, upperRight = right + Side;
                int[] corners = [left, right, upperRight, upperLeft];
                (int From, int To)[] edges = [(left, right), (right, upperRight), (upperLeft, upperRight), (left, upperLeft)];
                for (int entry = 0; entry < 4; entry++)
                {
                    bool leavesLand = IsLand(entry) && !IsLand(entry + 1);
                    if (!leavesLand) continue;

                    int exit = entry + 1;
                    while (IsLand(exit) || !IsLand(exit + 1)) exit++;
                    next[edges[entry]] = edges[exit % 4];
                }

                bool IsLand(int place) => heights[corners[place % 4]] > 0;
            }
        }

        return next;
    }
}
