namespace Logic;

/// <summary>Cells of a city's map, both ends included.</summary>
public readonly record struct CMRect(int X, int Y, int Width, int Height)
{
    public int XE => X + Width - 1;
    public int YE => Y + Height - 1;

    public static int DistanceSquare(int x1, int y1, int x2, int y2) => (x1 - x2) * (x1 - x2) + (y1 - y2) * (y1 - y2);

    public bool IsContained(int x, int y) => x >= X && x <= XE && y >= Y && y <= YE;

    public bool IsContained(CMRect other) => other.X >= X && other.Y >= Y && other.XE <= XE && other.YE <= YE;

    public bool IsInCollision(CMRect other) => other.XE >= X && XE >= other.X && other.YE >= Y && YE >= other.Y;

    public IEnumerable<(int X, int Y)> Cells
    {
        get
        {
            for (int x = X; x <= XE; x++)
            {
                for (int y = Y; y <= YE; y++)
                    yield return (x, y);
            }
        }
    }
}
