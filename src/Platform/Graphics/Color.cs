using System.Globalization;

namespace Platform;

/// <summary>A colour with components from 0 to 1. For half transparency, use <c>color with { A = .5f }</c>.</summary>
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

    /// <summary>
    /// Accepts a name, "#RRGGBB" or "#RRGGBBAA". The # may be omitted, and components may have a single digit. Otherwise throws.
    /// </summary>
    public static Color Parse(string text) =>
        TryParse(text, out var color) ? color : throw new FormatException($"\"{text}\" isn't a colour.");

    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        text = text.Trim();
        if (named.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out uint value))
        {
            color = Unpack(value, parts: 3, bits: 8);
            return true;
        }

        if (text.StartsWith('#')) text = text[1..];
        if (text.Length is not (3 or 4 or 6 or 8) || !uint.TryParse(text, NumberStyles.AllowHexSpecifier, null, out value))
        {
            color = default;
            return false;
        }

        bool hasShortParts = text.Length <= 4;
        color = hasShortParts ? Unpack(value, text.Length, bits: 4) : Unpack(value, text.Length / 2, bits: 8);
        return true;
    }

    /// <summary>The share is clamped to the range from 0 to 1.</summary>
    public static Color Lerp(Color from, Color to, float share) =>
        From(Vector4.Lerp(from.Vector, to.Vector, Math.Clamp(share, 0, 1)));

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    internal static Color From(Vector4 parts) => new(parts.X, parts.Y, parts.Z, parts.W);

    static Color Unpack(uint value, int parts, int bits)
    {
        uint full = (1u << bits) - 1;
        return new(Part(0), Part(1), Part(2), parts == 4 ? Part(3) : 1);

        float Part(int index) => (value >> (parts - 1 - index) * bits & full) / (float)full;
    }
}
