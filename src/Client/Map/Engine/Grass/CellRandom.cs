namespace Skeln.Map;

/// <summary>
/// Returns pseudo-random numbers from 0 to 1 that are always the same for a cell of the map. They determine which plants grow where.
/// </summary>
readonly struct CellRandom(int x, int y, int cellsInTile)
{
    // Changing any of these numbers would move plants.
    const int Seed = 3752256;
    const int MaxValue = 4194303;

    static readonly int[] masks =
    [
        1664787, 1607698, 2121976, 1707312, .. Enumerable.Range(4, 252).Select(key => (int)(PositionRandom.Chance(key, 0, 26) * MaxValue)),
    ];

    static readonly byte[] blocksI = [6, 12, 0, 11, 5, 15, 8, 1, 9, 17, 10, 3, 2, 16, 4, 14, 7, 13];
    static readonly byte[] blocksJ = [1, 8, 9, 14, 11, 5, 4, 15, 3, 10, 12, 17, 7, 16, 0, 2, 13, 6];

    static readonly byte[] blocksK =
    [
        26, 11, 6, 24, 32, 35, 19, 25, 13, 28, 4, 33, 9, 31, 37, 22, 0, 2, 39, 5, 10, 17, 15, 21, 14, 7, 29, 34, 36, 8, 12, 16, 38, 23, 30,
        3, 27, 1, 20, 18,
    ];

    static readonly byte[] blocksL =
    [
        13, 8, 14, 25, 1, 7, 30, 0, 31, 23, 36, 29, 4, 17, 35, 33, 21, 39, 15, 6, 3, 19, 26, 11, 12, 37, 2, 5, 34, 24, 32, 9, 22, 38, 18,
        10, 28, 27, 16, 20,
    ];

    // Combines the cell's position in its tile with the position of the tile.
    readonly int cell = Seed ^ blocksJ[x % cellsInTile] + blocksI[y % cellsInTile] * 2048
        + blocksK[x / cellsInTile] * 32 + blocksL[y / cellsInTile] * 65536;

    /// <summary>Returns false for tiles that are too far out, or have too many cells. Nothing grows there.</summary>
    public static bool IsSupported(int x, int y, int cellsInTile) =>
        x / cellsInTile < blocksK.Length && y / cellsInTile < blocksL.Length && cellsInTile <= blocksI.Length;

    public float Number(int key) => (cell ^ masks[key & 255]) / (float)MaxValue;
}
