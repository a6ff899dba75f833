using System.Globalization;
using Cfg;
using Generators.Tables;

namespace Tables.Tests;

/// <summary>Finds errors in the tables of a content folder. Each is reported with its file and, if possible, its line and column.</summary>
sealed class ContentCheck
{
    static readonly string[] Languages = ["en", "cn"];

    static readonly Dictionary<string, string> AmountTables = new()
    {
        [AssetType.Item] = nameof(CItem),
        [AssetType.Vm] = nameof(CVm),
        [AssetType.Rss] = nameof(CRss),
        [AssetType.Xp] = nameof(CXp),
        [AssetType.Recover] = nameof(CRecover),
        [AssetType.Soldier] = nameof(CSoldier),
        [AssetType.ItemReward] = nameof(CReward),
        [AssetType.HeroReward] = nameof(CR8Hero),
        ["formasoldier"] = nameof(CArmy),
    };

    static readonly List<Declaration> declarations = [.. Directory
        .EnumerateFiles(Path.Combine(Repo.Root, "src/Tables/Declarations"), "*.tables")
        .SelectMany(file => Declarations.Parse(File.ReadAllText(file)))];

    static readonly Dictionary<string, Declaration> records = declarations.Where(each => !each.IsTable)
        .ToDictionary(record => record.ClassName);

    readonly string content;
    readonly TableSet tables;
    readonly List<string> faults = [];
    readonly Dictionary<string, HashSet<string>> textKeys;
    readonly HashSet<string> links;
    readonly Dictionary<string, HashSet<int>> ids = [];

    ContentCheck(string content)
    {
        this.content = content;
        tables = new TableSet(new FolderTableSource(content)) { Report = faults.Add };
        textKeys = Languages.ToDictionary(language => language, TextKeysOf);
        links = [.. FirstCells("links.tsv")];
    }

    public static Dictionary<string, Declaration> Declared { get; } = declarations.Where(each => each.IsTable)
        .ToDictionary(table => table.ClassName);

    public static List<string> Run(string content, IEnumerable<string> rowClasses)
    {
        var check = new ContentCheck(content);
        foreach (string rowClass in rowClasses)
        {
            check.CheckLines(Declared[rowClass]);
            check.CheckRows(Declared[rowClass]);
        }

        return check.faults;
    }

    void CheckLines(Declaration table)
    {
        string[] lines = File.ReadAllLines(Path.Combine(content, TableSchema.Folder, table.File));
        if (!HeaderMatches(table, lines))
            faults.Add($"{table.File}: the header differs from the declaration; run tools/table headers");

        HashSet<int> seen = [];
        foreach (var (index, line) in lines.Index().Skip(Table.HeaderLines))
        {
            string place = $"{table.File}, line {index + 1}";
            string[] cells = line.Split('\t');
            bool isNewId = int.TryParse(cells[0], NumberStyles.None, null, out int id) && seen.Add(id);
            if (table.Fields[0].Format == "id" && !isNewId)
                faults.Add($"{place}: the id '{cells[0]}' is no number or is used twice");
            if (cells.Skip(table.Fields.Count).Any(cell => cell != ""))
                faults.Add($"{place}: more cells than columns");

            foreach (var (cell, field) in cells.Zip(table.Fields))
            {
                if (cell is ['"', .., '"'])
                    faults.Add($"{place}, {field.Key}: a spreadsheet quoted this cell; save without quoting");
                if (field.Element is "int" or "long" && cell.Contains('.'))
                    faults.Add($"{place}, {field.Key}: {cell} loses its fraction, since only whole numbers are read here");
                if (records.ContainsKey(field.Element))
                {
                    faults.AddRange(UnknownKeys(field.IsList ? CParse.ReadArr(cell) : CParse.ReadMap(cell), field.Element)
                        .Select(key => $"{place}, {field.Key}: {key}"));
                }
            }
        }
    }

    /// <summary>Returns keys that the game doesn't know. It ignores them, so a price with a misspelled key would be 0.</summary>
    static IEnumerable<string> UnknownKeys(object? json, string format) => json switch
    {
        List<object?> items => items.SelectMany(item => UnknownKeys(item, format)),
        Dictionary<string, object?> entries when records.TryGetValue(format, out var record) => entries.SelectMany(entry =>
            record.Fields.Find(field => field.Key == entry.Key) is { } field
                ? UnknownKeys(entry.Value, field.Element)
                : [$"{format} has no key {entry.Key}"]),
        _ => [],
    };

    static bool HeaderMatches(Declaration table, string[] lines)
    {
        Func<FieldDeclaration, string>[] parts =
            [each => each.Meaning, each => each.Property, each => each.Target, each => each.Format, each => each.Key];
        var columns = parts.Select(part => string.Join('\t', table.Fields.Select(part)));

        // Spreadsheets fill short lines with empty cells.
        static string Trimmed(string line) => line.TrimEnd('\t');
        return lines.Take(2).Concat(lines.Take(4..Table.HeaderLines)).Select(Trimmed)
            .SequenceEqual(columns.Prepend(table.Summary).Prepend(table.ClassName).Select(Trimmed));
    }

    void CheckRows(Declaration table)
    {
        foreach (var row in RowsOf(table.ClassName))
        {
            row.AfterInitialize();
            faults.AddRange(
                from field in table.Fields
                from fault in Faults(row.Get(field.Key), field.Target)
                select $"{table.File}, line {row.Idx + Table.HeaderLines + 1}, {field.Key}: {fault}");
        }
    }

    IEnumerable<string> Faults(object? value, string target) => value switch
    {
        IList list => list.Cast<object?>().SelectMany(entry => Faults(entry, target)),
        ICC record => RecordFaults(record),
        null or "" or "0" or <= 0 => [],
        _ when target == "" => [],
        _ when target.StartsWith("picture") => PictureFaults(value, folders: target.Split(':', '|')[1..]),
        string keys when target == "text" => // a text may be put together from several
            from key in keys.Split(',')
            from each in Languages
            where !HasText(each, key)
            select $"{each}.tsv lacks {key}",
        int id when target.Split('|').Any(rowClass => IdsOf(rowClass).Contains(id)) => [],
        _ => [$"{target} has no row {value}"],
    };

    /// <summary>
    /// The fields of a record show what they refer to: "txt" is a text key, and the "id" of an amount belongs to its "typ".
    /// </summary>
    IEnumerable<string> RecordFaults(ICC record)
    {
        var values = record.GetType().GetProperties().ToDictionary(property => property.Name, property => property.GetValue(record));
        string amountTable = values.GetValueOrDefault("Typ") is string kind ? AmountTables.GetValueOrDefault(kind, "") : "";
        return values.SelectMany(each => Faults(each.Value, each.Key switch { "Txt" => "text", "Id" => amountTable, _ => "" }));
    }

    IEnumerable<string> PictureFaults(object name, string[] folders)
    {
        string? picture = int.TryParse($"{name}", out int key) ? tables.Find<CDisplayKey>(key)?.Icon : $"{name}";
        if (picture == null) return [$"CDisplayKey has no row {name}"];
        if (!File.Exists(Path.Combine(content, $"Art/{picture}.svg"))) return [$"there is no picture Art/{picture}.svg"];

        return folders.Where(folder => !links.Any(link => link.EndsWith($"/{folder}/{name}.svg", StringComparison.Ordinal)))
            .Select(folder => $"{name} has no link in {folder}; run tools/table links");
    }

    bool HasText(string language, string key) => textKeys[language].Contains(key.StartsWith("LC_") ? key["LC_".Length..] : key);

    HashSet<int> IdsOf(string rowClass) => ids.GetValueOrDefault(rowClass) ?? (ids[rowClass] = [.. RowsOf(rowClass).Select(row => row.Id)]);

    IEnumerable<TBaseConfigEx> RowsOf(string rowClass) => tables.Of(TableSchema.RowTypes[Declared[rowClass].Name]).Rows;

    /// <summary>Returns all text keys, and reports duplicates. Two branches that add the same text merge without a conflict.</summary>
    HashSet<string> TextKeysOf(string language)
    {
        HashSet<string> keys = [];
        foreach (string key in FirstCells($"Assets/Res/i18n/{language}.tsv"))
            if (!keys.Add(key)) faults.Add($"{language}.tsv has two lines for {key}");
        return keys;
    }

    IEnumerable<string> FirstCells(string file) => File.ReadLines(Path.Combine(content, file)).Select(line => line.Split('\t')[0]);
}
