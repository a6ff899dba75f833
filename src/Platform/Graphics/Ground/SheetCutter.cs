using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Cuts the tiles of a pile, one after another, on any thread. A sheet's rim is where the smoothed surface of its heights crosses zero,
/// which adjacent tiles compute alike, so they match. Instead of texture coordinates, vertices have an offset in pixels: with it, the
/// shader draws edge, lip, shade and the soft last pixel in the same width at any camera height.
/// </summary>
sealed class SheetCutter
{
    GroundPile? pile;
    GroundSheet[] sheets = [];
    SheetLevel level;
    float cell;

    // Reused for all tiles and piles, to create less garbage.
    readonly List<Vertex> corners = [];
    readonly List<int> triangles = [];

    /// <summary>The triangles in those cells of a sheet that are crossed by a rim.</summary>
    readonly List<int> rimTriangles = [];

    readonly List<(int From, int To)> rims = [];
    SmoothSurface surface = new(SheetLevel.Near);
    RimCutter rimCutter = new(1);
    Run[] runs = [];
    bool[] hidden = [];

    public ReadOnlySpan<Vertex> Corners => CollectionsMarshal.AsSpan(corners);
    public ReadOnlySpan<int> Triangles => CollectionsMarshal.AsSpan(triangles);

    /// <summary>One for each sheet.</summary>
    public ReadOnlySpan<Run> Runs => runs;

    /// <summary>Cuts the tile in that column and row. The result is valid until the next tile is cut.</summary>
    public void Cut(GroundPile from, int column, int line)
    {
        if (pile != from) SwitchTo(from);
        corners.Clear();
        triangles.Clear();
        Array.Clear(hidden);

        // Start with the highest sheet, since a cell that it fills hides everything below.
        for (int sheet = sheets.Length - 1; sheet >= 0; sheet--)
        {
            int first = triangles.Count;
            if (surface.Read(sheets[sheet], column * level.Size, line * level.Size))
                CutSheet(sheets[sheet], column * level.Size, line * level.Size);
            runs[sheet] = new(first, triangles.Count - first);
        }
    }

    void SwitchTo(GroundPile next)
    {
        pile = next;
        sheets = next.Sheets;
        level = next.Level;
        cell = level.Step * GroundSheet.Cell;
        surface = new(level);
        rimCutter = new(level.Parts);
        runs = new Run[sheets.Length];
        hidden = new bool[level.Size * level.Size];
    }

    void CutSheet(GroundSheet sheet, int left, int low)
    {
        rimTriangles.Clear();
        rims.Clear();
        for (int z = 0; z < level.Size; z++) CutRow(sheet, left, low, z);
        if (rims.Count == 0) return;

        // Edge, shade and lip are drawn below the triangles at the rims, the soft last pixel above them.
        Hang(sheet);
        triangles.AddRange(rimTriangles);
        FadeRims(sheet.Face);
    }

    /// <summary>Cuts a row of cells, and joins adjacent full ones into long rectangles.</summary>
    void CutRow(GroundSheet sheet, int left, int low, int z)
    {
        int open = -1;
        for (int x = 0; x <= level.Size; x++)
        {
            bool isSeen = x < level.Size && !hidden[z * level.Size + x];
            var cover = isSeen ? CutCell(x, z, new Vector2(left + x, low + z) * cell, sheet.Face) : Cover.None;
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

    /// <summary>Adds the covered part of a cell that is crossed by a rim. Full cells are left to the caller.</summary>
    /// <param name="corner">The cell's bottom-left corner.</param>
    /// <returns>How much of the cell the sheet covers.</returns>
    Cover CutCell(int x, int z, Vector2 corner, uint color)
    {
        var (min, max) = surface.RangeIn(x, z);
        if (min > 0) return Cover.Full;
        if (max <= 0) return Cover.None;

        float[] heights = surface.HeightsIn(x, z);
        if (!rimCutter.Cut(heights, level.Grain * level.Parts / cell))
            return heights[0] > 0 ? Cover.Full : Cover.None;

        int first = corners.Count;
        foreach (var place in rimCutter.Corners)
            corners.Add(At(corner + place * cell / level.Parts, default, color));
        foreach (int index in rimCutter.Triangles) rimTriangles.Add(first + index);
        foreach (var (from, to) in rimCutter.Rims) rims.Add((first + from, first + to));
        return Cover.Part;
    }

    /// <summary>
    /// Adds the sheet's edge and shade to near rims, and a light lip to far ones. The shader distinguishes them by the offset.
    /// </summary>
    void Hang(GroundSheet sheet)
    {
        int last = -1, right = -1;
        bool wasNear = false;
        foreach (var (from, to) in rims)
        {
            bool isNear = PositionOf(to).X > PositionOf(from).X;
            bool goesOn = from == last && isNear == wasNear;
            int left = goesOn ? right : AddHem(from, isNear, sheet);
            right = AddHem(to, isNear, sheet);
            AddQuad(left, right, right + 1, left + 1);
            last = to;
            wasNear = isNear;
        }
    }

    int AddHem(int corner, bool isNear, GroundSheet sheet)
    {
        var place = PositionOf(corner);
        uint color = isNear ? sheet.Edge : sheet.Lip;
        corners.Add(At(place, default, color));
        corners.Add(At(place, new(0, isNear ? -sheet.EdgeAndShade : GroundSheet.LipWidth), color));
        return corners.Count - 2;
    }

    /// <summary>Fades the rims out over one additional pixel, as the screen has no multisampling.</summary>
    void FadeRims(uint color)
    {
        int left = -1;
        for (int i = 0; i < rims.Count; i++)
        {
            var (from, to) = rims[i];
            var outward = OutwardNormal(i);
            if (i == 0 || rims[i - 1].To != from) left = AddSoftCorner(from, outward);

            bool goesOn = i + 1 < rims.Count && rims[i + 1].From == to;
            int right = AddSoftCorner(to, goesOn ? MiterBetween(outward, OutwardNormal(i + 1)) : outward);
            AddQuad(from, to, right, left);
            left = right;
        }

        int AddSoftCorner(int corner, Vector2 shift)
        {
            corners.Add(At(PositionOf(corner), shift, Clear(color)));
            return corners.Count - 1;
        }
    }

    Vector2 OutwardNormal(int rim)
    {
        var direction = (PositionOf(rims[rim].To) - PositionOf(rims[rim].From)).Unit;
        return new(direction.Y, -direction.X);
    }

    /// <summary>
    /// The outward direction where two segments of a rim meet. Its length is limited at sharp bends, which would otherwise have spikes.
    /// </summary>
    static Vector2 MiterBetween(Vector2 before, Vector2 after) => (before + after) / Math.Max(.7f, 1 + Vector2.Dot(before, after));

    /// <summary>Covers a rectangle and a tenth of a pixel around it. Otherwise, the sheet below would show through hairline gaps.</summary>
    void Fill(Vector2 min, Vector2 max, uint color)
    {
        const float more = .1f;
        int first = corners.Count;
        corners.Add(At(min, new(-more, -more), color));
        corners.Add(At(new(max.X, min.Y), new(more, -more), color));
        corners.Add(At(max, new(more, more), color));
        corners.Add(At(new(min.X, max.Y), new(-more, more), color));
        AddQuad(first, first + 1, first + 2, first + 3);
    }

    void AddQuad(int a, int b, int c, int d)
    {
        AddTriangle(a, b, c);
        AddTriangle(a, c, d);
    }

    void AddTriangle(int a, int b, int c)
    {
        triangles.Add(a);
        triangles.Add(b);
        triangles.Add(c);
    }

    Vector2 PositionOf(int corner) => corners[corner].Position.XZ;

    static Vertex At(Vector2 place, Vector2 pixels, uint color) => new(place.OnGround, pixels, color);

    static uint Clear(uint color) => color & 0xFFFFFF;

    enum Cover { None, Part, Full }

    /// <summary>A range of triangle indices.</summary>
    public readonly record struct Run(int First, int Count);
}
