using System.Globalization;
using System.Text.RegularExpressions;

namespace LocalServer;

/// <summary>Something that neighbours say, in both languages. {0} is the speaker's stage, {1} the player.</summary>
sealed record Phrase(string English, string Chinese)
{
    public bool NamesPlayer => English.Contains("{1}", StringComparison.Ordinal);

    /// <summary>The same in English and Chinese, by the codes of the translation service.</summary>
    public Dictionary<string, string> Fill(params object[] values) => new()
    {
        ["en"] = string.Format(CultureInfo.InvariantCulture, English, values),
        ["zh_CN"] = string.Format(CultureInfo.InvariantCulture, Chinese, values),
    };

    /// <summary>What stood in the places of the text; null for another text.</summary>
    public string[]? Match(string text)
    {
        foreach (string template in new[] { English, Chinese })
        {
            // Each {0} becomes a group v0, which takes whatever stands in its place.
            string pattern = Regex.Replace(Regex.Escape(template), @"\\\{(\d)}", "(?<v$1>.+)");
            var match = Regex.Match(text, $"^{pattern}$");
            if (match.Success) return [match.Groups["v0"].Value, match.Groups["v1"].Value];
        }

        return null;
    }
}

/// <summary>The texts "Neighbour_…", by the occasion that the key names.</summary>
sealed class Phrases
{
    const string Prefix = "Neighbour_";

    readonly Dictionary<string, Phrase[]> occasions;

    public Phrases(TableSet tables)
    {
        var chinese = Read(tables, "cn");
        occasions = Read(tables, "en")
            .GroupBy(text => text.Key.Split('_')[1], text => new Phrase(text.Value, chinese[text.Key]))
            .ToDictionary(occasion => occasion.Key, occasion => occasion.ToArray());
    }

    public IEnumerable<Phrase> All => occasions.Values.SelectMany(phrases => phrases);

    public Phrase[] this[string occasion] => occasions.GetValueOrDefault(occasion, []);

    /// <summary>
    /// Goes through all that is said on an occasion again and again, in a slightly different order each time. So nothing comes back before
    /// nearly all the rest was said.
    /// </summary>
    /// <param name="fits">Tells which of them may be said now; null for all.</param>
    public Phrase Draw(string occasion, long turn, Predicate<Phrase>? fits = null)
    {
        const int groups = 12;
        var said = fits == null ? this[occasion] : Array.FindAll(this[occasion], fits);
        var (round, place) = Math.DivRem(turn, said.Length);
        int size = Math.Max(1, said.Length / groups);
        int first = (int)place / size * size;
        var group = Enumerable.Range(first, Math.Min(size, said.Length - first));
        var shuffled = group.OrderBy(index => FixedDice.Roll("phrase", round, index));
        return said[shuffled.ElementAt((int)place - first)];
    }

    /// <summary>One of the game's own texts.</summary>
    public static Phrase Named(TableSet tables, string key) => new(Read(tables, "en", key)[key], Read(tables, "cn", key)[key]);

    static Dictionary<string, string> Read(TableSet tables, string language, string prefix = Prefix)
    {
        using var file = tables.Source.Open($"Assets/Res/i18n/{language}.tsv");
        if (file == null) return [];

        using var reader = new StreamReader(file);
        var lines = reader.ReadToEnd().Split('\n').Where(line => line.StartsWith(prefix, StringComparison.Ordinal));
        return lines.Select(line => line.Split('\t', 2)).ToDictionary(line => line[0], line => line[1]);
    }
}
