namespace Platform;

/// <summary>Sheets from the lowest to the highest, and how finely they are cut. Compared by reference: make each once.</summary>
public sealed class GroundPile(GroundSheet[] sheets, SheetLevel level)
{
    public GroundSheet[] Sheets => sheets;
    public SheetLevel Level => level;
}

/// <summary>A sheet of paper on the ground.</summary>
/// <param name="Thickness">Of its edge, in pixels.</param>
/// <param name="Height">At a corner of the grid; the sheet lies where it is positive. Asked from several threads at once.</param>
public sealed record GroundSheet(string Name, Color Color, float Thickness, Func<int, int, float> Height)
{
    /// <summary>Units from one corner of the grid to the next.</summary>
    public const int Cell = 10;

    static readonly Color ink = Color.Parse("#3A2C2F");

    internal uint Face { get; } = Vertex.Pack(Color);

    /// <summary>Seen from the front, below the near rim.</summary>
    internal uint Edge { get; } = Vertex.Pack(Color.Lerp(Color, ink, .24f));

    /// <summary>The light on the far rim; faint on the rings of the sea.</summary>
    internal uint Lip { get; } = Vertex.Pack(Color.Lerp(Color, Color.White, .5f) with { A = Color.B > Color.R ? .25f : 1 });

    internal static uint Shade(float strength) => Vertex.Pack(ink with { A = strength });
}

/// <summary>How finely the land is cut at a distance.</summary>
/// <param name="Size">Cells along a tile's side.</param>
/// <param name="Step">One cell spans so many steps of the grid.</param>
/// <param name="Parts">Into how many pieces a rim is cut on its way through a cell.</param>
public readonly record struct SheetLevel(int Size, int Step, int Parts)
{
    public static readonly SheetLevel Near = new(18, 1, 8);
    public static readonly SheetLevel Middle = new(18, 1, 5);
    public static readonly SheetLevel Far = new(36, 1, 4);
    public static readonly SheetLevel Parchment = new(45, 4, 4);

    /// <summary>Of a tile, in units.</summary>
    internal float Side => Size * Step * GroundSheet.Cell;
}
