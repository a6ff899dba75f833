namespace Platform;

/// <summary>A smooth surface that passes near a sheet's heights on one tile. Its arrays are reused for all tiles.</summary>
sealed class SmoothSurface(SheetLevel level)
{
    /// <summary>
    /// Within a cell, the surface depends on four heights in each direction: the two at its corners and one more on either side.
    /// </summary>
    const int Across = 4;

    /// <summary>Number of heights in a row, including those around the tile.</summary>
    readonly int row = level.Size + Across - 1;

    readonly float[,] weights = WeightsFor(level.Parts);

    /// <summary>The sheet's heights at the corners of the tile's cells, and one more row around them.</summary>
    readonly float[] heights = new float[(level.Size + Across - 1) * (level.Size + Across - 1)];

    /// <summary>The heights of the surface within one cell.</summary>
    readonly float[] fineHeights = new float[(level.Parts + 1) * (level.Parts + 1)];

    /// <summary>Reads the heights of a sheet for the tile whose first cell has that column and row.</summary>
    /// <returns>False if no height is positive, so that the sheet can't cover any part of the tile.</returns>
    public bool Read(GroundSheet sheet, int left, int low)
    {
        bool any = false;
        for (int z = 0, i = 0; z < row; z++)
        {
            for (int x = 0; x < row; x++, i++)
            {
                heights[i] = sheet.Height((left + x - 1) * level.Step, (low + z - 1) * level.Step);
                any |= heights[i] > 0;
            }
        }

        return any;
    }

    /// <summary>The range of the sixteen heights around a cell. The surface never leaves it.</summary>
    public (float Least, float Most) RangeIn(int x, int z)
    {
        float min = float.MaxValue, max = float.MinValue;
        for (int b = 0; b < Across; b++)
        {
            for (int a = 0; a < Across; a++)
            {
                float height = heights[(z + b) * row + x + a];
                min = Math.Min(min, height);
                max = Math.Max(max, height);
            }
        }

        return (min, max);
    }

    /// <summary>The heights of the surface within a cell, row by row. Valid until the next call.</summary>
    public float[] HeightsIn(int x, int z)
    {
        for (int v = 0, i = 0; v <= level.Parts; v++)
        {
            for (int u = 0; u <= level.Parts; u++, i++)
            {
                float height = 0;
                for (int b = 0; b < Across; b++)
                {
                    int from = (z + b) * row + x;
                    float across = weights[u, 0] * heights[from] + weights[u, 1] * heights[from + 1]
                        + weights[u, 2] * heights[from + 2] + weights[u, 3] * heights[from + 3];
                    height += weights[v, b] * across;
                }

                fineHeights[i] = height;
            }
        }

        return fineHeights;
    }

    /// <summary>The weights of the cubic surface for each point that is sampled within a cell.</summary>
    static float[,] WeightsFor(int parts)
    {
        float[,] weights = new float[parts + 1, Across];
        for (int i = 0; i <= parts; i++)
        {
            float t = (float)i / parts, s = 1 - t;
            weights[i, 0] = s * s * s / 6;
            weights[i, 1] = (3 * t * t * t - 6 * t * t + 4) / 6;
            weights[i, 2] = (3 * s * s * s - 6 * s * s + 4) / 6;
            weights[i, 3] = t * t * t / 6;
        }

        return weights;
    }
}
