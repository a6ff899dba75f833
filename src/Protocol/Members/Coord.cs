namespace cspb;

public partial class Coord
{
    /// <summary>Coordinates are in thousandths of a world unit.</summary>
    public Vector3 WorldPosition => new(X / 1000f, 0, Z / 1000f);

    /// <summary>The position in whole world units, as shown to players.</summary>
    public (int X, int Z) Units => (X / 1000, Z / 1000);
}
