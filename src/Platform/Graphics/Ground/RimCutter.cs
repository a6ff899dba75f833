using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Cuts a sheet along its rims within one cell. The rims are simplified, except for their points on the cell's sides, so that neighbouring
/// cells match. The unit of length is the distance between two heights.
/// </summary>
sealed class RimCutter(int parts)
{
    /// <summary>Number of heights in a row.</summary>
    readonly int row = parts + 1;

    /// <summary>Number of steps around the cell.</summary>
    readonly int around = 4 * parts;

    /// <summary>
    /// For each point where a rim crosses the grid, the next one along the rim, with the sheet on the left. -1 if there is none.
    /// </summary>
    readonly int[] next = new int[2 * (parts + 1) * (parts + 1)];

    readonly List<Vector2> corners = [];
    readonly List<int> triangles = [];
    readonly List<(int From, int To)> rims = [];

    // Only used during a cut.
    readonly List<Vector2> way = [];
    readonly EarClipper ears = new();
    float[] heights = [];
    float grain;

    public ReadOnlySpan<Vector2> Corners => CollectionsMarshal.AsSpan(corners);
    public ReadOnlySpan<int> Triangles => CollectionsMarshal.AsSpan(triangles);

    /// <summary>Segments of the rims, each given by two corners. Those of one rim follow each other.</summary>
    public ReadOnlySpan<(int From, int To)> Rims => CollectionsMarshal.AsSpan(rims);

    /// <param name="within">The heights in the cell, row by row.</param>
    /// <param name="tolerance">Maximum deviation of a rim from its true line.</param>
    /// <returns>False if there is no rim in the cell.</returns>
    public bool Cut(float[] within, float tolerance)
    {
        heights = within;
        grain = tolerance;
        corners.Clear();
        triangles.Clear();
        rims.Clear();
        if (!FindRims()) return false;

        for (int side = 0; side < around; side++)
            if (Leaves(side) && next[CrossingAt(side)] >= 0) CutPiece(side);

        for (int crossing = 0; crossing < next.Length; crossing++)
            if (next[crossing] >= 0) CutIsland(crossing);

        return true;
    }

    bool FindRims()
    {
        Array.Fill(next, -1);
        bool any = false;
        for (int z = 0; z < parts; z++)
        {
            for (int x = 0; x < parts; x++)
            {
                int a = z * row + x, b = a + 1, c = b + row, d = a + row;
                any |= FindRimsIn([a, b, c, d, a, b, c, d]);
            }
        }

        return any;
    }

    /// <summary>Links the crossings on one square of the grid: each side where the sheet ends to the next one where it begins.</summary>
    /// <param name="points">The corners of the square, counter-clockwise and listed twice, so that the next side can always be found
    /// ahead.</param>
    bool FindRimsIn(ReadOnlySpan<int> points)
    {
        bool any = false;
        for (int end = 0; end < 4; end++)
        {
            if (!Leaves(points[end], points[end + 1])) continue;

            int start = end + 1;
            while (!Leaves(points[start + 1], points[start])) start++;
            next[Crossing(points[end], points[end + 1])] = Crossing(points[start], points[start + 1]);
            any = true;
        }

        return any;
    }

    /// <summary>
    /// Cuts a piece whose outline follows a rim to the cell's border, then the border to the next rim, until it is back at the start.
    /// </summary>
    /// <param name="start">Where the first rim begins, as a step along the cell's sides.</param>
    void CutPiece(int start)
    {
        int first = corners.Count, side = start;
        do
        {
            int end = Follow(CrossingAt(side));
            AddRim(isClosed: false);
            while (CrossingAt(side) != end) side = (side + 1) % around;
            do
            {
                side = (side + 1) % around;
                if (side % parts == 0) corners.Add(PositionOf(PointAt(side)));
            }
            while (!Leaves(side));
        }
        while (side != start);

        ears.Fill(Corners, first, triangles);
    }

    /// <summary>Cuts along a closed rim inside the cell, which surrounds a piece or a hole.</summary>
    void CutIsland(int crossing)
    {
        int first = corners.Count;
        Follow(crossing);
        bool isHole = PathArea() < 0;

        // A hole is left out if another rim of the cell has already been cut.
        if (isHole && first > 0) return;

        if (isHole) SurroundHole();
        AddRim(isClosed: true);
        if (isHole) corners.Add(way[0]);
        ears.Fill(Corners, first, triangles);
    }

    float PathArea()
    {
        float area = 0;
        for (int i = 1; i < way.Count; i++) area += way[i - 1].X * way[i].Y - way[i].X * way[i - 1].Y;
        return area / 2;
    }

    /// <summary>
    /// Adds the cell's outline, which continues from its first corner to the nearest point of the hole. Nothing of the hole is in between.
    /// </summary>
    void SurroundHole()
    {
        for (int side = 0; side <= around; side += parts) corners.Add(PositionOf(PointAt(side)));

        int nearest = 0;
        for (int i = 1; i < way.Count; i++)
            if (way[i].X + way[i].Y < way[nearest].X + way[nearest].Y) nearest = i;

        // Rotates the closed rim so that it starts and ends at the nearest point.
        for (int i = 1; i <= nearest; i++) way.Add(way[i]);
        way.RemoveRange(0, nearest);
    }

    /// <summary>Fills <see cref="way"/> with all crossings of the rim that begins there.</summary>
    /// <returns>The last crossing.</returns>
    int Follow(int crossing)
    {
        way.Clear();
        way.Add(PositionOfCrossing(crossing));
        for (int following = next[crossing]; following >= 0; following = next[crossing])
        {
            next[crossing] = -1;
            crossing = following;
            way.Add(PositionOfCrossing(crossing));
        }

        return crossing;
    }

    void AddRim(bool isClosed)
    {
        int first = corners.Count;
        corners.Add(way[0]);
        AddBetween(0, way.Count - 1);
        if (!isClosed) corners.Add(way[^1]);
        for (int i = first + 1; i < corners.Count; i++) rims.Add((i - 1, i));
        if (isClosed) rims.Add((corners.Count - 1, first));
    }

    /// <summary>Adds only those points between the two that are needed to stay within the tolerance.</summary>
    void AddBetween(int from, int to)
    {
        var line = way[to] - way[from];
        float length = line.Length(), maxDistance = grain;
        int farthest = -1;
        for (int i = from + 1; i < to; i++)
        {
            var aside = way[i] - way[from];
            float distance = length > .01f ? MathF.Abs(line.X * aside.Y - line.Y * aside.X) / length : aside.Length();
            if (distance <= maxDistance) continue;

            maxDistance = distance;
            farthest = i;
        }

        if (farthest < 0) return;

        AddBetween(from, farthest);
        corners.Add(way[farthest]);
        AddBetween(farthest, to);
    }

    /// <summary>Whether the sheet ends between these two grid points.</summary>
    bool Leaves(int from, int to) => heights[from] > 0 && heights[to] <= 0;

    bool Leaves(int side) => Leaves(PointAt(side), PointAt(side + 1));
    int CrossingAt(int side) => Crossing(PointAt(side), PointAt(side + 1));

    /// <summary>The grid points along the cell's sides, counter-clockwise.</summary>
    int PointAt(int side)
    {
        int along = side % parts;
        return (side / parts % 4) switch
        {
            0 => along,
            1 => along * row + parts,
            2 => row * row - 1 - along,
            _ => (parts - along) * row,
        };
    }

    /// <summary>
    /// The index of a crossing: first those within a row, then those between rows, each identified by its lower grid point.
    /// </summary>
    int Crossing(int from, int to)
    {
        int low = Math.Min(from, to);
        return Math.Max(from, to) == low + 1 ? low : row * row + low;
    }

    Vector2 PositionOf(int point) => new(point % row, point / row);

    /// <summary>Always computed from the lower grid point, so that both cells at a side get exactly the same position.</summary>
    Vector2 PositionOfCrossing(int crossing)
    {
        bool isInRow = crossing < row * row;
        int low = crossing % (row * row);
        int high = low + (isInRow ? 1 : row);
        float share = heights[low] / (heights[low] - heights[high]);
        return PositionOf(low) + (isInRow ? new Vector2(share, 0) : new(0, share));
    }
}
