namespace Platform;

/// <summary>A rectangle, given by its bottom-left corner and its size. Where the y axis points down, it is the top-left corner.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public Vector2 Min => new(X, Y);
    public Vector2 Max => new(X + Width, Y + Height);
    public Vector2 Center => new(X + Width / 2, Y + Height / 2);
    public Vector2 Size => new(Width, Height);

    public static Rect Between(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    /// <summary>The left and bottom edges are included, the other two aren't.</summary>
    public bool Contains(Vector2 point) => point.X >= X && point.X < X + Width && point.Y >= Y && point.Y < Y + Height;

    public bool Overlaps(Rect other) =>
        other.X < X + Width && X < other.X + other.Width && other.Y < Y + Height && Y < other.Y + other.Height;

    /// <summary>Shrinks the rectangle by left, top, right and bottom.</summary>
    internal Rect Shrink(Vector4 pad) => new(X + pad.X, Y + pad.W, Width - pad.Total.X, Height - pad.Total.Y);

    internal Rect Join(Rect other) => Between(Vector2.Min(Min, other.Min), Vector2.Max(Max, other.Max));

    internal Rect Intersect(Rect other)
    {
        var min = Vector2.Max(Min, other.Min);
        return Between(min, Vector2.Max(min, Vector2.Min(Max, other.Max)));
    }

    /// <summary>The axis-aligned rectangle around this one after applying the matrix.</summary>
    internal Rect Transformed(in Matrix4x4 matrix)
    {
        var center = Vector2.Transform(Center, matrix);
        var half = (Vector2.Abs(new(matrix.M11, matrix.M12)) * Math.Abs(Width)
            + Vector2.Abs(new(matrix.M21, matrix.M22)) * Math.Abs(Height)) / 2;
        return Between(center - half, center + half);
    }
}
