using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Cuts tiles out of a pile, one after the other, on any thread. A sheet's rim is where the smooth surface through its heights crosses
/// zero, so any two tiles fit, at every level of distance. Corners carry a shift in pixels in place of a spot on a picture: the shader adds
/// edge, lip, shade and the soft last pixel in the same width at every height of the camera.
/// </summary>
sealed class SheetCutter
{
    /// <summary>The smooth surface looks at one corner more on each side of a cell.</summary>
    const int Around = 3;

    GroundPile? pile;
    GroundSheet[] sheets = [];
    SheetLevel level;
    float cell;
    float[,] weights = new float[0, 0];

    // Kept from tile to tile and from pile to pile, since a tile's corners are large enough to bring the slowest kind of garbage
    // collection.
    readonly List<Vertex> corners = [];
    readonly List<int> triangles = [];

    /// <summary>The faces of one sheet that end at a rim.</summary>
    readonly List<int> rimmed = [];

    readonly List<(int From, int To)> rims = [];
    RimCutter rimCutter = new(1);
    Run[] runs = [];
    bool[] hidden = [];

    /// <summary>The sheet's heights at the corners of the tile's cells.</summary>
    float[] heights = [];

    /// <summary>The heights of the smooth surface within one cell.</summary>
    float[] fineHeights = [];

    public ReadOnlySpan<Vertex> Corners => CollectionsMarshal.AsSpan(corners);
    public ReadOnlySpan<int> Triangles => CollectionsMarshal.AsSpan(triangles);

    /// <summary>One for each sheet.</summary>
    public ReadOnlySpan<Run> Runs => runs;

    int Row => level.Size + Around;

    /// <summary>Cuts the pile's tile in that column and row, which can be read from here until the next one is cut.</summary>
    public void Cut(GroundPile from, int column, int line)
    {
        if (pile != from) TurnTo(from);
        corners.Clear();
        triangles.Clear();
        Array.Clear(hidden);

        // The highest sheet comes first, since a cell that it fills hides all below it.
        for (int sheet = sheets.Length - 1; sheet >= 0; sheet--)
        {
            int first = triangles.Count;
            if (ReadHeights(sheets[sheet], column * level.Size, line * level.Size))
                CutSheet(sheets[sheet], column * level.Size, line * level.Size);
            runs[sheet] = new(first, triangles.Count - first);
        }
    }

    void TurnTo(GroundPile next)
    {
        pile = next;
        sheets = next.Sheets;
        level = next.Level;
        cell = level.Step * GroundSheet.Cell;
        weights = Weights(level.Parts);
        rimCutter = new(level.Parts);
        runs = new Run[sheets.Length];
        hidden = new bool[level.Size * level.Size];
        heights = new float[Row * Row];
        fineHeights = new float[(level.Parts + 1) * (level.Parts + 1)];
    }

    /// <returns>Whether the sheet lies there at all.</returns>
    bool ReadHeights(GroundSheet sheet, int left, int low)
    {
        bool any = false;
        for (int z = 0, i = 0; z < Row; z++)
        {
            for (int x = 0; x < Row; x++, i++)
            {
                heights[i] = sheet.Height((left + x - 1) * level.Step, (low + z - 1) * level.Step);
                any |= heights[i] > 0;
            }
        }

        return any;
    }

    void CutSheet(GroundSheet sheet, int left, int low)
    {
        rimmed.Clear();
        rims.Clear();
        for (int z = 0; z < level.Size; z++) CutRow(sheet, left, low, z);
        if (rims.Count == 0) return;

        // What hangs from the rims is drawn under the faces that end there, the soft last pixel over them.
        Hang(sheet);
        triangles.AddRange(rimmed);
        Soften(sheet.Face);
    }

    /// <summary>Joins the cells that are full to long pieces.</summary>
    void CutRow(GroundSheet sheet, int left, int low, int z)
    {
        int open = -1;
        for (int x = 0; x <= level.Size; x++)
        {
            bool isSeen = x < level.Size && !hidden[z * level.Size + x];
            var cover = isSeen ? Look(x, z) : Cover.None;
            if (cover == Cover.Part) AddCell(new Vector2(left + x, low + z) * cell, sheet.Face);

            if (cover == Cover.Full)
            {
                hidden[z * level.Size + x] = true;
                if (open < 0) open = x;
            }
            else if (open >= 0)
            {
                Fill(new Vector2(left + open, low + z) * cell, new Vector2(left + x, low + z + 1) * cell, sheet.Face);
                open = -1;
            }
        }
    }

    /// <summary>How much of a cell the sheet covers. A part of it is then cut.</summary>
    Cover Look(int x, int z)
    {
        var (least, most) = HeightsAround(x, z);
        if (least > 0) return Cover.Full;
        if (most <= 0) return Cover.None;

        Refine(x, z);
        if (rimCutter.Cut(fineHeights, level.Grain * level.Parts / cell)) return Cover.Part;

        return fineHeights[0] > 0 ? Cover.Full : Cover.None;
    }

    /// <summary>The smooth surface never leaves the range of the sixteen heights around a cell.</summary>
    (float Least, float Most) HeightsAround(int x, int z)
    {
        float least = float.MaxValue, most = float.MinValue;
        for (int b = 0; b <= Around; b++)
        {
            for (int a = 0; a <= Around; a++)
            {
                float height = heights[(z + b) * Row + x + a];
                least = Math.Min(least, height);
                most = Math.Max(most, height);
            }
        }

        return (least, most);
    }

    /// <summary>Works out the smooth surface within a cell.</summary>
    void Refine(int x, int z)
    {
        for (int v = 0, i = 0; v <= level.Parts; v++)
        {
            for (int u = 0; u <= level.Parts; u++, i++)
            {
                float height = 0;
                for (int b = 0; b <= Around; b++)
                {
                    int from = (z + b) * Row + x;
                    float across = weights[u, 0] * heights[from] + weights[u, 1] * heights[from + 1]
                        + weights[u, 2] * heights[from + 2] + weights[u, 3] * heights[from + 3];
                    height += weights[v, b] * across;
                }

                fineHeights[i] = height;
            }
        }
    }

    /// <summary>Takes over the cell that was cut last, with its lower left corner there.</summary>
    void AddCell(Vector2 corner, uint face)
    {
        int first = corners.Count;
        foreach (var place in rimCutter.Corners)
            corners.Add(At(corner + place * cell / level.Parts, default, face));
        foreach (int index in rimCutter.Triangles) rimmed.Add(first + index);
        foreach (var (from, to) in rimCutter.Rims) rims.Add((first + from, first + to));
    }

    /// <summary>
    /// Hangs on near rims the sheet's edge and its shade, on far ones a light lip. The shader tells them apart by the shift.
    /// </summary>
    void Hang(GroundSheet sheet)
    {
        int last = -1, right = -1;
        bool wasNear = false;
        foreach (var (from, to) in rims)
        {
            bool isNear = PlaceOf(to).X > PlaceOf(from).X;
            bool goesOn = from == last && isNear == wasNear;
            int left = goesOn ? right : Hem(from, isNear, sheet);
            right = Hem(to, isNear, sheet);
            Face(left, right, right + 1, left + 1);
            last = to;
            wasNear = isNear;
        }
    }

    int Hem(int corner, bool isNear, GroundSheet sheet)
    {
        var place = PlaceOf(corner);
        uint color = isNear ? sheet.Edge : sheet.Lip;
        corners.Add(At(place, default, color));
        corners.Add(At(place, new(0, isNear ? -sheet.EdgeAndShade : GroundSheet.LipWidth), color));
        return corners.Count - 2;
    }

    /// <summary>The screen has no multisampling, so rims fade out over one pixel more.</summary>
    void Soften(uint face)
    {
        int left = -1;
        for (int i = 0; i < rims.Count; i++)
        {
            var (from, to) = rims[i];
            var outward = OutwardOf(i);
            if (i == 0 || rims[i - 1].To != from) left = Soft(from, outward);

            bool goesOn = i + 1 < rims.Count && rims[i + 1].From == to;
            int right = Soft(to, goesOn ? Between(outward, OutwardOf(i + 1)) : outward);
            Face(from, to, right, left);
            left = right;
        }

        int Soft(int corner, Vector2 shift)
        {
            corners.Add(At(PlaceOf(corner), shift, Clear(face)));
            return corners.Count - 1;
        }
    }

    Vector2 OutwardOf(int rim)
    {
        var way = (PlaceOf(rims[rim].To) - PlaceOf(rims[rim].From)).Unit;
        return new(way.Y, -way.X);
    }

    /// <summary>
    /// The way outward where two pieces of a rim meet, as far from both. It is held short at sharp bends, which would throw spikes.
    /// </summary>
    static Vector2 Between(Vector2 before, Vector2 after) => (before + after) / Math.Max(.7f, 1 + Vector2.Dot(before, after));

    /// <summary>
    /// Covers a rectangle, and a tenth of a pixel more all around, or the sheet below would show in hair-thin gaps.
    /// </summary>
    void Fill(Vector2 min, Vector2 max, uint color)
    {
        const float more = .1f;
        int first = corners.Count;
        corners.Add(At(min, new(-more, -more), color));
        corners.Add(At(new(max.X, min.Y), new(more, -more), color));
        corners.Add(At(max, new(more, more), color));
        corners.Add(At(new(min.X, max.Y), new(-more, more), color));
        Face(first, first + 1, first + 2, first + 3);
    }

    void Face(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    void Triangle(int a, int b, int c)
    {
        triangles.Add(a);
        triangles.Add(b);
        triangles.Add(c);
    }

    Vector2 PlaceOf(int corner) => corners[corner].Position.XZ;

    static Vertex At(Vector2 place, Vector2 pixels, uint color) => new(place.OnGround, pixels, color);

    static uint Clear(uint color) => color & 0xFFFFFF;

    /// <summary>The weights of the cubic surface, for each of the points at which a cell is looked at.</summary>
    static float[,] Weights(int parts)
    {
        float[,] weights = new float[parts + 1, Around + 1];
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

    enum Cover { None, Part, Full }

    /// <summary>A stretch of the triangles' corners.</summary>
    public readonly record struct Run(int First, int Count);
}
