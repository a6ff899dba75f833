using System.Globalization;

namespace LocalServer;

/// <summary>The rules for the names that players give themselves and their dragons.</summary>
static class PersonName
{
    const int MinLength = 3, MaxLength = 16;

    /// <summary>Combines several emoji into one. It is invisible anywhere else.</summary>
    const char Joiner = '\u200D';

    public static ErrCode Check(string name)
    {
        // Names are inserted into texts that contain tags and placeholders.
        if (name.Any(letter => char.IsControl(letter) || "<>{}".Contains(letter) || IsInvisible(letter)))
            return ErrCodeNameContainInvalidChar;
        if (new StringInfo(name).LengthInTextElements + name.Count(IsCjk) < MinLength) return ErrCodePlayerNameLenShort;
        if (name.EnumerateRunes().Count() > MaxLength) return ErrCodePlayerNameLenLimit;
        return ErrCodeSuccess;
    }

    /// <summary>Whether two names are the same, apart from upper and lower case and invisible joiners.</summary>
    public static bool AreSame(string name, string other) =>
        name.Replace($"{Joiner}", "").Equals(other.Replace($"{Joiner}", ""), StringComparison.OrdinalIgnoreCase);

    /// <summary>Whether this is a Japanese, Chinese or Korean character. Two of them are enough for a name.</summary>
    public static bool IsCjk(char letter) => letter is >= '\u3040' and <= '\uD7A3';

    /// <summary>
    /// Whether this is an invisible character, which could make a name look like another one, or empty. The joiner is allowed because it
    /// holds emoji together.
    /// </summary>
    static bool IsInvisible(char letter) => letter != Joiner
        && char.GetUnicodeCategory(letter) is UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator;
}
