namespace Skeln.Map;

/// <summary>A rectangle of cells in a grid, including its last column and row. A foreach loop visits the cells row by row.</summary>
public record struct Rect2D(int minX, int minY, int maxX, int maxY)
{
    /// <summary>Adding a rectangle to this one results in that rectangle.</summary>
    public static readonly Rect2D empty = new(int.MaxValue, int.MaxValue, int.MinValue, int.MinValue);

    public readonly int width => maxX - minX + 1;
    public readonly int height => maxY - minY + 1;
    public readonly Vector3 center => new((minX + maxX) * .5f, 0, (minY + maxY) * .5f);

    /// <summary>All cells of a grid.</summary>
    public static Rect2D Grid(int columns, int rows) => new(0, 0, columns - 1, rows - 1);

    public static bool Intersect(Rect2D a, Rect2D b) => a.Intersect(b.minX, b.minY, b.maxX, b.maxY);

    public readonly bool IsEmpty() => maxX < minX || maxY < minY;
    public readonly bool Contains(int x, int y) => x >= minX && x <= maxX && y >= minY && y <= maxY;

    public readonly bool Intersect(int otherMinX, int otherMinY, int otherMaxX, int otherMaxY) =>
        minX <= otherMaxX && minY <= otherMaxY && otherMinX <= maxX && otherMinY <= maxY;

    /// <summary>
    /// Returns the parts that two overlapping rectangles of the same size don't share, as strips. Those of the left rectangle come first,
    /// then those of the other. Some may be empty.
    /// </summary>
    public static void GetDifference(Rect2D a, Rect2D b, out Rect2D[] rects)
    {
        var (left, right) = a.minX < b.minX ? (a, b) : (b, a);
        bool leftIsLower = left.minY < right.minY;

        // In the shared columns, each rectangle has some rows that the other one doesn't.
        var (leftLow, leftHigh) = leftIsLower ? (left.minY, right.minY - 1) : (right.maxY + 1, left.maxY);
        var (rightLow, rightHigh) = leftIsLower ? (left.maxY + 1, right.maxY) : (right.minY, left.minY - 1);
        rects =
        [
            new(left.minX, left.minY, right.minX - 1, left.maxY),
            new(right.minX, leftLow, left.maxX, leftHigh),
            new(right.minX, rightLow, left.maxX, rightHigh),
            new(left.maxX + 1, right.minY, right.maxX, right.maxY),
        ];
    }

    public readonly Rect2D GetIntersection(Rect2D other) => new(
        Math.Max(minX, other.minX), Math.Max(minY, other.minY), Math.Min(maxX, other.maxX), Math.Min(maxY, other.maxY));

    public void Add(Rect2D other) => this = new(
        Math.Min(minX, other.minX), Math.Min(minY, other.minY), Math.Max(maxX, other.maxX), Math.Max(maxY, other.maxY));

    public void Add(int x, int y) => Add(new(x, y, x, y));

    /// <summary>Fills the list with the numbers of the cells, without duplicates and without 0.</summary>
    public readonly void GetNumbers(Func<int, int, int> numberOf, List<int> numbers)
    {
        numbers.Clear();
        foreach (var (x, y) in this)
        {
            int number = numberOf(x, y);
            if (number != 0 && !numbers.Contains(number)) numbers.Add(number);
        }
    }

    public override readonly string ToString() => $"{minX}, {minY}, {maxX}, {maxY}";

    public readonly CellEnumerator GetEnumerator() => new(this);

    /// <summary>A struct, because many of these loops run while the camera moves and mustn't allocate.</summary>
    public struct CellEnumerator(Rect2D cells)
    {
        int x = cells.minX - 1;
        int y = cells.minY;

        public readonly Vector2Int Current => new(x, y);

        public bool MoveNext()
        {
            x++;
            if (x > cells.maxX)
            {
                x = cells.minX;
                y++;
            }

            return x <= cells.maxX && y <= cells.maxY;
        }
    }
}

/// <summary>Finds the cells that leave a moving rectangle and those that enter it, as a few rectangles each.</summary>
public static class RectDifference
{
    /// <summary>Clears both lists first.</summary>
    public static void Calculate(Rect2D oldRect, Rect2D newRect, List<Rect2D> visibleGrids, List<Rect2D> invisibleGrids)
    {
        visibleGrids.Clear();
        invisibleGrids.Clear();
        CalculateDifference(oldRect, newRect, invisibleGrids);
        CalculateDifference(newRect, oldRect, visibleGrids);
    }

    /// <summary>
    /// Adds the cells of a that aren't in b: first the columns to the left of b, from bottom to top, then the cells above, to the right and
    /// below.
    /// </summary>
    public static void CalculateDifference(Rect2D a, Rect2D b, List<Rect2D> results)
    {
        const int Far = 1_000_000;
        ReadOnlySpan<Rect2D> around =
        [
            new(-Far, -Far, b.minX - 1, b.minY - 1),
            new(-Far, b.minY, b.minX - 1, b.maxY),
            new(-Far, b.maxY + 1, b.minX - 1, Far),
            new(b.minX, b.maxY + 1, b.maxX, Far),
            new(b.maxX + 1, b.maxY + 1, Far, Far),
            new(b.maxX + 1, b.minY, Far, b.maxY),
            new(b.maxX + 1, -Far, Far, b.minY - 1),
            new(b.minX, -Far, b.maxX, b.minY - 1),
        ];
        foreach (var side in around)
        {
            var shared = a.GetIntersection(side);
            if (!shared.IsEmpty()) results.Add(shared);
        }
    }
}

/// <summary>A helper for views whose cells are stored in a square texture that wraps around. The game has none.</summary>
public static class WrapRect
{
    /// <summary>
    /// Returns the parts of the texture with the cells that leave the view. They are only exact for strips inside the texture, or directly
    /// beyond its edge. The last entry contains the cells that stay, in map coordinates.
    /// </summary>
    public static List<Rect2D> Calculate(Rect2D oldRect, Rect2D newRect, int textureResolution)
    {
        List<Rect2D> leaving = [];
        RectDifference.CalculateDifference(oldRect, newRect, leaving);
        return [.. leaving.Select(WrapStrip), oldRect.GetIntersection(newRect)];

        Rect2D WrapStrip(Rect2D strip)
        {
            var (minX, maxX) = Wrap(strip.minX, strip.maxX);
            var (minY, maxY) = Wrap(strip.minY, strip.maxY);
            return new(minX, minY, maxX, maxY);
        }

        (int, int) Wrap(int first, int last)
        {
            if (first < 0) return (first + textureResolution, textureResolution - 1);
            return last >= textureResolution ? (0, last - textureResolution) : (first, last);
        }
    }
}
