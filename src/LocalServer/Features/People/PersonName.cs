using System.Globalization;

namespace LocalServer;

/// <summary>The rules for the names that players give themselves and their dragons.</summary>
static class PersonName
{
    const int Shortest = 3, Longest = 16;

    /// <summary>Makes one emoji of several, and can't be seen elsewhere.</summary>
    const char Joiner = '\u200D';

    public static ErrCode Check(string name)
    {
        // Names stand inside texts with tags and placeholders.
        if (name.Any(letter => char.IsControl(letter) || "<>{}".Contains(letter) || IsUnseen(letter))) return ErrCodeNameContainInvalidChar;
        if (new StringInfo(name).LengthInTextElements + name.Count(IsSyllable) < Shortest) return ErrCodePlayerNameLenShort;
        if (name.EnumerateRunes().Count() > Longest) return ErrCodePlayerNameLenLimit;
        return ErrCodeSuccess;
    }

    /// <summary>Whether two names look the same.</summary>
    public static bool AreSame(string name, string other) =>
        name.Replace($"{Joiner}", "").Equals(other.Replace($"{Joiner}", ""), StringComparison.OrdinalIgnoreCase);

    /// <summary>True for Japanese, Chinese and Korean signs. Two of them are a whole name.</summary>
    public static bool IsSyllable(char letter) => letter is >= '\u3040' and <= '\uD7A3';

    /// <summary>True for signs with which a name could look like another's, or like none. The joiner holds emoji together.</summary>
    static bool IsUnseen(char letter) => letter != Joiner
        && char.GetUnicodeCategory(letter) is UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator;
}
