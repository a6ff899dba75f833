using System.Text.RegularExpressions;

namespace UI;

/// <summary>Validates text typed by the player. The window chooses the error message.</summary>
public static partial class UIInputUtils
{
    public const int Valid = 0;
    public const int TooShort = 1;
    public const int TooLong = 2;
    public const int Rejected = 3;

    /// <summary>A limit of -1 means none. The length is checked first, in UTF-16 code units.</summary>
    public static int CheckTextLegal(string text, int minLangth = -1, int maxLangth = -1, Func<string, bool>? RegularFunc = null)
    {
        if (text.Length < minLangth) return TooShort;
        if (maxLangth != -1 && text.Length > maxLangth) return TooLong;
        return RegularFunc?.Invoke(text) == false ? Rejected : Valid;
    }

    /// <summary>Allows letters and digits of any script.</summary>
    public static bool AllianceNameRegular(string text) => !NoLetter.IsMatch(text);

    /// <summary>Also allows spaces, which the names of the neighbours' alliances contain.</summary>
    public static bool AllianceSearchRegular(string text) => AllianceNameRegular(text.Replace(" ", ""));

    /// <summary>Whether players can search for an alliance with that text, which may be empty.</summary>
    public static bool IsPossibleAllianceName(string text) =>
        CheckTextLegal(text, maxLangth: UISearchUtils.SEARCH_KEY_MAX, RegularFunc: AllianceSearchRegular) == Valid;

    public static bool AllianceTagRegular(string text) => text.All(char.IsAsciiLetterOrDigit);

    /// <summary>Allows an hour from 0 to 16 without a leading zero.</summary>
    public static bool ThroneWarTimeSetRegular(string text) => text is [>= '0' and <= '9'] or ['1', >= '0' and <= '6'];

    [GeneratedRegex(@"[\W_]")]
    private static partial Regex NoLetter { get; }
}
