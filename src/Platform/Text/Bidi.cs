using System.Globalization;

namespace Platform;

/// <summary>The Unicode bidirectional algorithm in a simplified form. Odd levels run from right to left.</summary>
static class Bidi
{
    enum Kind : byte { Neutral, Left, Right, Arabic, Digit, ArabicDigit, Sign, Separator, Unit, Mark }

    /// <summary>Determines the level of each character of one paragraph, whose first letter decides its direction.</summary>
    public static void Resolve(ReadOnlySpan<char> text, Span<byte> levels)
    {
        levels.Clear();
        if (!text.ContainsAnyInRange('\u0590', '\u08FF') && !text.ContainsAnyInRange('\uFB1D', '\uFEFC'))
            return;

        Span<Kind> kinds = new Kind[text.Length];
        for (int i = 0; i < text.Length; i++)
        {
            var kind = KindOf(text[i]);
            var before = i > 0 ? kinds[i - 1] : Kind.Neutral;
            kinds[i] = kind == Kind.Mark ? before : kind;
        }

        var firstLetter = Array.Find(kinds.ToArray(), kind => kind is Kind.Left or Kind.Right or Kind.Arabic);
        var baseDirection = firstLetter is Kind.Right or Kind.Arabic ? Kind.Right : Kind.Left;
        ResolveNumbers(kinds, baseDirection);
        PairBrackets(text, kinds, baseDirection);
        ResolveNeutrals(kinds, baseDirection);

        // Level 2: left-to-right words in a right-to-left text, and numbers that don't count as left-to-right words.
        for (int i = 0; i < text.Length; i++)
        {
            if (kinds[i] == Kind.Right)
                levels[i] = 1;
            else
                levels[i] = (byte)(kinds[i] == Kind.Left && baseDirection == Kind.Left ? 0 : 2);
        }
    }

    /// <summary>Fills <paramref name="order"/> with the character indexes of one line, from left to right.</summary>
    public static void Reorder(ReadOnlySpan<byte> levels, Span<int> order)
    {
        for (int i = 0; i < order.Length; i++) order[i] = i;
        for (int level = 2; level > 0; level--)
        {
            for (int start = 0; start < order.Length; start++)
            {
                int end = start;
                while (end < order.Length && levels[order[end]] >= level) end++;
                order[start..end].Reverse();
                start = end;
            }
        }
    }

    static void ResolveNumbers(Span<Kind> kinds, Kind baseDirection)
    {
        // After Arabic letters, all digits follow the rules for Arabic digits.
        var letter = baseDirection;
        foreach (ref var kind in kinds)
        {
            if (kind is Kind.Left or Kind.Right or Kind.Arabic) letter = kind;
            if (kind == Kind.Digit && letter == Kind.Arabic) kind = Kind.ArabicDigit;
            if (kind == Kind.Arabic) kind = Kind.Right;
        }

        // One sign between two digits belongs to the number, as in 1,000.
        for (int i = 1; i < kinds.Length - 1; i++)
        {
            bool joins = (kinds[i], kinds[i - 1]) is (Kind.Sign or Kind.Separator, Kind.Digit) or (Kind.Separator, Kind.ArabicDigit);
            if (joins && kinds[i - 1] == kinds[i + 1]) kinds[i] = kinds[i - 1];
        }

        // So do the units on both sides, as in $5 and 20%.
        for (int i = 1; i < kinds.Length; i++)
            if (kinds[i] == Kind.Unit && kinds[i - 1] == Kind.Digit) kinds[i] = Kind.Digit;
        for (int i = kinds.Length - 2; i >= 0; i--)
            if (kinds[i] == Kind.Unit && kinds[i + 1] == Kind.Digit) kinds[i] = Kind.Digit;

        // A number among left-to-right words counts as one of them. Signs that aren't part of a number are neutral.
        letter = baseDirection;
        foreach (ref var kind in kinds)
        {
            if (kind is Kind.Left or Kind.Right) letter = kind;
            if (kind == Kind.Digit && letter == Kind.Left) kind = Kind.Left;
            if (kind is Kind.Sign or Kind.Separator or Kind.Unit) kind = Kind.Neutral;
        }
    }

    // Both brackets of a pair must have the same direction. Otherwise, "name (12)" could end with a bracket on the wrong side.
    static void PairBrackets(ReadOnlySpan<char> text, Span<Kind> kinds, Kind baseDirection)
    {
        for (int open = 0; open < text.Length; open++)
        {
            int pair = "([{".IndexOf(text[open]);
            int length = pair < 0 ? -1 : text[open..].IndexOf(")]}"[pair]);
            if (length < 0) continue;

            var inside = Kind.Neutral;
            foreach (var kind in kinds.Slice(open, length))
                if (kind != Kind.Neutral && inside != baseDirection) inside = Direction(kind);
            if (inside == Kind.Neutral) continue;

            int before = open - 1;
            while (before >= 0 && kinds[before] == Kind.Neutral) before--;
            var direction = before >= 0 && Direction(kinds[before]) == inside ? inside : baseDirection;
            kinds[open] = direction;
            kinds[open + length] = direction;
        }
    }

    static void ResolveNeutrals(Span<Kind> kinds, Kind baseDirection)
    {
        for (int start = 0; start < kinds.Length; start++)
        {
            int end = start;
            while (end < kinds.Length && kinds[end] == Kind.Neutral) end++;
            var before = start > 0 ? Direction(kinds[start - 1]) : baseDirection;
            var after = end < kinds.Length ? Direction(kinds[end]) : baseDirection;
            kinds[start..end].Fill(before == after ? before : baseDirection);
            start = end;
        }
    }

    static Kind Direction(Kind kind) => kind == Kind.Left ? Kind.Left : Kind.Right;

    static Kind KindOf(char c) => c switch
    {
        >= '0' and <= '9' or >= '\u06F0' and <= '\u06F9' => Kind.Digit,
        >= '\u0660' and <= '\u0669' or '\u066B' or '\u066C' => Kind.ArabicDigit,
        '+' or '-' or '\u2212' => Kind.Sign,
        ',' or '.' or ':' or '/' or '\u00A0' or '\u060C' => Kind.Separator,
        '%' or '#' or '$' or '€' or '£' or '¥' or '°' or '\u066A' => Kind.Unit,
        '\u200E' => Kind.Left,
        '\u200F' => Kind.Right,
        _ when char.GetUnicodeCategory(c) is UnicodeCategory.NonSpacingMark or UnicodeCategory.Format => Kind.Mark,
        >= '\u0590' and <= '\u05FF' or >= '\uFB1D' and <= '\uFB4F' => Kind.Right,
        >= '\u0600' and <= '\u08FF' or >= '\uFB50' and <= '\uFDFF' or >= '\uFE70' and <= '\uFEFC' => Kind.Arabic,
        _ => char.IsLetter(c) ? Kind.Left : Kind.Neutral,
    };
}
