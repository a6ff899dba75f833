using System.Globalization;

namespace Platform;

/// <summary>
/// Parses the simple values in templates. On an error, throws a <see cref="TemplateException"/> that says what is expected.
/// </summary>
static class Values
{
    public static string[] Words(string text) => text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);

    public static string[] Split(string text, params char[] marks) =>
        text.Split(marks, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    public static bool IsNumber(string text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number);

    /// <summary>Accepts a number or the name of one in the theme, optionally with a minus sign.</summary>
    public static float Number(string text) => IsNumber(text, out float number) ? number
        : text.StartsWith('-') ? -Number(text[1..])
        : Theme.Number(text.Trim());

    public static int Whole(string text) =>
        int.TryParse(text, CultureInfo.InvariantCulture, out int whole) ? whole
        : Number(text) is var number && float.IsInteger(number) ? (int)number
        : throw new TemplateException($"\"{text}\" isn't a whole number");

    public static bool Flag(string text) => text switch
    {
        "yes" or "true" => true,
        "no" or "false" => false,
        _ => throw new TemplateException($"\"{text}\" should be yes or no"),
    };

    /// <summary>Parses a list of numbers. Its length must be one of the counts or, without any, at least 1.</summary>
    public static float[] Numbers(string text, params int[] counts)
    {
        float[] numbers = [.. Words(text).Select(Number)];
        bool anyCount = counts.Length == 0;
        if (anyCount ? numbers.Length > 0 : counts.Contains(numbers.Length)) return numbers;

        string expected = anyCount ? "some" : string.Join(" or ", counts);
        throw new TemplateException($"\"{text}\" should be {expected} numbers");
    }

    /// <summary>A single number is used for both components.</summary>
    public static Vector2 Pair(string text)
    {
        float[] numbers = Numbers(text, 1, 2);
        return new(numbers[0], numbers[^1]);
    }

    /// <summary>A single number is used for all three components. If there are two, <paramref name="third"/> is added.</summary>
    public static Vector3 Triple(string text, float third = 0) => Numbers(text, 1, 2, 3) switch
    {
        [var all] => new(all),
        [var x, var y] => new(x, y, third),
        var all => new(all),
    };

    /// <summary>Left, top, right, bottom from one, two (x y) or four numbers.</summary>
    public static Vector4 Sides(string text) => Numbers(text, 1, 2, 4) switch
    {
        [var all] => new(all),
        [var x, var y] => new(x, y, x, y),
        var all => new(all),
    };

    /// <summary>Accepts a length, "fit", or "*" with an optional offset, as in "*-20".</summary>
    public static Extent Extent(string text) => text switch
    {
        "fit" => Platform.Extent.Fit,
        "*" => Platform.Extent.Fill(0),
        ['*', '+', .. var more] => Platform.Extent.Fill(Number(more)),
        ['*', '-', .. var less] => Platform.Extent.Fill(-Number(less)),
        _ => Number(text),
    };

    public static T Choice<T>(string text, params (string Word, T Value)[] choices)
    {
        foreach (var (word, value) in choices)
            if (word == text) return value;
        throw new TemplateException($"\"{text}\" should be one of {string.Join(", ", choices.Select(choice => choice.Word))}");
    }

    /// <summary>Parses the name of an enum member, ignoring case and hyphens: "top-left" is TopLeft.</summary>
    public static object Member(Type enumeration, string text) =>
        Enum.TryParse(enumeration, text, out object? value)
            || Enum.TryParse(enumeration, text.Replace("-", ""), ignoreCase: true, out value)
            ? value
            : throw new TemplateException($"\"{text}\" isn't a valid {enumeration.Name}", text, Enum.GetNames(enumeration));

    public static T Member<T>(string text) where T : struct, Enum => (T)Member(typeof(T), text);

    /// <summary>Parses "time: value | time: value". The times must be ascending.</summary>
    public static (float Time, string Value)[] Keys(string text)
    {
        var keys = Array.ConvertAll(Split(text, '|'), Key);
        if (keys.Length == 0) throw new TemplateException("there are no keys");
        if (keys.Zip(keys.Skip(1)).Any(pair => pair.Second.Time < pair.First.Time))
            throw new TemplateException("the times of the keys must be ascending");
        return keys;

        static (float Time, string Value) Key(string key) => Split(key, ':') is [var time, var value]
            ? (Number(time), value)
            : throw new TemplateException($"\"{key}\" should be time: value");
    }

    /// <summary>A value may be followed by its two slopes. Otherwise, the curve is smooth and flat at its turning points.</summary>
    public static Curve Curve(string text)
    {
        var keys = Keys(text).Select(key => (key.Time, Numbers: Numbers(key.Value, 1, 3))).ToArray();
        return new([.. keys.Select((key, i) => KeyOf(key.Time, key.Numbers, i))]);

        CurveKey KeyOf(float time, float[] numbers, int i)
        {
            if (numbers is [var value, var into, var outOf]) return new(time, value, into, outOf);

            float slope = SlopeAt(i);
            return new(time, numbers[0], slope, slope);
        }

        // The harmonic mean of the slopes on both sides, so that the curve doesn't overshoot a key.
        float SlopeAt(int i)
        {
            float before = SlopeAfter(Math.Max(i - 1, 0));
            float after = SlopeAfter(i);
            bool goesOn = before * after > 0;
            return goesOn ? 2 * before * after / (before + after) : 0;
        }

        // The slope of the straight line to the next key. For the last key, that of the line before it.
        float SlopeAfter(int i)
        {
            if (keys.Length < 2) return 0;

            int from = Math.Min(i, keys.Length - 2);
            var (start, end) = (keys[from], keys[from + 1]);
            return (end.Numbers[0] - start.Numbers[0]) / Math.Max(end.Time - start.Time, 1e-6f);
        }
    }
}
