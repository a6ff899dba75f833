using System.Globalization;
using System.Text.RegularExpressions;

namespace Platform;

/// <summary>The style set by the tags around a character. If the size is 0 or the colour is null, the text's own value applies.</summary>
readonly record struct LetterStyle(Color? Color = null, float Size = 0, bool Bold = false, bool Italic = false);

/// <summary>
/// A character outside of tags. Index is its position in the text with tags. A BoxWidth, as a multiple of the font size, makes it an empty
/// box.
/// </summary>
readonly record struct Letter(char Char, int Index, LetterStyle Style, float BoxWidth = 0);

/// <summary>Parses the inline tags of a text. Unknown tags remain as written.</summary>
static partial class Markup
{
    const char BoxChar = '\uFFFC';

    /// <summary>An invisible character that is inserted after a bracket to show that it doesn't start a tag.</summary>
    public const char Literal = '\u2060';

    /// <inheritdoc cref="Text.Plain"/>
    public static string Plain(string text) => text.Replace("<", $"<{Literal}").Replace($"{Literal}{Literal}", $"{Literal}");

    public static List<Letter> Read(string text, bool tags)
    {
        var letters = new List<Letter>(text.Length);
        List<(string Name, LetterStyle Before)> open = [];
        LetterStyle style = new();
        for (int i = 0; i < text.Length; i++)
        {
            if (tags && text[i] == '<' && Tag.Match(text, i) is { Success: true } tag && Apply(tag))
                i += tag.Length - 1;
            else if (!tags && InputField.IsPicture(text[i]))
                letters.Add(new(BoxChar, i, style, InputField.PictureWidth));
            else if (text[i] is not ('\r' or Literal))
                letters.Add(new(text[i] == '\t' ? ' ' : text[i], i, style));
        }

        return letters;

        bool Apply(Match tag)
        {
            string name = tag.Groups["name"].Value.ToLowerInvariant();
            string value = tag.Groups["value"].Value;
            if (tag.Groups["end"].Success) return Close(name);
            if (name == "quad")
            {
                var box = style with { Size = Attribute(value, "size") ?? style.Size };
                letters.Add(new(BoxChar, tag.Index, box, Attribute(value, "width") ?? 1));
                return true;
            }

            if (Styled(style, name, value.Trim('=', '"', '\'', ' ')) is not { } inside) return false;
            open.Add((name, style));
            style = inside;
            return true;
        }

        bool Close(string name)
        {
            int last = open.FindLastIndex(tag => tag.Name == name);
            if (last < 0) return false;

            style = open[last].Before;
            open.RemoveRange(last, open.Count - last);
            return true;
        }
    }

    static LetterStyle? Styled(LetterStyle style, string name, string value) => name switch
    {
        "b" when value == "" => style with { Bold = true },
        "i" when value == "" => style with { Italic = true },
        "size" when Number(value) is { } size => style with { Size = size },
        "color" => Color.TryParse(value, out var color) ? style with { Color = color } : style,
        _ => null,
    };

    static float? Attribute(string attributes, string name) => attributes
        .Split([' ', '/'])
        .Where(pair => pair.StartsWith(name + "=", StringComparison.Ordinal))
        .Select(pair => Number(pair[(name.Length + 1)..].Trim('"', '\'')))
        .FirstOrDefault();

    // Limited, so that a text written by a player can't request a glyph as large as the screen.
    static float? Number(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out float number) && number > 0 ? Math.Min(number, 500) : null;

    [GeneratedRegex(@"\G<(?<end>/)?(?<name>color|size|quad|b|i)(?<value>[= /][^<>]*)?>", RegexOptions.IgnoreCase)]
    private static partial Regex Tag { get; }
}
