namespace Skeln.Map.Geo;

/// <summary>A position on the ground, in thousandths of a unit.</summary>
public readonly record struct Coord(int X, int Z)
{
    public static Coord operator +(Coord place, Vector offset) => new(place.X + offset.X, place.Z + offset.Z);
    public static Vector operator -(Coord to, Coord from) => new(to.X - from.X, to.Z - from.Z);
}

/// <summary>A vector on the ground, in thousandths of a unit.</summary>
public readonly record struct Vector(int X, int Z)
{
    public double LengthSquared() => (double)X * X + (double)Z * Z;
    public double Length() => Math.Sqrt(LengthSquared());
    public double Dot(Vector other) => (double)X * other.X + (double)Z * other.Z;

    /// <summary>Positive if the other vector is counter-clockwise from this one, seen from above.</summary>
    public long Cross(Vector other) => (long)X * other.Z - (long)Z * other.X;

    public Vector Trunc(double ratio) => new((int)(X * ratio), (int)(Z * ratio));

    /// <summary>Rotates counter-clockwise. The angle is in radians.</summary>
    public Vector Rotate(double angle)
    {
        var (sine, cosine) = Math.SinCos(angle);
        return new((int)(X * cosine - Z * sine), (int)(X * sine + Z * cosine));
    }

    /// <summary>Returns the angle between 0 and π. If either vector has length 0, the result is π.</summary>
    public double GetAngle(Vector other)
    {
        double cosine = Dot(other) / (Length() * other.Length());
        return double.IsNaN(cosine) ? Math.PI : Math.Acos(Math.Clamp(cosine, -1, 1));
    }

    /// <summary>Returns the distance of the target from the line through the start in this direction.</summary>
    public double CalCoordDst(Coord start, Coord target) => (target - start).Length() * Math.Sin(GetAngle(target - start));
}

/// <summary>An axis-aligned rectangle, given by its lowest corner and its size.</summary>
public readonly record struct Rectangle(int X, int Z, int Width, int Height)
{
    public Coord[] GetVerticeCoords() => [new(X, Z), new(X + Width, Z), new(X + Width, Z + Height), new(X, Z + Height)];

    public Coord RandCoord() => new(X + Dice.Between(0, Width), Z + Dice.Between(0, Height));

    /// <summary>Whether a position is inside the rectangle or on its border.</summary>
    public bool IsCoordInside(Coord place) => GeoUtils.IsInside(place, GetVerticeCoords());
}
