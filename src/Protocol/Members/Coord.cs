namespace cspb;

// These properties expect coordinates in thousandths of a world unit. A few messages use whole units instead.
public partial class Coord
{
    public Vector3 WorldPosition => new(X / 1000f, 0, Z / 1000f);

    /// <summary>The position in whole world units, as shown to players.</summary>
    public (int X, int Z) Units => (X / 1000, Z / 1000);
}
