using System.Text.RegularExpressions;

namespace Skeln;

/// <summary>
/// A comma-separated table: a line of titles, then the data. Lines that are empty or begin with "#" or "*" are skipped,
/// and one that begins with "##" ends the table.
/// </summary>
public sealed partial class CsvReader
{
    /// <summary>Stands in for a doubled quote while a line is cut.</summary>
    const string QuoteMark = "\u0001";

    public CsvReader() { }
    public CsvReader(string path) => Parse(path);

    public List<string> Titles { get; } = [];
    public List<List<string>> Data { get; } = [];

    /// <summary>A quoted cell, or a plain one, each with the comma after it; or nothing before a comma.</summary>
    [GeneratedRegex("""
        "(?<cell>[^"]+)",?|(?<cell>[^",][^,]*),?|,
        """)]
    private static partial Regex Cell { get; }

    /// <summary>False when there is no such asset.</summary>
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

    /// <summary>-1 when there is no such column.</summary>
    public int GetTitleIndex(string name) => Titles.IndexOf(name);

    /// <summary>A comma at the end of the line opens no further cell.</summary>
    public static List<string> ParseLine(string line)
    {
        var cells = Cell.Matches(line.Replace("\"\"", QuoteMark)).Select(match => match.Groups["cell"].Value);
        return [.. cells.Select(cell => cell.Replace(QuoteMark, "\""))];
    }

    public static MixedValue? FP_Int(string text) => MixedValue.FromString(text, "int");
}
