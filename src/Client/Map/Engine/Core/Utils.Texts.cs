using System.Globalization;

namespace Skeln.Map;

/// <summary>Converts values to text and back, in the formats of the map tools and the server.</summary>
public static partial class Utils
{
    /// <param name="propType">A <see cref="PropertyType"/>.</param>
    public static string ConvertToServerTypeName(int propType) => (PropertyType)propType switch
    {
        PropertyType.kPropertyFloat => "FLT",
        PropertyType.kPropertyInt or PropertyType.kPropertyBool => "INT",
        PropertyType.kPropertyString => "STR",
        PropertyType.kPropertyVector2 or PropertyType.kPropertyVector3 or PropertyType.kPropertyVector4 or PropertyType.kPropertyColor =>
            "MAP",
        PropertyType.kPropertyIntArray => "ARR_INT",
        _ => "",
    };

    /// <summary>Writes the values as "[1,2,3]".</summary>
    public static string IntArrayToStringList(int[]? values) => $"[{string.Join(',', values ?? [])}]";

    public static bool ParseFloat(string? text, out float val) => float.TryParse(text, out val);
    public static bool ParseInt(string? text, out int val) => int.TryParse(text, out val);

    /// <summary>Parses six hexadecimal digits. A pair that isn't a number counts as 0.</summary>
    /// <exception cref="ArgumentOutOfRangeException">The text is shorter.</exception>
    public static Color ConvertToColor32(string text)
    {
        return new(Part(0), Part(2), Part(4));

        float Part(int start) =>
            byte.TryParse(text.AsSpan(start, 2), NumberStyles.AllowHexSpecifier, null, out byte part)
                ? part / 255f
                : 0;
    }

    public static string FormatColorRGBStr(Color color)
    {
        return Part(color.R) + Part(color.G) + Part(color.B);

        static string Part(float part) => ((byte)MathF.Round(Math.Clamp(part, 0, 1) * 255)).ToString("x2");
    }
}
