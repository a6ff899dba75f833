/*
 * Turns a tab-separated stream into rows by key. Each Parse call uses a new reader, whose Read
 * takes the header line first, since ParseTitles picks the parser of each column and ParseLine
 * finds title and parser by position. Bad cells, titles and keys all end up as a FormatException,
 * which Read logs before it returns the rows so far.
 */
using System.Globalization;
using Platform;
using Row = System.Collections.Generic.Dictionary<string, object?>;

namespace Skeln;

/// <summary>
/// Reads a tab-separated table whose header cells contain type and title, as in "c_INT_hero_id". The first column is the key of the row.
/// The first invalid line is logged and ends the reading; the rows before it are returned. The game doesn't use
/// this class.
/// </summary>
public sealed class XsvReader
{
    const char ColumnSplit = '\t';

    readonly record struct Header(string Title, Func<string, object?> Parser);

    readonly string mPath;
    Header[] Titles = [];

    XsvReader(string path) => mPath = path;

    /// <param name="path">Relative to the content folder.</param>
    public static Dictionary<object, Row> Parse(string path) => new XsvReader(path).Read(File.OpenRead(Path.Join(Folders.Program, path)));

    public static Dictionary<object, Row> Parse(Stream stream) => new XsvReader("").Read(stream);

    /// <summary>Columns of unknown types are read as text.</summary>
    public static Func<string, object?> GetFieldParser(string type) => type switch
    {
        "INT" => FP_Int,
        "FLT" => FP_Float,
        "ARR" => FP_Array,
        "MAP" => FP_Json,
        _ => FP_Str,
    };

    public static object FP_Str(string text) => text;
    public static object FP_Int(string text) => int.Parse(text, CultureInfo.InvariantCulture);
    /// <summary>
    /// The style excludes thousands separators, so "1,5" fails instead of being read as 15, while
    /// "1e3" gives 1000.
    /// </summary>
    public static object FP_Float(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);
    /// <summary>
    /// Text that isn't JSON gives null instead of an exception, so the cell is stored as null and
    /// the reading goes on. Only as a key does null end it.
    /// </summary>
    public static object? FP_Json(string text) => MiniJSON.Deserialize(text);
    public static object? FP_Array(string text) => MiniJSON.Deserialize(text);

    Dictionary<object, Row> Read(Stream stream)
    {
        Dictionary<object, Row> rows = [];
        using var reader = new StreamReader(stream);
        // Parse opens the file outside this try, so a missing file throws to the caller.
        try
        {
            if (reader.ReadLine() is { } header) ParseTitles(header);
            while (reader.ReadLine() is { } line) ParseLine(rows, line);
        }
        catch (Exception e) when (e is FormatException or IOException)
        {
            Log.Error(e);
        }

        return rows;
    }

    /// <summary>
    /// The limit of 3 keeps underscores in the title: "c_INT_hero_id" gives "c", "INT" and
    /// "hero_id".
    /// </summary>
    void ParseTitles(string line) => Titles = Array.ConvertAll(line.Split(ColumnSplit), cell =>
        cell.Split('_', 3) is [_, var type, var title]
            ? new Header(title, GetFieldParser(type))
            : throw new FormatException($"[{mPath}] \"{cell}\": a header cell needs a prefix, a type and a title"));

    void ParseLine(Dictionary<object, Row> result, string line)
    {
        string[] cells = line.Split(ColumnSplit);
        // A line may have fewer cells than titles; its row then lacks those columns.
        if (cells.Length > Titles.Length)
            throw new FormatException($"[{mPath}] \"{line}\": more cells than titles");

        Row row = [];
        // Starts at 1 because the key column isn't stored in the row. Two columns with the same
        // title fail at TryAdd.
        for (int i = 1; i < cells.Length; i++)
        {
            if (!row.TryAdd(Titles[i].Title, ParseCell(Titles[i], cells[i])))
                throw CellError(Titles[i], cells[i], "add error");
        }

        // The row is added last, so a line that fails leaves nothing in the result. An INT key is
        // a boxed int: looking it up with a long finds nothing.
        var key = ParseCell(Titles[0], cells[0]);
        if (key == null || !result.TryAdd(key, row))
            throw new FormatException($"[{mPath}] [{key}]: add error");
    }

    /// <summary>
    /// Converting an OverflowException matters, as Read catches only FormatException and
    /// IOException: "3000000000" in an INT column would otherwise escape to the caller.
    /// </summary>
    object? ParseCell(Header column, string cell)
    {
        try
        {
            return column.Parser(cell);
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            throw CellError(column, cell, "parse error", e);
        }
    }

    FormatException CellError(Header column, string cell, string problem, Exception? cause = null) =>
        new($"[{mPath}] {column.Title}: \"{cell}\" {problem}", cause);
}
