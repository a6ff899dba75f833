namespace Skeln.Map.Geo;

/// <summary>
/// A place on the ground, in thousandths of a unit. Ways are worked out in whole numbers, so that they come out the same everywhere.
/// </summary>
public readonly record struct Coord(int X, int Z)
{
    public static Coord operator +(Coord place, Vector way) => new(place.X + way.X, place.Z + way.Z);
    public static Vector operator -(Coord to, Coord from) => new(to.X - from.X, to.Z - from.Z);
}

/// <summary>A way on the ground, in thousandths of a unit.</summary>
public readonly record struct Vector(int X, int Z)
{
    public double LengthSquared() => (double)X * X + (double)Z * Z;
    public double Length() => Math.Sqrt(LengthSquared());
    public double Dot(Vector other) => (double)X * other.X + (double)Z * other.Z;

    /// <summary>Above 0 when the other one lies counter-clockwise of this, seen from above.</summary>
    public long Cross(Vector other) => (long)X * other.Z - (long)Z * other.X;

    public Vector Trunc(double ratio) => new((int)(X * ratio), (int)(Z * ratio));

    /// <summary>Counter-clockwise, in radians.</summary>
    public Vector Rotate(double angle)
    {
        var (sine, cosine) = Math.SinCos(angle);
        return new((int)(X * cosine - Z * sine), (int)(X * sine + Z * cosine));
    }

    /// <summary>Between 0 and half a turn, which it also is to a way of length 0.</summary>
    public double GetAngle(Vector other)
    {
        double cosine = Dot(other) / (Length() * other.Length());
        return double.IsNaN(cosine) ? Math.PI : Math.Acos(Math.Clamp(cosine, -1, 1));
    }

    /// <summary>The target's distance from the line that runs through the start in this direction.</summary>
    public double CalCoordDst(Coord start, Coord target) => (target - start).Length() * Math.Sin(GetAngle(target - start));
}

/// <summary>Along the axes, from its lowest corner on.</summary>
public readonly record struct Rectangle(int X, int Z, int Width, int Height)
{
    public Coord[] GetVerticeCoords() => [new(X, Z), new(X + Width, Z), new(X + Width, Z + Height), new(X, Z + Height)];

    public Coord RandCoord() => new(X + Dice.Between(0, Width), Z + Dice.Between(0, Height));

    /// <summary>Whether a place lies within. The border belongs to it.</summary>
    public bool IsCoordInside(Coord place) => GeoUtils.IsInside(place, GetVerticeCoords());
}
