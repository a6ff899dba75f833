namespace Platform;

/// <summary>The sheets from bottom to top, and how finely they are cut. Compared by reference, so create each pile only once.</summary>
public sealed class GroundPile(GroundSheet[] sheets, SheetLevel level)
{
    public GroundSheet[] Sheets => sheets;
    public SheetLevel Level => level;
}

/// <summary>A sheet of paper on the ground.</summary>
/// <param name="Thickness">The thickness of its edge, in pixels.</param>
/// <param name="Height">The height at a grid point. The sheet covers the ground where it is positive. Called on several threads at
/// once.</param>
public sealed record GroundSheet(string Name, Color Color, float Thickness, Func<int, int, float> Height)
{
    /// <summary>Distance between two grid points, in world units.</summary>
    public const int Cell = 10;

    /// <summary>Width of the light lip on a far rim, in pixels.</summary>
    internal const float LipWidth = 3;

    /// <summary>How far the shade extends below the edge, in pixels. The shader uses the same number.</summary>
    const float ShadeWidth = 9;

    static readonly ShaderKey thickness = "_Thickness";
    static readonly Color ink = Color.Parse("#3A2C2F");

    /// <summary>The values for its shader.</summary>
    internal ShaderValues Values { get; } = ValuesFor(EdgeOf(Thickness));

    internal uint Face { get; } = Vertex.Pack(Color);

    /// <summary>The colour of its edge, which is visible below the near rim.</summary>
    internal uint Edge { get; } = Vertex.Pack(Color.Lerp(Color, ink, .24f));

    /// <summary>The colour of the light lip on the far rim. It is fainter on bluish colours, such as those of water.</summary>
    internal uint Lip { get; } = Vertex.Pack(Color.Lerp(Color, Color.White, .5f) with { A = IsCold(Color) ? .25f : 1 });

    /// <summary>How far edge and shade extend below a near rim, in pixels.</summary>
    internal float EdgeAndShade { get; } = EdgeOf(Thickness) + ShadeWidth;

    static bool IsCold(Color color) => color.B > color.R;

    static float EdgeOf(float thick) => Math.Max(thick, 1);

    static ShaderValues ValuesFor(float edge)
    {
        ShaderValues values = new();
        values.Set(thickness, edge);
        return values;
    }
}

/// <summary>How finely the land is cut at a certain distance.</summary>
/// <param name="Size">Number of cells along the side of a tile.</param>
/// <param name="Step">Number of grid steps along the side of a cell.</param>
/// <param name="Parts">Number of parts into which a cell's side is divided to find the rims.</param>
/// <param name="Grain">Maximum deviation of a rim from its true line, in world units.</param>
public readonly record struct SheetLevel(int Size, int Step, int Parts, float Grain)
{
    public static readonly SheetLevel Near = new(18, 1, 8, .02f);
    public static readonly SheetLevel Middle = new(18, 1, 5, .04f);
    public static readonly SheetLevel Far = new(36, 1, 4, .1f);
    public static readonly SheetLevel Farthest = new(36, 1, 4, .2f);
    public static readonly SheetLevel Parchment = new(45, 4, 4, 1);

    /// <summary>The length of a tile's side, in world units.</summary>
    internal float Side => Size * Step * GroundSheet.Cell;
}
