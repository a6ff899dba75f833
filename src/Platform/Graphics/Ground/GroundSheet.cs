namespace Platform;

/// <summary>Sheets from the lowest to the highest, and how finely they are cut. Compared by reference: make each once.</summary>
public sealed class GroundPile(GroundSheet[] sheets, SheetLevel level)
{
    public GroundSheet[] Sheets => sheets;
    public SheetLevel Level => level;
}

/// <summary>A sheet of paper on the ground.</summary>
/// <param name="Thickness">The thickness of its edge, in pixels.</param>
/// <param name="Height">At a corner of the grid; the sheet lies where it is positive. Asked from several threads at once.</param>
public sealed record GroundSheet(string Name, Color Color, float Thickness, Func<int, int, float> Height)
{
    /// <summary>Units from one corner of the grid to the next.</summary>
    public const int Cell = 10;

    /// <summary>How wide the light on a far rim is, in pixels.</summary>
    internal const float LipWidth = 3;

    /// <summary>How far the shade reaches below the edge, in pixels. The shader knows it, too.</summary>
    const float ShadeWidth = 9;

    static readonly ShaderKey thickness = "_Thickness";
    static readonly Color ink = Color.Parse("#3A2C2F");

    /// <summary>What its shader needs to know of it.</summary>
    internal ShaderValues Values { get; } = ValuesFor(EdgeOf(Thickness));

    internal uint Face { get; } = Vertex.Pack(Color);

    /// <summary>The colour of its thickness, which is seen below the near rim.</summary>
    internal uint Edge { get; } = Vertex.Pack(Color.Lerp(Color, ink, .24f));

    /// <summary>The light on the far rim; faint on the cold colours of water and snow.</summary>
    internal uint Lip { get; } = Vertex.Pack(Color.Lerp(Color, Color.White, .5f) with { A = IsCold(Color) ? .25f : 1 });

    /// <summary>How far edge and shade reach below a near rim, in pixels.</summary>
    internal float EdgeAndShade { get; } = EdgeOf(Thickness) + ShadeWidth;

    static bool IsCold(Color color) => color.B > color.R;

    /// <summary>Without an edge there is still the pixel over which the rim fades out.</summary>
    static float EdgeOf(float thick) => Math.Max(thick, 1);

    static ShaderValues ValuesFor(float edge)
    {
        ShaderValues values = new();
        values.Set(thickness, edge);
        return values;
    }
}

/// <summary>How finely the land is cut at a distance.</summary>
/// <param name="Size">Cells along a tile's side.</param>
/// <param name="Step">How many steps of the grid a cell spans.</param>
/// <param name="Parts">Into how many parts a cell's side is divided to look for rims.</param>
/// <param name="Grain">How far a rim may run beside its true line, in units.</param>
public readonly record struct SheetLevel(int Size, int Step, int Parts, float Grain)
{
    public static readonly SheetLevel Near = new(18, 1, 8, .02f);
    public static readonly SheetLevel Middle = new(18, 1, 5, .04f);
    public static readonly SheetLevel Far = new(36, 1, 4, .1f);
    public static readonly SheetLevel Farthest = new(36, 1, 4, .2f);
    public static readonly SheetLevel Parchment = new(45, 4, 4, 1);

    /// <summary>The length of a tile's side, in units.</summary>
    internal float Side => Size * Step * GroundSheet.Cell;
}
