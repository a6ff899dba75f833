using System.Globalization;

namespace Platform;

/// <summary>Each part from 0 to 1. Half clear: <c>color with { A = .5f }</c>.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    static readonly Dictionary<string, uint> named = new(StringComparer.OrdinalIgnoreCase)
    {
        ["aqua"] = 0x00FFFF, ["black"] = 0x000000, ["blue"] = 0x0000FF, ["brown"] = 0xA52A2A, ["cyan"] = 0x00FFFF,
        ["darkblue"] = 0x0000A0, ["fuchsia"] = 0xFF00FF, ["gray"] = 0x808080, ["green"] = 0x008000, ["grey"] = 0x808080,
        ["lightblue"] = 0xADD8E6, ["lime"] = 0x00FF00, ["magenta"] = 0xFF00FF, ["maroon"] = 0x800000, ["navy"] = 0x000080,
        ["olive"] = 0x808000, ["orange"] = 0xFFA500, ["purple"] = 0x800080, ["red"] = 0xFF0000, ["silver"] = 0xC0C0C0,
        ["teal"] = 0x008080, ["white"] = 0xFFFFFF, ["yellow"] = 0xFFFF00,
    };

    public static Color White => new(1, 1, 1);
    public static Color Black => new(0, 0, 0);
    public static Color Clear => default;

    internal Vector4 Vector => new(R, G, B, A);

    /// <summary>"#RRGGBB", "#RRGGBBAA", both also without # or with one digit a part, or a name. Throws on all else.</summary>
    public static Color Parse(string text) =>
        TryParse(text, out var color) ? color : throw new FormatException($"\"{text}\" is no colour.");

    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        text = text.Trim();
        if (named.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out uint value))
        {
            color = Unpack(value, parts: 3, bits: 8);
            return true;
        }

        if (text.StartsWith('#')) text = text[1..];
        bool valid = text.Length is 3 or 4 or 6 or 8 && uint.TryParse(text, NumberStyles.AllowHexSpecifier, null, out value);
        color = !valid ? default
            : text.Length > 4 ? Unpack(value, text.Length / 2, bits: 8)
            : Unpack(value, text.Length, bits: 4);
        return valid;
    }

    /// <summary>The share is held between 0 and 1.</summary>
    public static Color Lerp(Color from, Color to, float share) => From(Vector4.Lerp(from.Vector, to.Vector, Math.Clamp(share, 0, 1)));

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    internal static Color From(Vector4 parts) => new(parts.X, parts.Y, parts.Z, parts.W);

    static Color Unpack(uint value, int parts, int bits)
    {
        uint full = (1u << bits) - 1;
        return new(Part(0), Part(1), Part(2), parts == 4 ? Part(3) : 1);

        float Part(int index) => (value >> (parts - 1 - index) * bits & full) / (float)full;
    }
}

/// <summary>From the bottom-left corner.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public Vector2 Min => new(X, Y);
    public Vector2 Max => new(X + Width, Y + Height);
    public Vector2 Center => new(X + Width / 2, Y + Height / 2);
    public Vector2 Size => new(Width, Height);

    public static Rect Between(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    /// <summary>The left and bottom edges belong to it, the other two don't.</summary>
    public bool Contains(Vector2 point) => point.X >= X && point.X < X + Width && point.Y >= Y && point.Y < Y + Height;

    public bool Overlaps(Rect other) =>
        other.X < X + Width && X < other.X + other.Width && other.Y < Y + Height && Y < other.Y + other.Height;
}

/// <summary>A box along the axes; its faces belong to it.</summary>
public readonly record struct Bounds(Vector3 Center, Vector3 Size)
{
    public Vector3 Min => Center - Size / 2;
    public Vector3 Max => Center + Size / 2;

    public static Bounds Between(Vector3 min, Vector3 max) => new((min + max) / 2, max - min);

    public bool Contains(Vector3 point) => Vector3.LessThanOrEqualAll(Min, point) && Vector3.LessThanOrEqualAll(point, Max);
    public bool Overlaps(Bounds other) => Vector3.LessThanOrEqualAll(Min, other.Max) && Vector3.LessThanOrEqualAll(other.Min, Max);
    public Vector3 Nearest(Vector3 point) => Vector3.Min(Vector3.Max(point, Min), Max);
    public Bounds Join(Bounds other) => Between(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    internal static Bounds Around(ReadOnlySpan<Vector3> points)
    {
        if (points.IsEmpty) return default;

        Vector3 min = points[0], max = points[0];
        foreach (var point in points) (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        return Between(min, max);
    }

    /// <summary>The box around this one after it has been moved, turned and scaled.</summary>
    public Bounds Through(in Matrix4x4 matrix) => new(
        Vector3.Transform(Center, matrix),
        Vector3.Abs(matrix.X.AsVector3() * Size.X) + Vector3.Abs(matrix.Y.AsVector3() * Size.Y)
            + Vector3.Abs(matrix.Z.AsVector3() * Size.Z));
}

/// <summary>The direction is brought to length one.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 Direction { get; init => field = value.Unit; } = Direction.Unit;

    public Vector3 At(float distance) => Origin + Direction * distance;

    /// <summary>False if the plane lies behind the origin or along the ray.</summary>
    public bool Meets(Plane plane, out float distance)
    {
        float slope = Plane.DotNormal(plane, Direction);
        bool crosses = MathF.Abs(slope) > 1e-7f;
        distance = crosses ? -Plane.DotCoordinate(plane, Origin) / slope : 0;
        return crosses && distance >= 0;
    }
}

public static class VectorExtensions
{
    const float Tiny = 1e-5f;

    extension(Vector2 v)
    {
        /// <summary>Length one, and zero stays zero (Normalize gives NaN).</summary>
        public Vector2 Unit => v.Length() is > Tiny and var length ? v / length : default;

        /// <summary>(x, 0, y)</summary>
        public Vector3 OnGround => new(v.X, 0, v.Y);
    }

    extension(Vector3 v)
    {
        /// <summary>Length one, and zero stays zero (Normalize gives NaN).</summary>
        public Vector3 Unit => v.Length() is > Tiny and var length ? v / length : default;

        public Vector2 XY => new(v.X, v.Y);
        public Vector2 XZ => new(v.X, v.Z);
    }

    extension(Quaternion q)
    {
        /// <summary>Turns about z, then x, then y.</summary>
        public static Quaternion FromEuler(Vector3 degrees)
        {
            var radians = Vector3.DegreesToRadians(degrees);
            return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
        }

        /// <summary>Turns the z axis into that direction, without rolling.</summary>
        public static Quaternion Facing(Vector3 direction) =>
            Quaternion.CreateFromYawPitchRoll(MathF.Atan2(direction.X, direction.Z), MathF.Atan2(-direction.Y, direction.XZ.Length()), 0);

        /// <summary>Degrees about x, y and z, each between 0 and 360.</summary>
        public Vector3 Euler
        {
            get
            {
                var m = Matrix4x4.CreateFromQuaternion(Quaternion.Normalize(q));
                float level = MathF.Sqrt(m.M31 * m.M31 + m.M33 * m.M33);
                float pitch = MathF.Atan2(-m.M32, level);

                // Looking straight up or down, yaw and roll are one and the same turn.
                var radians = level < 1e-4f
                    ? new Vector3(pitch, MathF.Atan2(-m.M13, m.M11), 0)
                    : new Vector3(pitch, MathF.Atan2(m.M31, m.M33), MathF.Atan2(m.M12, m.M22));
                return WrapDegrees(Vector3.RadiansToDegrees(radians));
            }
        }
    }

    internal static Vector3 WrapDegrees(Vector3 degrees)
    {
        return new(Wrap(degrees.X), Wrap(degrees.Y), Wrap(degrees.Z));

        // Rounding just below 0 must not read as 360.
        static float Wrap(float angle) => angle - 360 * MathF.Floor(angle / 360) is < 359.9995f and var wrapped ? wrapped : 0;
    }
}
