using System.Globalization;
using System.Text.RegularExpressions;

namespace LocalServer;

/// <summary>
/// A text in both languages. In what neighbours say, {0} is the speaker's stage, and {1} the name of the player or neighbour it is about.
/// </summary>
sealed record Phrase(string English, string Chinese)
{
    public bool MentionsPlayer => English.Contains("{1}", StringComparison.Ordinal);

    /// <summary>Returns the text in English and Chinese, by the language codes of the translation service.</summary>
    public Dictionary<string, string> Fill(params object[] values) => new()
    {
        ["en"] = string.Format(CultureInfo.InvariantCulture, English, values),
        ["zh_CN"] = string.Format(CultureInfo.InvariantCulture, Chinese, values),
    };

    /// <summary>Returns the values that were filled into the phrase; null if the text is a different one.</summary>
    public string[]? Match(string text)
    {
        foreach (string template in new[] { English, Chinese })
        {
            // Turn each {0} into a group v0 that matches any value.
            string pattern = Regex.Replace(Regex.Escape(template), @"\\\{(\d)}", "(?<v$1>.+)");
            var match = Regex.Match(text, $"^{pattern}$");
            if (match.Success) return [match.Groups["v0"].Value, match.Groups["v1"].Value];
        }

        return null;
    }
}

/// <summary>The texts whose keys start with "Neighbour_", grouped by the occasion in the key.</summary>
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
    /// Goes through all phrases for an occasion over and over. If there are many, their order changes each time, but so little that nothing
    /// is repeated before nearly everything else has been said.
    /// </summary>
    /// <param name="fits">Selects the phrases that can be used now; null for all.</param>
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

    /// <summary>Returns the text with this key.</summary>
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
