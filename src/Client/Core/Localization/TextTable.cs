namespace Skeln.Localization;

/// <summary>The texts of one language. Its file has a header line, then a key, a tab and the text on each line.</summary>
public sealed class TextTable
{
    /// <summary>Stands before every key of the file.</summary>
    public const string Prefix = "LC_";

    /// <summary>Begins the name of an error code.</summary>
    const string ErrorName = "ErrCode";

    /// <summary>Begins the key of an error code's text.</summary>
    const string ErrorKey = "ERRCODE_";

    readonly Dictionary<string, string> texts = [];

    public IEnumerable<string> Keys => texts.Keys.Select(key => Prefix + key);

    /// <summary>Blanks around a text belong to it. Of two lines with the same key the later one counts.</summary>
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

        // An error code is asked for as "ErrCodeCampNotFound" and as "ERRCODE_campnotfound"; its text stands once.
        if (!bare.StartsWith(ErrorName, StringComparison.OrdinalIgnoreCase)) return null;

        string error = bare[ErrorName.Length..].ToString().ToLowerInvariant();
        return texts.GetValueOrDefault(ErrorKey + error);
    }
}
