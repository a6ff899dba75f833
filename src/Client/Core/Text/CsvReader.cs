using System.Text.RegularExpressions;

namespace Skeln;

/// <summary>
/// Reads a comma-separated table with a header line. Skips empty lines and lines that start with "#" or "*".
/// A line that starts with "##" ends the table.
/// </summary>
public sealed partial class CsvReader
{
    /// <summary>Replaces doubled quotes while a line is being split.</summary>
    const string QuoteMark = "\u0001";

    public CsvReader() { }
    public CsvReader(string path) => Parse(path);

    public List<string> Titles { get; } = [];
    public List<List<string>> Data { get; } = [];

    /// <summary>Matches a quoted or plain cell with the comma after it, or an empty cell before a comma.</summary>
    [GeneratedRegex("""
        "(?<cell>[^"]+)",?|(?<cell>[^",][^,]*),?|,
        """)]
    private static partial Regex Cell { get; }

    /// <summary>Returns false if the asset doesn't exist.</summary>
    public bool Parse(string path)
    {
        using var stream = ResourceMgr.LoadTextStream(path);
        ResourceMgr.UnloadText(path);
        return stream != null && Parse(stream);
    }

    public bool Parse(Stream stream)
    {
        using var reader = new StreamReader(stream);
        while (reader.ReadLine() is { } line and not ['#', '#', ..])
        {
            if (line is "" or ['#' or '*', ..]) continue;

            if (Titles.Count == 0)
                Titles.AddRange(line.Split(','));
            else
                Data.Add(ParseLine(line));
        }

        return true;
    }

    /// <summary>Returns -1 if there is no such column.</summary>
    public int GetTitleIndex(string name) => Titles.IndexOf(name);

    /// <summary>A comma at the end of a line doesn't start another cell.</summary>
    public static List<string> ParseLine(string line)
    {
        var cells = Cell.Matches(line.Replace("\"\"", QuoteMark)).Select(match => match.Groups["cell"].Value);
        return [.. cells.Select(cell => cell.Replace(QuoteMark, "\""))];
    }

    public static MixedValue? FP_Int(string text) => MixedValue.FromString(text, "int");
}
