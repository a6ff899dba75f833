namespace Skeln.Localization;

/// <summary>Texts of one language. After a header line, each line of the file contains a key, a tab and the text.</summary>
public sealed class TextTable
{
    /// <summary>Prefix that keys can have outside the file, which omits it.</summary>
    public const string Prefix = "LC_";

    /// <summary>Prefix of the names of error codes.</summary>
    const string ErrorNamePrefix = "ErrCode";

    /// <summary>Prefix of the text keys of error codes.</summary>
    const string ErrorKey = "ERRCODE_";

    readonly Dictionary<string, string> texts = [];

    public IEnumerable<string> Keys => texts.Keys.Select(key => Prefix + key);

    /// <summary>Keeps whitespace around a text. If a key occurs twice, the later line wins.</summary>
    public void Read(Stream file)
    {
        using var reader = new StreamReader(file);
        reader.ReadLine();
        while (reader.ReadLine() is { } line)
        {
            if (line.Split('\t', 2) is [var key, var text])
                texts[key.Trim()] = text;
        }
    }

    public string? Find(string key, bool addPrefix = true)
    {
        bool prefixed = key.StartsWith(Prefix, StringComparison.Ordinal);
        if (!prefixed && !addPrefix) return null;

        var bare = key.AsSpan(prefixed ? Prefix.Length : 0);
        if (texts.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(bare, out string? text)) return text;

        // The text of an error code is stored once, but can be requested as "ErrCodeCampNotFound" or "ERRCODE_campnotfound".
        if (!bare.StartsWith(ErrorNamePrefix, StringComparison.OrdinalIgnoreCase)) return null;

        string error = bare[ErrorNamePrefix.Length..].ToString().ToLowerInvariant();
        return texts.GetValueOrDefault(ErrorKey + error);
    }
}
