namespace Cfg.H;

/// <summary>A loaded table of a <see cref="TableSet"/>, for callers that only know its row class at run time.</summary>
public abstract class Table
{
    public const int HeaderLines = 9;

    public TableSet Set { get; private protected set; } = null!;
    public string Path { get; private protected set; } = "";

    public abstract IEnumerable<TBaseConfigEx> Rows { get; }

    public abstract TBaseConfigEx? Find(int id);

    /// <summary>Adds a row created in code, and replaces any row with the same id.</summary>
    public abstract void Put(TBaseConfigEx row);

    internal abstract void Load(TableSet set, string? repointedPath);

    internal abstract void Clear();
}

/// <summary>The rows of a table by id. If several lines have the same id, the first one wins.</summary>
public sealed class Table<T> : Table where T : TBaseConfigEx, new()
{
    static readonly T sample = new();

    // As long as this isn't null, only rows requested by id have been created.
    TableLines? lines;
    Dictionary<int, T> rows = [];
    List<T>? list;

    public Dictionary<int, T> Map => lines == null ? rows : CreateAllRows(lines);

    /// <summary>The rows in file order. Rows that are generated later aren't added to the list.</summary>
    public List<T> List => list ??= [.. Map.Values];

    public override IEnumerable<TBaseConfigEx> Rows => Map.Values;

    /// <summary>Returns null if the id doesn't exist, unless the row class generates missing rows.</summary>
    public override T? Find(int id)
    {
        if (rows.TryGetValue(id, out var row)) return row;
        if (lines?.IndexOf(id) is >= 0 and int index) return rows[id] = CreateRow(lines, index);
        if (!sample.IsGenerateConfig) return null;

        // Add the row before generating its contents, so that it isn't created again if it looks itself up.
        row = new T();
        Map[id] = row;
        row.SetOwner(this);
        row.GenerateConfig(id);
        return row;
    }

    public override void Put(TBaseConfigEx row)
    {
        row.SetOwner(this);
        Map[row.Id] = (T)row;
        list = null;
        Set.DropIndexes();
    }

    internal override void Load(TableSet set, string? repointedPath)
    {
        Set = set;
        Path = repointedPath ?? sample.Schema.Path;

        // A class derived from a row class has no file. Its table is filled by code.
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

    Dictionary<int, T> CreateAllRows(TableLines file)
    {
        var all = new Dictionary<int, T>(file.Ids.Count);
        foreach (var (index, id) in file.Ids.Index())
            if (!all.ContainsKey(id)) all[id] = rows.GetValueOrDefault(id) ?? CreateRow(file, index);

        lines = null;
        rows = all;
        return all;
    }

    T CreateRow(TableLines file, int index)
    {
        var row = new T();
        row.KeepLine(this, index, file[index]);
        return row;
    }
}
