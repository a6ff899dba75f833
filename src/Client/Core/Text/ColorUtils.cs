namespace Game.Utils;

public static class ColorUtils
{
    /// <summary>Parses "RRGGBB" or "RRGGBBAA", with an optional "#". Missing channels are FF.</summary>
    /// <exception cref="FormatException">A channel isn't hexadecimal.</exception>
    public static Color ColorFromRGBAString(string color)
    {
        string digits = color.TrimStart('#');
        return new Color(Channel(0), Channel(2), Channel(4), Channel(6));

        float Channel(int at) =>
            digits.Length < at + 2 ? 1 : byte.Parse(digits.AsSpan(at, 2), System.Globalization.NumberStyles.HexNumber) / 255f;
    }
}
