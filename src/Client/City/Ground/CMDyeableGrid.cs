namespace Logic;

/// <summary>A grid with a number for each cell.</summary>
public sealed class CMDyeableGrid(int width, int height)
{
    public const int InvaildGridType = -1;

    readonly int[] cells = [.. Enumerable.Repeat(InvaildGridType, width * height)];

    public int Width => width;
    public int Height => height;

    public bool CheckPoint(int x, int y) => (uint)x < (uint)width && (uint)y < (uint)height;

    public bool CheckRect(CMRect rect)
    {
        bool isEmpty = rect.Width <= 0 || rect.Height <= 0;
        return !isEmpty && CheckPoint(rect.X, rect.Y) && CheckPoint(rect.XE, rect.YE);
    }

    public int GetOneCell(int x, int y) => CheckPoint(x, y) ? cells[x * height + y] : InvaildGridType;

    public void DrawOneCell(int x, int y, int color) => cells[x * height + y] = color;

    /// <summary>Sets all cells of a rectangle. Does nothing and returns false if it is empty, or partly outside the grid.</summary>
    public bool DrawRect(CMRect rect, int color)
    {
        if (!CheckRect(rect)) return false;

        for (int x = rect.X; x <= rect.XE; x++) Array.Fill(cells, color, x * height + rect.Y, rect.Height);
        return true;
    }

    /// <summary>Sets all cells, column after column.</summary>
    public void Fill(IReadOnlyList<int> colors)
    {
        for (int index = 0; index < cells.Length; index++) cells[index] = colors[index];
    }
}
