namespace Cfg.H;

/// <summary>One loaded table of a <see cref="TableSet"/>, for callers that know its row class only at run time.</summary>
public abstract class Table
{
    public const int HeaderLines = 9;

    public TableSet Set { get; private protected set; } = null!;
    public string Path { get; private protected set; } = "";

    public abstract IEnumerable<TBaseConfigEx> Rows { get; }

    public abstract TBaseConfigEx? Find(int id);

    /// <summary>Puts a row that was made in code under its id, in place of the one that is there.</summary>
    public abstract void Put(TBaseConfigEx row);

    internal abstract void Load(TableSet set, string? repointedPath);

    internal abstract void Clear();
}

/// <summary>The rows of one table by id. Of several lines with the same id the first counts.</summary>
public sealed class Table<T> : Table where T : TBaseConfigEx, new()
{
    static readonly T sample = new();

    // While the lines are kept, only the rows that were asked for by id exist.
    TableLines? lines;
    Dictionary<int, T> rows = [];
    List<T>? list;

    public Dictionary<int, T> Map => lines == null ? rows : MakeAllRows(lines);

    /// <summary>In file order. Rows that are made on demand after the first call don't join it.</summary>
    public List<T> List => list ??= [.. Map.Values];

    public override IEnumerable<TBaseConfigEx> Rows => Map.Values;

    /// <summary>Null for a missing id, unless the row class makes missing rows.</summary>
    public override T? Find(int id)
    {
        if (rows.TryGetValue(id, out var row)) return row;
        if (lines?.IndexOf(id) is >= 0 and int index) return rows[id] = MakeRow(lines, index);
        if (!sample.IsGenerateConfig) return null;

        // In the map before it is filled, so that a row which looks itself up isn't made again.
        row = new T();
        Map[id] = row;
        row.AddedTo(this);
        row.GenerateConfig(id);
        return row;
    }

    public override void Put(TBaseConfigEx row)
    {
        row.AddedTo(this);
        Map[row.Id] = (T)row;
        list = null;
        Set.DropIndexes();
    }

    internal override void Load(TableSet set, string? repointedPath)
    {
        Set = set;
        Path = repointedPath ?? sample.Schema.Path;

        // A class that only derives from a row class has no file: code fills its table.
        if (repointedPath == null && sample.Schema.RowType != typeof(T)) return;

        using var stream = set.Source.Open(Path);
        if (stream == null)
            set.Report($" Load Config Fail {Path}");
        else
            lines = new TableLines(stream, sample.Schema.HasIdColumn);
    }

    internal override void Clear()
    {
        lines = null;
        rows.Clear();
        list?.Clear();
    }

    Dictionary<int, T> MakeAllRows(TableLines file)
    {
        var all = new Dictionary<int, T>(file.Ids.Count);
        foreach (var (index, id) in file.Ids.Index())
            if (!all.ContainsKey(id)) all[id] = rows.GetValueOrDefault(id) ?? MakeRow(file, index);

        lines = null;
        rows = all;
        return all;
    }

    T MakeRow(TableLines file, int index)
    {
        var row = new T();
        row.KeepLine(this, index, file[index]);
        return row;
    }
}
