using System.Text.RegularExpressions;

namespace UI;

/// <summary>Checks what the player has typed; the window chooses the message.</summary>
public static partial class UIInputUtils
{
    public const int Valid = 0;
    public const int TooShort = 1;
    public const int TooLong = 2;
    public const int Rejected = 3;

    /// <summary>A bound of -1 is none. The length counts UTF-16 units and is checked first.</summary>
    public static int CheckTextLegal(string text, int minLangth = -1, int maxLangth = -1, Func<string, bool>? RegularFunc = null)
    {
        if (text.Length < minLangth) return TooShort;
        if (maxLangth != -1 && text.Length > maxLangth) return TooLong;
        return RegularFunc?.Invoke(text) == false ? Rejected : Valid;
    }

    /// <summary>Letters and digits of any script.</summary>
    public static bool AllianceNameRegular(string text) => !NoLetter.IsMatch(text);

    /// <summary>Old alliances have spaces in their names.</summary>
    public static bool AllianceSearchRegular(string text) => AllianceNameRegular(text.Replace(" ", ""));

    /// <summary>Whether there may be an alliance of that name.</summary>
    public static bool CouldNameAlliance(string text) =>
        CheckTextLegal(text, maxLangth: UISearchUtils.SEARCH_KEY_MAX, RegularFunc: AllianceSearchRegular) == Valid;

    public static bool AllianceTagRegular(string text) => text.All(char.IsAsciiLetterOrDigit);

    /// <summary>An hour from 0 to 16, without a leading zero.</summary>
    public static bool ThroneWarTimeSetRegular(string text) => text is [>= '0' and <= '9'] or ['1', >= '0' and <= '6'];

    [GeneratedRegex(@"[\W_]")]
    private static partial Regex NoLetter { get; }
}
